using cardGames.views;
using cardGames.views.popups;
using common;
using common.models;

namespace cardGames;

/// <summary>Popups about the connection, the account and the program itself.</summary>
public abstract partial class CardGamesPopupManager
{
    /// <summary>Set by the rating popup, which is offered once in a run.</summary>
    public bool UserSeenRateUsPopup { get; set; }

    public DisconnectedPopup ShowDisconnectedPopup(Action? button_action, PopupClosedDelegate? close_delegate)
    {
        var popup = Show<DisconnectedPopup>(AddMode.ShowAndRemove, close_delegate);
        popup.ShowDisconnection(button_action);
        return popup;
    }

    public void ShowMaintenancePopup() => Show<MaintenancePopup>(AddMode.ShowAndRemove);

    /// <summary>Fills and shows the error panel, which lies beside the stack.</summary>
    public void ShowErrorMessagePopup(string error, string stack_trace)
    {
        m_error_message.Error_message = error;
        m_error_message.Stack_error_message = stack_trace;
        m_error_message.Node.Active = true;
    }

    public void ShowGameServerGeneralErrorPopup(string? errorCode) =>
        Show<GameServerGeneralErrorPopup>(AddMode.ShowAndRemove, fill: popup => popup.AppendErrorCode(errorCode));

    public void ShowNewVersionPopup(VersionData versionData, int curr_version_number, Action? on_no_new_version) =>
        Show<NewVersionPopup>(AddMode.ShowAndRemove, fill: popup => popup.buildPopup(versionData, curr_version_number, on_no_new_version));

    public BanUserPopup ShowBanUserPopup(AddMode addMode, CommonUser.AccountStatus accountStatus) =>
        Show<BanUserPopup>(addMode, fill: popup => popup.AccountStatus = accountStatus);

    /// <param name="force_show">Also asks a player who has no bonus to gain by it.</param>
    /// <param name="close_delegate">Does not run if nothing is shown.</param>
    public void ShowRateQuestionPopup(bool force_show, PopupClosedDelegate? close_delegate)
    {
        if (!force_show && Store.FindBonus(Bonus.BonusTypes.RateUs, subType: 0) == null)
            LoggerController.Write("You are not entitled to rate us bonus so its not shown");
        else if (!UserSeenRateUsPopup)
            Show<RateUsPopup>(AddMode.ShowAndRemove, close_delegate);
    }
}
