using cardGames;
using cardGames.comm;
using cardGames.piggy.controllers;
using cardGames.quests;
using common;
using common.comm;
using common.ims;
using rummy.models;
using rummy.utils;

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
        var tableId = Store.LastTableID ?? "";
        if (Store.Cached_single_matches.TryGetValue(tableId, out var known))
        {
            LoadTableGraphics(known, ReconnectGraphicsLoadedCompleted);
            return;
        }
        var goOn = InThisChain<RummySitAndGoMatch?>(OnRunningTableFetched);
        CardGamesCommManager.Instance.GetTableData(tableId, (success, match) => goOn(success ? match as RummySitAndGoMatch : null));
    }

    /// <summary>Gives the running game up and returns to the lobby, after the scene that is being loaded, if there is one.</summary>
    public void OnReconnectFailed(string extraMessage)
    {
        GameServerManager.Instance.Disconnect();
        var scenes = AsyncSceneLoader.Instance;
        if (scenes.IsLoading)
        {
            scenes.AutomaticReturnDueToFailedReconect = true;
            scenes.AutomaticReturnMessage = extraMessage;
        }
        else
        {
            scenes.LoadLobbyScene(() => ExplainFailedReconnect(extraMessage), isReconnectFromGame: false);
        }
    }

    /// <summary>Brings the lobby that has just been loaded up to date with what the match has changed.</summary>
    public void OnBackToLobbyAfterGame()
    {
        LobbyLayers();
        IMSController.Instance.TriggerEvent(IMSController.EVENT_BACK_TO_LOBBY, deleteAfterTriggering: false);
        if (NewTopicalsController.instance.IsActive)
            NewTopicalsController.instance.InitializeTopical();
        PiggyController.Instance.ShowOrDeactivatePiggy();
        HandleUnlockTable();
        m_duringTableClick = false;
        Graphics.ClearLoadedTable();
        Footer?.RefreshAllButtons();
        ShowDailyMissionLobbyFTUE();
        ShowTopicalLobbyFTUE();
        ShowMiniGameLobbyFTUE();
        Lobby_view?.UpdateTopicalData();
        Lobby_view?.UpdateQuestData();
        Header?.ShowHeaderGems();
        RummyMiniGameController.Instance.CheckMiniGameUnlocked();
        QuestsController.Instance.FireEmptyDataReceivedEvent();
        SetSocialButtonsState();
    }

    /// <summary>Decorates the lobby for the current holiday, if there is one.</summary>
    public void LobbyLayers() => Lobby_view?.Node.GetAbove<LobbyScreen>()?.LoadLayers();

    internal void ExplainFailedReconnect(string message)
    {
        Graphics.ClearLoadedTable();
        if (message != "")
            Popups.ShowMessagePopup(message, AddMode.ShowAndRemove);
        Footer?.SetQuestOrTopicalButton();
    }

    private void OnRunningTableFetched(RummySitAndGoMatch? match)
    {
        if (match?.GetID() is not { } id)
        {
            AsyncSceneLoader.Instance.LoadLobbyScene(() => Popups.ShowMessagePopup("Cannot reconnect to running game", AddMode.ShowAndRemove), isReconnectFromGame: false);
            return;
        }
        Store.Cached_single_matches[id] = match;
        LoadTableGraphics(match, ReconnectGraphicsLoadedCompleted);
    }

    private void ReconnectGraphicsLoadedCompleted(bool tableLoaded, IRummyMatch rummyMatch)
    {
        if (!tableLoaded)
            LoggerController.Warning($"could not log to table {rummyMatch.TableID}  table graphic could not be loaded");
        AfterLoadingPopup(.1, () =>
        {
            Popups.ShowGameStillRunning();
            GameController.Instance.StartReconnectFlow();
        });
    }
}
