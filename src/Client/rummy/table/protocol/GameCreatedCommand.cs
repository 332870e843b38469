/*
 * Prepares the table for a game that the server has just created, so that the deal finds its
 * players seated. A player who is leaving gets no table: the id goes to the controller and nothing
 * else changes. Otherwise the id is stored in the match, the table and the store, and the players
 * are seated from the server's list.
 */
using common;
using common.comm;
using platform;
using rummy.controllers;
using rummy.models;
using rummy.utils;

namespace rummy.comm;

/// <summary>The server has created the game: its id and its players. The deal follows.</summary>
public sealed class GameCreatedCommand : OtherQueueCommand
{
    protected override void Handle(MMessage message)
    {
        if (GameController.Instance.IsLeaving)
        {
            GameController.Instance.FollowToRematch(message.GetString(0));
            return;
        }
        var scenes = AsyncSceneLoader.Instance;
        var isAtTable = scenes.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Game;
        // The deal waits for the searching popup, whose exit releases the queue.
        if (AsyncSceneLoader.UsesTransition && !isAtTable)
            CommandsManager.DisableCommandsQueue(CommandsManager.QueueTypes.Game);
        var store = RummyModelManager.Instance;
        var gameId = message.GetString(0);
        var players = message.GetComp(1);
        // An active match must exist by now, or this line throws.
        store.GetActiveMatch()!.Game_id = gameId;
        // Reuses the store's table if there is one. The result is false if the player is alone in
        // the list, and then there is no opponent's avatar to show.
        var hasOpponent = MultiPlayerUtils.GenerateTableAndPlayers(gameId, players, store.GetTable());
        ReportBots(players);
        if (hasOpponent && !isAtTable)
            LobbyController.Instance.UpdateOpponentAvatar();
        // Takes the place of MultiPlayerUtils.NoGame until DeleteLastGameFlag puts that back.
        store.LastGameID = gameId;
        GameController.Instance.SearchingForPlayers = true;
        GameController.Instance.UnderFullMaintenance = false;
    }

    private static void ReportBots(CompositeParam players)
    {
        foreach (var entry in players.Select(entry => entry).Where(entry => !MultiPlayerUtils.IsOwnEntry(entry)))
        {
            // A missing or non-numeric state ends the report for the remaining entries too,
            // without an error.
            if (!int.TryParse(entry.Params.ElementAtOrDefault(MultiPlayerUtils.Entry.State)?.Value, out var state))
                return;
            Platform.Current.CrashReporter.SetMetadata("isB", (state == (int)PlayerState.Bot).ToString());
        }
    }
}
