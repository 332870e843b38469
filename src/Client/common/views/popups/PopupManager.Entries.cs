using Engine;

namespace common;

/// <summary>The steps that the entry points of all popups share, so that an entry point only states what is its own.</summary>
public abstract partial class PopupManager
{
    /// <summary>Opens a popup's template, fills the view and adds it to the stack.</summary>
    /// <param name="addMode">Null shows the popup only on an empty stack.</param>
    /// <param name="closed">Runs when the popup closes.</param>
    /// <param name="template">The template's name, if it is not that of the view's class.</param>
    /// <param name="unloadAssets">Drops idle pictures once the stack is empty again.</param>
    protected T Show<T>(AddMode? addMode, PopupClosedDelegate? closed = null, Action<T>? fill = null, string? template = null, bool unloadAssets = false) where T : PopupBase
    {
        var popup = template == null ? Open<T>() : Host.Templates.Find(template).Open<T>(m_popups.Node);
        try
        {
            fill?.Invoke(popup);
        }
        catch
        {
            // Off the stack, nothing could close it.
            popup.Node.DestroyNow();
            throw;
        }
        AddPopup(popup.Node, addMode, closed, unloadAssets);
        return popup;
    }
}
