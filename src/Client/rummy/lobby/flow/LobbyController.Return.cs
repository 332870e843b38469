using cardGames;
using cardGames.collectibles.controllers;
using cardGames.piggy.controllers;
using cardGames.quests;
using common;
using common.ims;
using Engine;
using rummy.models;

namespace rummy.controllers;

/// <summary>The two ways back: to a game that is still running, and to the lobby after a game.</summary>
public sealed partial class LobbyController
{
    /// <summary>Leads back to the game that the login has reported as running, if there is one.</summary>
    public void StartReconnectFlow()
    {
        if (Store.LastGameID == null)
        {
            Graphics.ClearLoadedTable();
            return;
        }
        var way = GameController.Instance.BeginReturn(isFull: true);
        // The end screen leads to the packs of the match. All else that it needs comes with the login.
        if (CardGamesCollectiblesController.Instance.IsLiveAlbumOpenToUser)
            CardGamesCollectiblesController.Instance.GetLiveAlbums(onArrived: null);
        way.FindMatch(match => LoadTableGraphics(match, (isLoaded, _) => ReconnectGraphicsLoadedCompleted(way, isLoaded, match)));
    }

    /// <summary>Gives up the way to the running game, and says why in the lobby. The game may still be running, so a login tries again when the lobby is at rest.</summary>
    /// <param name="hasEnded">The game has ended unseen. What it has paid or cost comes with a login, which follows the message.</param>
    public void OnReconnectFailed(string extraMessage, bool hasEnded = false)
    {
        LogInAtRest();
        PopupClosedDelegate? then = hasEnded ? LoginAfterSessionTimeoutFromGameScene : null;
        GameController.Instance.GoToLobby(() => Popups.ShowMessagePopup(extraMessage, AddMode.ShowAndRemove, close_delegate: then));
    }

    /// <summary>What a match brings to the lobby that has just been loaded, beside the views that every new lobby fills (<see cref="RefreshLoadedLobby"/>).</summary>
    public void OnBackToLobbyAfterGame()
    {
        LobbyLayers();
        IMSController.Instance.TriggerEvent(IMSController.EVENT_BACK_TO_LOBBY, deleteAfterTriggering: false);
        if (NewTopicalsController.instance.IsActive)
            NewTopicalsController.instance.InitializeTopical();
        PiggyController.Instance.ShowOrDeactivatePiggy();
        HandleUnlockTable();
        m_duringTableClick = false;
        ShowDailyMissionLobbyFTUE();
        ShowTopicalLobbyFTUE();
        ShowMiniGameLobbyFTUE();
        Lobby_view?.UpdateTopicalData();
        Lobby_view?.UpdateQuestData();
        RummyMiniGameController.Instance.CheckMiniGameUnlocked();
        QuestsController.Instance.FireEmptyDataReceivedEvent();
    }

    /// <summary>Decorates the lobby for the current holiday, if there is one.</summary>
    public void LobbyLayers() => Lobby_view?.Node.GetAbove<LobbyScreen>()?.LoadLayers();

    private void ReconnectGraphicsLoadedCompleted(MatchReturn way, bool tableLoaded, IRummyMatch rummyMatch)
    {
        if (!tableLoaded)
            LoggerController.Warning($"could not log to table {rummyMatch.TableID}  table graphic could not be loaded");
        AfterLoadingPopup(.1, () =>
        {
            // The player has chosen a table meanwhile, and the server leads him to his match from there.
            if (!way.IsAlive())
                return;
            Popups.ShowGameStillRunning();
            GameController.Instance.StartReconnectFlow();
        });
    }
}
