using common;
using common.comm;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace rummy.comm;

/// <summary>The answer to the request for a seat.</summary>
public sealed class RummyConnectToTableCommand : ConnectToTableCommand
{
    /// <summary>Goes back to the running game, with or without its table picture: the match is paid for.</summary>
    public void GraphicsLoadedCompleted(bool tableLoaded, IRummyMatch rummyMatch)
    {
        StopWaitingForGraphics();
        if (!tableLoaded)
            LoggerController.Warning($"could not log to table {rummyMatch.TableID}  table graphic could not be loaded\n");
        GameController.Instance.StartReconnectFlow();
    }

    protected override void HandleStoreBotAvatars()
    {
        var game = GameController.Instance;
        game.InvokeActionWithDelay(inFrames: true, 1, () =>
        {
            if (RummyModelManager.Instance.GetActiveMatch()?.Match is { } match)
                game.CachedBotData ??= MultiPlayerUtils.GenerateRandomBotData(match, 1);
        });
    }

    protected override void HandleAlreadyInGame()
    {
        CommandsManager.ClearCommandsQueues();
        RummyGameServerManager.Instance.BlockIncomingPlayCommands = true;
        var store = RummyModelManager.Instance;
        if (store.GetSingleRummyMatch(store.LastTableID) is not { } match)
        {
            // The lobby doesn't know the table, and fetches it first.
            LobbyController.Instance.StartReconnectFlow();
            return;
        }
        RummyPopupManager.Instance.ShowGameStillRunning();
        var graphics = TableGraphicsLoader.Instance;
        StopWaitingForGraphics();
        graphics.OnGraphicsLoaded += GraphicsLoadedCompleted;
        graphics.CancelDelegate = StopWaitingForGraphics;
        graphics.LoadTableSprites(match);
    }

    protected override void HandleAlreadyInMatchMaking()
    {
        PopupManager.Instance.ShowWaitingIndication(GameController.Instance, false);
        LoggerController.Warning("already searching for players returned, may not be handled correct");
        if (!PopupManager.Instance.IsPopupOfTypeGoingToBeShown<SearchingForPlayerPopup>())
            LobbyController.Instance.ShowSearchingForPlayers();
    }

    /// <summary>The refusal ends the search, and its connection with it.</summary>
    protected override void HandleMissingCoins(int missing) => GameController.Instance.GoToLobby(() => base.HandleMissingCoins(missing));

    private void StopWaitingForGraphics() => TableGraphicsLoader.Instance.OnGraphicsLoaded -= GraphicsLoadedCompleted;
}
