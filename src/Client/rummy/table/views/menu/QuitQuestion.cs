using cardGames.models;
using common;
using common.utils;
using rummy.comm;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>The question before a quit, which both menus ask. It names what the player would lose at this kind of table.</summary>
internal static class QuitQuestion
{
    /// <summary>True while the result of a round or of the match is on screen.</summary>
    public static bool IsResultShown => Popups.IsPopupOfTypeShown<OverlayEndRound>() || OverlaysManager.Instance.IsOverlayOfTypeShown<ModularEndGameOverlay>();

    public static bool IsQuitAllowed => Table?.State < RummyGameState.EndRound && Server.IsConnected;

    public static bool IsRoundOver => Table?.State is RummyGameState.EndRound or RummyGameState.EndGame;

    private static RummyTable? Table => RummyModelManager.Instance.GetTable();

    private static RummyPopupManager Popups => RummyPopupManager.Instance;

    private static RummyGameServerManager Server => RummyGameServerManager.Instance;

    /// <param name="knowsKavrels">False treats a kavrels match like any other.</param>
    /// <returns>False if this is no time to quit.</returns>
    public static bool Ask(Action quit, bool knowsKavrels)
    {
        if (IsResultShown || (Server.IsConnected && IsRoundOver))
            return false;
        if (!Server.IsConnected)
            GameController.Instance.ForceReconnect();
        if (RummyModelManager.Instance.GetActiveMatch()?.Match is not { } match || Table is not { } table)
        {
            LoggerController.Error("could not find active match due to faulty reconnect");
            GameController.Instance.GoToLobby();
            return true;
        }
        var paidByVoucher = GameController.Instance.UsedVoucher;
        var vouchersWorth = paidByVoucher ? match.Buy_in : 0;
        if (knowsKavrels && match is SingleMatch { IsKavrelsMatch: true })
        {
            Popups.ShowKavrelsQuitPopup(AddMode.ShowAndRemove, table.QuitPenalty - vouchersWorth, Stay, quit);
        }
        else if (match is RummySitAndGoMatch { SubVariant: SubVariant.C4P or SubVariant.C4P_2 or SubVariant.C4P_3 or SubVariant.C4PQ })
        {
            Popups.ShowC4P_QuitPopup(AddMode.ShowAndRemove, match.Buy_in - vouchersWorth, table.QuitPenalty, Stay, quit);
        }
        else
        {
            var question = $"Are you sure you want to quit?\nYou'll lose <sprite=0>{FormatUtils.FormatBuyIn(match.Buy_in)}!";
            Popups.ShowQuitQuestion(question, paidByVoucher, Stay, quit);
        }
        return true;
    }

    public static void Stay()
    {
        RummySoundsController.Instance.PlayStayButton();
        Popups.HidePopup();
    }

    /// <summary>Closes the question and tells the server.</summary>
    public static void Confirm()
    {
        RummySoundsController.Instance.PlayQuitButton();
        Popups.HidePopup();
        GameController.Instance.SendQuitGameCommand();
    }
}
