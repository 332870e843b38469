using common.utils;
using Engine;

namespace common;

/// <summary>Clears the stack, and tells what is on it. Kinds are classes of components on a popup.</summary>
public abstract partial class PopupManager
{
    public bool IsPopupOfTypeShown<T>() where T : class => m_popup_base is T;

    /// <summary>Also true for popups that wait or are covered.</summary>
    public bool IsPopupOfTypeGoingToBeShown<T>() where T : class => m_popup_base != null && m_popups.Node.GetBelow<T>(onlyActive: true) != null;

    public bool IsPopupAlreadyExist(params Type[] types) => popupsChildren.Exists(popup => IsAnyOf(popup, types));

    /// <summary>All close with their movement and their callbacks, the top one first.</summary>
    public void RemoveAllPopups()
    {
        Darken(0);
        foreach (var popup in popupsChildren.ToArray().Reverse())
            Close(popup, forGood: true);
    }

    /// <summary>Takes all others away at once, without their closed callbacks.</summary>
    public void RemovePopups(params Type[] excludeTypes) => RemovePopupsExcept(popup => IsAnyOf(popup, excludeTypes));

    /// <inheritdoc cref="RemovePopups"/>
    protected void RemovePopupsExcept(Func<PopupBase, bool> stays)
    {
        foreach (var popup in popupsChildren.FindAll(popup => !stays(popup)).AsEnumerable().Reverse())
        {
            popup.Close();
            RemoveAtOnce(popup);
        }
        ShowNext();
        Host.Raise(OnPopupDestroyed, ActivePopupCount);
    }

    /// <summary>The top popup closes with its movement, the others go at once.</summary>
    public void RemovePopupsOfTypes(params Type[] typesToRemove)
    {
        var top = popupsChildren.LastOrDefault();
        foreach (var popup in popupsChildren.FindAll(popup => IsAnyOf(popup, typesToRemove)).AsEnumerable().Reverse())
        {
            if (popup == top)
                Close(popup, forGood: true);
            else
                RemoveAtOnce(popup);
        }
        ShowNext();
        InvokingUtils.InvokeNextFrame(() =>
        {
            Host.Raise(OnPopupDestroyed, ActivePopupCount);
            if (ActivePopupCount <= 1)
                Host.Raise(OnLastPopupClosed);
        }, this);
    }

    /// <summary>Takes away what waits below the top popup.</summary>
    public void RemoveAllFuturePopups()
    {
        if (ActivePopupCount <= 1)
            return;
        foreach (var popup in popupsChildren.SkipLast(1).Reverse().ToArray())
            RemoveAtOnce(popup);
        ShowNext();
        Host.Raise(OnPopupDestroyed, ActivePopupCount);
    }

    /// <summary>Plays the popup's closing and switches it off; it stays on the stack, and its closed callback doesn't run.</summary>
    public PopupBase? HidePopUpWithoutRemoving()
    {
        m_popup_base?.PlayCloseAnimationWithoutCloseDelegate();
        return m_popup_base;
    }

    private void RemoveAtOnce(PopupBase popup)
    {
        if (popup == m_popup_base)
            m_popup_base = null;
        Discard(popup);
    }

    private static bool IsAnyOf(PopupBase popup, Type[] types) => popup.Node.Components.Any(component => types.Any(type => type.IsInstanceOfType(component)));

    private void UnloadAssets(int counter)
    {
        if (counter > 0 || !m_unloadOnClose)
            return;
        m_unloadOnClose = false;
        Host.Pictures.DropIdle();
    }
}
