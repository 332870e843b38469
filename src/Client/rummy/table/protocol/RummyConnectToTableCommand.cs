using common;
using common.comm;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace rummy.comm;

/// <summary>The answer to the request for a seat.</summary>
public sealed class RummyConnectToTableCommand : ConnectToTableCommand
{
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
        LobbyController.Instance.StartReconnectFlow();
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
}
