using cardGames;
using cardGames.views.popups;
using common.comm;
using common.ims.model;
using common.ims.views;
using Engine;

namespace common;

/// <summary>Opens popups for everybody. What needs more than this layer knows is left to the layers above.</summary>
public abstract partial class PopupManager
{
    private const int AboveOverlays = 32153;

    public abstract void ShowQuestionPopup(AddMode addMode, string? title, string question, string yes_title, string no_title, Action? yes_action, Action? no_action);

    /// <summary>Buttons without a text are left out.</summary>
    public abstract GenericMessagePopup ShowGenericPopup(
        AddMode addMode, string? title, string messageText, string? subTitleText,
        string? regularButtonText, Action? regularAction, string? ctaBtnText, Action? ctaAction, string? quitBtnText, Action? quitAction);

    /// <summary>A question above all popups, beside the stack: its actions end it by <see cref="HideQuestionOverPopups"/>.</summary>
    public abstract void ShowQuestionOverPopups(string? title, string question, string yes_title, string no_title, Action? yes_action, Action? no_action, int sortingLayer);

    public abstract void ShowQuestionWithGoodsOverPopups(
        string? title, string question, string yes_title, string no_title, Action? yes_action, Action? no_action, IMSGoodsList goods, int sortingLayer);

    public abstract void ShowForceDisconnectedPopup(Command.Reason reason);

    public abstract void HideQuestionOverPopups();

    /// <summary>Shows or ends the waiting sign for all who don't say who waits. The client's own code does say it, or uses AwaitAnswer.</summary>
    /// <param name="autoHideDelay">Seconds; above 0 the sign goes by itself.</param>
    public void ShowWaitingIndication(bool show, float autoHideDelay = 0) => ShowWaitingIndication(this, show, autoHideDelay);

    /// <param name="owner">Who waits. The sign stands as long as anybody does, and each ends only his own wait.</param>
    public abstract void ShowWaitingIndication(object owner, bool show, float autoHideDelay = 0);

    public abstract void ShowPurchasePopup(AddMode add_mode, long new_balance, IMSGoodsList goodsList, bool isRecovery, PopupClosedDelegate? close_delegate);

    public abstract PopupBase? ShowCashierIMSPopup(AddMode addMode, bool openGemsStore, bool openGemsStoreFromMiniGame, OpenType openType);

    /// <param name="ontop">Its drawing order, one of the <see cref="Depths"/>; 0 for the usual one.</param>
    public MessagePopup ShowMessagePopup(
        string message, AddMode addMode, bool show_ok = true, PopupClosedDelegate? close_delegate = null, string? button_text = null, int ontop = 0)
    {
        var popup = Open<MessagePopup>();
        popup.Message = message;
        popup.SetButtonCaption(button_text);
        if (!show_ok)
            popup.DisableButton();
        popup.SetDepth(ontop);
        AddPopup(popup.Node, addMode, close_delegate);
        return popup;
    }

    public AutoMessagePopup ShowAutoMessagePopup(string message, float message_show_time, AddMode addMode, Action? close_done = null, int override_depth = 0) =>
        ShowAutoMessage(nameof(AutoMessagePopup), message, message_show_time, addMode, close_done, override_depth);

    /// <summary>The same with the look of a purchase that is under way.</summary>
    public void ShowPurchaseAutoMessagePopup(string message, float message_show_time, AddMode addMode, Action? close_done = null, int override_depth = 0) =>
        ShowAutoMessage("PurchaseAutoMessagePopup", message, message_show_time, addMode, close_done, override_depth);

    public void ShowChooseUserIDPopup() => Show<LoginAsUserPopupView>(AddMode.ShowAndRemove);

    /// <summary>Shows the shop with its new content, if it is open. One that is just being closed stays closed.</summary>
    public void RefreshCashier()
    {
        if (NextToRead is not IMSCashierPopup)
            return;
        // The new one replaces it. Hidden first, it would seem to be the last popup to close, after which the mini-game may open again.
        ShowCashierIMSPopup(AddMode.ShowAndRemove, false, false, OpenType.OTHER);
    }

    /// <summary>For <see cref="OnPopupDestroyed"/>: when no popup is left, a mission may ask for the shop.</summary>
    public void UpdateAdHocMissionController(int count) => MissionController.Instance.ShowCashierIfNeeded(count);

    /// <summary>Lifts a popup above the overlays.</summary>
    public void HandleCanvasForOverOverlays(Node popup)
    {
        Node.Parent!.Attach(popup);
        popup.Position = popup.Scale = new(1);
        popup.GetOrAdd<Canvas>().Order = AboveOverlays;
        var group = popup.GetOrAdd<Group>();
        group.Opacity = 1;
        group.Blocks = true;
    }

    private AutoMessagePopup ShowAutoMessage(string template, string message, float message_show_time, AddMode addMode, Action? close_done, int override_depth)
    {
        var popup = Host.Templates.Find(template).Open<AutoMessagePopup>(m_popups.Node);
        popup.SetAllData(message, message_show_time, close_done, override_depth);
        AddPopup(popup.Node, addMode);
        return popup;
    }
}
