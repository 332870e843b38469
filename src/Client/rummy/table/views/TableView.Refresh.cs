using cardGames.models;
using cardGames.quests;
using cardGames.views.popups;
using common;
using common.comm;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

// Rebuilds the screen from the table model, after a reconnect.
public sealed partial class TableView
{
    private const float GameEndedMessageSeconds = 5;

    /// <param name="hand">The player's cards; null for those in the table model.</param>
    public void RefreshViews(CardsList? hand = null)
    {
        var game = GameController.Instance;
        var refreshEverything = game.IsFullReconnect;
        var serverState = game.GameState;
        var table = Table;
        // Clearing the hand on screen may write back to the model's hand.
        var cards = new CardsList(hand ?? table.GetPlayer(GameController.CLIENT)!.Hand);
        states.Listen(table);
        LoggerController.Write($"refresh table with Game State of: {serverState}  and table state of: {table.State}");
        if (PopupManager.Instance.GetOpenPopup is not DisconnectedPopup)
            PopupManager.Instance.HidePopup();
        // Under a message may lie a notice about the connection, which would come back.
        PopupManager.Instance.Node.AllBelow<DisconnectPopup>().ToList().ForEach(PopupManager.Instance.HidePopup);
        AnimationView.HideAndDestroyToRefresh(refreshEverything);
        ShowMatch(refreshEverything);
        if (TableBannerView.Instance is { } banner)
        {
            banner.Node.Active = true;
            banner.CloseAllTooltips();
        }
        switch (serverState)
        {
            case GameState.Deal:
                TableContentsView.ShowTimelessTimer("Round will start shortly");
                RebuildRound(cards, refreshEverything, resume: game.HandlePassOwnershipAndStartGame);
                break;
            case GameState.Pass or GameState.Play:
                RebuildRound(cards, refreshEverything, resume: () => TableContentsView.timerView.StartTimer(resumingRound: true, null));
                break;
            case GameState.BetweenRounds:
                RebuildPause(table, refreshEverything);
                break;
            case GameState.GameOver:
                AnimationView.ReleaseGameQueue(0);
                break;
            default:
                throw new InvalidOperationException("unhandled game state. need to update model and handling");
        }
        if (refreshEverything)
        {
            RefreshQuest();
            return;
        }
        PanelSliders.ForEach(panel => panel.ForceReset());
        ContestPanelController.Instance?.ClosePanel();
        HeaderView.CloseMenuIfOpen();
    }

    /// <summary>Puts the hand and the pile on the table without a deal, releases the Game queue, and then runs the callback.</summary>
    public void ReconnectDeal(CardsList cards, CardsList discardPile, Action? callback)
    {
        LoggerController.Write("ReconnectDeal deal called in hand controller");
        var shuffleView = GetShuffleView();
        shuffleView?.Node.Active = true;
        shuffleView?.CleanAnimatorAfterAnimationEnded();
        AnimationView.HandleReconnect(cards, discardPile, callback);
        AnimationView.ReleaseGameQueue(0);
        callback?.Invoke();
    }

    private static void RefreshQuest()
    {
        try
        {
            var quest = Store.GetActiveMatch()?.Match is RummySitAndGoMatch match ? RummyQuestsController.Instance.GetQuestForMatch(match) : null;
            QuestsController.Instance.NewRoundStarted(newGame: false, quest, missionsPanelPresent: false);
        }
        catch (Exception e)
        {
            // A broken quest must not keep the player from his match.
            LoggerController.Error("Cannot refresh quest. Exception: " + e.Message);
        }
    }

    private void RebuildRound(CardsList cards, bool refreshEverything, Action resume) => ReconnectDeal(cards, Table.DiscardPile, () =>
    {
        TableContentsView.RefreshViews(refreshEverything);
        HandView.DetectMelds();
        resume();
        TableContentsView.UpdateButtonKavrelsMultiplier();
    });

    private void RebuildPause(RummyTable table, bool refreshEverything)
    {
        TableContentsView.RefreshViews(refreshEverything);
        switch (table.State)
        {
            case RummyGameState.EndRound:
                TableContentsView.StartCountDownToNextRound((int)table.Time_left_on_timer, startShown: true);
                AnimationView.BetweenRoundsReconnect();
                TableContentsView.UpdateButtonKavrelsMultiplier();
                break;
            case RummyGameState.EndGame:
                LeaveEndedGame();
                break;
            default:
                throw new InvalidOperationException("Table State = between Rounds BUT Game State != End Round || End Game");
        }
    }

    private void LeaveEndedGame()
    {
        TableContentsView.ShowTimelessTimer("You will return to the lobby now");
        GameServerManager.Instance.Disconnect();
        PopupManager.Instance.ShowAutoMessagePopup("The game has ended", GameEndedMessageSeconds, AddMode.ShowAndRemove,
            close_done: () => GameController.Instance.GoToLobby(), override_depth: Depths.Notice);
        LoggerController.Error("game scene loaded during end game and it should not happen");
    }
}
