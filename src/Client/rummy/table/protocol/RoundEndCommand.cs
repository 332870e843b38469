using cardGames.models;
using common;
using common.comm;
using common.utils;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace rummy.comm;

/// <summary>What the ends of a round or a game share in all games. The second parameter says which kind it is, and so what the others mean.</summary>
public abstract class RoundEndCommand : BaseEndCommand
{
    private const string NoRoundData = "R";

    /// <summary>The places in the message of a round that was played out. The last three come only with the end of the game.</summary>
    protected static class At
    {
        public const int Results = 2;
        public const int IsGinOrHunt = 3;
        public const int IsUndercut = 4;
        public const int EndsGame = 5;
        public const int Delay = 6;
        public const int RoundData = 7;
        public const int GameData = 8;
        public const int Winner = 9;
        public const int Scores = 10;
    }

    protected static GameController Controller => GameController.Instance;

    protected static RummyModelManager Store => RummyModelManager.Instance;

    public override void ProcessEndCommand(MMessage message)
    {
        ReleaseQueue();
        if (!MultiPlayerUtils.CheckGameID(message.GetString(0)) || Store.GetTable() is not { } table || Controller.IsSettled)
            return;
        Store.SaveLastProgress();
        var type = ParseEndType(message.GetString(1));
        if (RummyGameServerManager.Instance.BlockIncomingPlayCommands)
        {
            LoggerController.Warning("end round command blocked from execution, it shouldn't normally happen except for trying to reconnect under dirty conditions");
            // After the snapshot of a match that is over, this is the message that the reconnect waits for.
            if (!PassesReconnect(type))
                return;
            Controller.SkippingToEnd = true;
        }
        Action<RummyTable, MMessage> handle = type switch
        {
            EndRoundType.Regular => HandleRegularEndRound,
            EndRoundType.AutoWin => HandleAutoWin,
            EndRoundType.HitTheWall => HandleHitTheWall,
            _ => HandleGlobalTimerDepleted,
        };
        handle(table, message);
        RummyStateController.Instance.ResetLastSeenTopDeckCard();
    }

    /// <summary>Returns true if the message is still to be applied, although a reconnect is open.</summary>
    protected virtual bool PassesReconnect(EndRoundType type) => Controller.GameState == GameState.GameOver;

    protected abstract void HandleRegularEndRound(RummyTable table, MMessage message);

    /// <param name="roundData">Null if the server has sent none.</param>
    protected abstract void ShowEmptyDeck(EndGameExtraData? roundData);

    /// <summary>Gives the players their new totals, which the screen shows only when the round's points have been counted.</summary>
    /// <param name="entries">One for each seat, in the server's order.</param>
    protected static PlayerRoundResults[] TakeScores(RummyTable table, CompositeParam entries)
    {
        var results = ProcessRoundScores(entries);
        for (var seat = 0; seat < results.Length; seat++)
            table.GetPlayer(table.ServerToLocalPos(seat))!.Score = results[seat].TotalPoints;
        return results;
    }

    protected static EndGameExtraData? ReadRoundData(RummyTable table, MMessage message)
    {
        if (message.Params.Count <= At.RoundData)
            return null;
        var json = MultiPlayerUtils.ReadExtraData(message.GetString(At.RoundData));
        if (table.RummyMatch is RummySitAndGoMatch { IsKavrelsMatch: true } && json.Has("qPy"))
            table.QuitPenalty = json.Int("qPy");
        return ParseRoundData(json);
    }

    private static void HandleAutoWin(RummyTable table, MMessage message)
    {
        Controller.RoundEndAutoWin(ParseEndData(message.GetString(3)), GetScores(table, message.GetComp(4)));
        Store.ClearCachedUsersStats();
    }

    private void HandleHitTheWall(RummyTable table, MMessage message)
    {
        table.DelayBetweenRounds = message.GetInt(2);
        StartCountdown(table.DelayBetweenRounds, startShown: true);
        var hasData = !message.IsEmpty(3) && FormatUtils.UnpackExtraData(message.GetString(3)) != NoRoundData;
        var roundData = hasData ? ParseRoundData(MultiPlayerUtils.ReadExtraData(message.GetString(3))) : null;
        ShowEmptyDeck(roundData);
    }

    private static void HandleGlobalTimerDepleted(RummyTable table, MMessage message)
    {
        var isWinner = table.LocalSeatOf(message.GetString(2)) == GameController.OPPONENT;
        Controller.GameEndByGlobalTimer(ParseEndData(message.GetString(3)), isWinner, GetScores(table, message.GetComp(4)));
        Store.ClearCachedUsersStats();
    }

    protected static void StartCountdown(int seconds, bool startShown) => TableView.Instance?.TableContentsView.StartCountDownToNextRound(seconds, startShown);
}
