using Engine;

namespace common;

/// <summary>
/// The one stack of popups. Its last popup is shown, those below wait, or come back when what covers them has closed. What
/// follows on a popup hangs on its closed callback or on <see cref="OnLastPopupClosed"/>.
/// </summary>
[Element]
public abstract partial class PopupManager : Component
{
    /// <summary>The folder of popup bundles on the content host.</summary>
    public static string CDN_POPUP_VERSION => "V4";

    private const float OffScreen = -10000;
    private const double TimeToDarken = .2;

    private readonly List<PopupBase> popupsChildren = [];
    private PopupBase? m_popup_base;
    private bool m_unloadOnClose;
    private Motion? darkening;

    /// <summary>Darkens the screen behind the shown popup and keeps the pointer from it.</summary>
    public Visual m_dark_bg = null!;

    /// <summary>Draws the dark background and the popups at the depth of the shown popup.</summary>
    public Canvas m_stack = null!;

    /// <summary>Holds the popups, as one group.</summary>
    public Group m_popups = null!;

    /// <summary>Stands in for a message from the content host until that has come.</summary>
    public Template Loader { get; set; } = null!;

    /// <summary>What a grid of goods opens to explain them.</summary>
    public Template GoodsTooltip { get; set; } = null!;

    public static PopupManager Instance => Singles.Get<PopupManager>();

    /// <summary>True when a popup is shown, false when one is asked to close.</summary>
    public event Action<bool>? OnPopupShown;

    /// <summary>A popup has left, or is covered; tells how many are listed.</summary>
    public event Action<int>? OnPopupDestroyed;

    /// <summary>Comes as soon as the last popup begins to close.</summary>
    public event Action? OnLastPopupClosed;

    public int ActivePopupCount => popupsChildren.Count;

    public bool IsPopupShown => m_popup_base != null;

    public PopupBase? GetOpenPopup => m_popup_base;

    /// <summary>The popup on top of the stack, even if the one before it is still closing; null if it has been closed for good.</summary>
    public PopupBase? NextToRead => popupsChildren.LastOrDefault() is { IsDismissed: false } last ? last : null;

    protected override void OnCreated()
    {
        Singles.Newest(this);
        m_dark_bg.Opacity = 0;
        TakeDepthOfShownPopup();
        SetBlocking(false);
    }

    protected override void OnStarted()
    {
        var background = BackgroundController.Instance;
        background.OnSessionTimeout += RemoveAllPopups;
        AtEnd(() => background.OnSessionTimeout -= RemoveAllPopups);
        OnPopupDestroyed += UnloadAssets;
    }

    /// <summary>Lists a popup that the caller has opened. Without a mode it is only shown if no other is listed, and destroyed else.</summary>
    public void AddPopup(Node? popup, AddMode? add_mode = null, PopupClosedDelegate? close_delegate = null, bool unloadAssetsOnClose = false)
    {
        if (popup?.Get<PopupBase>() is not { } added)
        {
            LoggerController.Error(popup == null ? "Popup is null" : $"{popup} has no {nameof(PopupBase)}, so it can't be shown as a popup.");
            popup?.Destroy();
            return;
        }
        if (popupsChildren.Count > 0 && add_mode == null)
        {
            Discard(added);
            return;
        }
        added.Close_delegate = close_delegate ?? added.Close_delegate;
        m_unloadOnClose |= unloadAssetsOnClose;
        if (popupsChildren.Count == 0)
        {
            AddPopupToTransform(added, true);
            ShowPopup(added);
        }
        else if (add_mode == AddMode.DontShowIfPopupShown)
        {
            if (popupsChildren[^1] is LoadingAssetPopup)
                HidePopup();
            AddPopupToTransform(added, true);
        }
        else
        {
            Close(m_popup_base, forGood: add_mode == AddMode.ShowAndRemove && (added.IsAboutConnection || m_popup_base is not { IsAboutConnection: true }));
            Host.Raise(OnPopupShown, false);
            AddPopupToTransform(added, false);
        }
        // The others may have been the last ones until now, and be taking the darkness with them.
        if (!popupsChildren.Exists(other => other != added && !other.IsDismissed))
            Darken(added.GetBGDarkness());
    }

    public void HidePopup() => HidePopup(false);

    /// <param name="blockLast">Leaves out <see cref="OnLastPopupClosed"/>.</param>
    public void HidePopup(bool blockLast)
    {
        Dismiss(m_popup_base, blockLast);
        // A listener may have opened the next one.
        if (m_popup_base is not { IsClosing: false })
            Host.Raise(OnPopupShown, false);
    }

    /// <summary>Closes this popup and no other, wherever it lies; once closed it doesn't come back from under another one.</summary>
    /// <param name="popup">Null, or one that has gone, changes nothing.</param>
    public void HidePopup(PopupBase? popup) => HidePopup(popup, false);

    /// <inheritdoc cref="HidePopup(PopupBase)"/>
    /// <inheritdoc cref="HidePopup(bool)" path="/param"/>
    public void HidePopup(PopupBase? popup, bool blockLast)
    {
        if (popup is not { IsDismissed: false } || !popupsChildren.Contains(popup))
            return;
        if (popup == m_popup_base && !popup.IsClosing)
            HidePopup(blockLast);
        else
            Dismiss(popup, blockLast);
    }

    /// <summary>For popups that have closed.</summary>
    public void OnPopupClosed(PopupBase popup)
    {
        if (!popupsChildren.Contains(popup))
            return;
        if (popup.IsDismissed)
            Discard(popup);
        else
            Park(popup);
        if (popup == m_popup_base)
            m_popup_base = null;
        ShowNext();
        Host.Raise(OnPopupDestroyed, ActivePopupCount);
    }

    internal void TakeDepthOfShownPopup() => m_stack.Order = m_popup_base?.Depth ?? Depths.Popup;

    /// <summary>Opens the template that has the name of the popup's class, ready to be filled and added.</summary>
    protected T Open<T>() where T : Component => Host.Templates.Open<T>(m_popups.Node);

    private void Dismiss(PopupBase? popup, bool blockLast)
    {
        var isKnown = popup is { IsDismissed: true };
        Close(popup, forGood: true);
        if (isKnown || popupsChildren.Exists(other => !other.IsDismissed))
            return;
        Darken(0);
        if (!blockLast)
            Host.Raise(OnLastPopupClosed);
    }

    private static void Close(PopupBase? popup, bool forGood)
    {
        if (popup == null)
            return;
        if (!popup.IsClosing)
            LoggerController.Write("POPUP --- Closing Popup: " + popup.Node.Name);
        popup.IsDismissed |= forGood;
        popup.Close();
    }

    private void AddPopupToTransform(PopupBase popup, bool first)
    {
        popupsChildren.Insert(first ? 0 : popupsChildren.Count, popup);
        popup.SetPopupManager(this);
        m_popups.Node.Attach(popup.Node, first ? 0 : -1);
        Park(popup);
    }

    /// <summary>Waiting popups stay active, out of sight.</summary>
    private static void Park(PopupBase popup)
    {
        popup.IsClosing = false;
        popup.Group.Opacity = 0;
        popup.Group.Blocks = false;
        popup.Node.Position = new(0, OffScreen);
        popup.Node.Scale = new(1);
    }

    private void Discard(PopupBase popup)
    {
        popupsChildren.Remove(popup);
        popup.Node.Active = false;
        popup.Node.Destroy();
    }

    /// <summary>Shows what lies on top, if nothing is shown; popups that are closing don't come back.</summary>
    private void ShowNext()
    {
        if (m_popup_base != null)
            return;
        if (popupsChildren.FindLast(popup => !popup.IsDismissed) is { } next)
            ShowPopup(next);
        else if (popupsChildren.Count == 0)
            SetBlocking(false);
    }

    private void ShowPopup(PopupBase popup)
    {
        LoggerController.Write("POPUP --- Showing Popup: " + popup.Node.Name);
        m_popup_base = popup;
        popup.Group.Blocks = true;
        TakeDepthOfShownPopup();
        SetBlocking(true);
        Darken(popup.GetBGDarkness());
        popup.Node.Position = popup.GetPosition();
        popup.Show(this);
        Host.Raise(OnPopupShown, true);
    }

    private void Darken(float darkness)
    {
        darkening?.Cancel();
        darkening = m_dark_bg.FadeTo(darkness, TimeToDarken);
    }

    private void SetBlocking(bool isBlocking) => m_dark_bg.Node.Active = m_popups.Blocks = isBlocking;
}
