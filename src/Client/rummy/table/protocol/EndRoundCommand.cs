using cardGames.models;
using common;
using common.comm;
using common.utils;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace rummy.comm;

/// <summary>The end of a Gin round or game. The second parameter says which kind it is, and so what the others mean.</summary>
public sealed class EndRoundCommand : BaseEndCommand
{
    /// <summary>The countdown ends this long before the server deals.</summary>
    private const int CountdownLead = 3;

    private const string NoRoundData = "R";

    /// <summary>The places in the message of a round that was played out. The last three come only with the end of the game.</summary>
    private static class At
    {
        public const int Results = 2;
        public const int IsGin = 3;
        public const int IsUndercut = 4;
        public const int EndsGame = 5;
        public const int Delay = 6;
        public const int RoundData = 7;
        public const int GameData = 8;
        public const int Winner = 9;
        public const int Scores = 10;
    }

    private static GameController Controller => GameController.Instance;

    private static RummyModelManager Store => RummyModelManager.Instance;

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
            if (type != EndRoundType.Regular && Controller.GameState != GameState.GameOver)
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

    private static void HandleRegularEndRound(RummyTable table, MMessage message)
    {
        var results = ProcessRoundScores(message.GetComp(At.Results));
        for (var seat = 0; seat < results.Length; seat++)
            table.GetPlayer(table.ServerToLocalPos(seat))!.Score = results[seat].TotalPoints;
        table.DelayBetweenRounds = message.GetInt(At.Delay);
        StartCountdown(Math.Max(0, table.DelayBetweenRounds - CountdownLead), startShown: false);
        var round = new GinRoundResult(results, message.GetBool(At.IsGin), message.GetBool(At.IsUndercut), ReadRoundData(table, message));
        if (!message.GetBool(At.EndsGame))
        {
            table.State = RummyGameState.EndRound;
            Controller.EndRound(round);
            return;
        }
        table.State = RummyGameState.EndGame;
        Store.ClearCachedUsersStats();
        var winner = table.LocalSeatOf(message.GetString(At.Winner));
        Controller.EndGame(round, ParseEndData(message.GetString(At.GameData)), winner, GetScores(table, message.GetComp(At.Scores)));
    }

    private static EndGameExtraData? ReadRoundData(RummyTable table, MMessage message)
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

    private static void HandleHitTheWall(RummyTable table, MMessage message)
    {
        table.DelayBetweenRounds = message.GetInt(2);
        StartCountdown(table.DelayBetweenRounds, startShown: true);
        var hasData = !message.IsEmpty(3) && FormatUtils.UnpackExtraData(message.GetString(3)) != NoRoundData;
        var roundData = hasData ? ParseRoundData(MultiPlayerUtils.ReadExtraData(message.GetString(3))) : null;
        Controller.HandleHitTheWall(roundData, "You hit the wall!\nA new round will start shortly");
    }

    private static void HandleGlobalTimerDepleted(RummyTable table, MMessage message)
    {
        var isWinner = table.LocalSeatOf(message.GetString(2)) == GameController.OPPONENT;
        Controller.GameEndByGlobalTimer(ParseEndData(message.GetString(3)), isWinner, GetScores(table, message.GetComp(4)));
        Store.ClearCachedUsersStats();
    }

    private static void StartCountdown(int seconds, bool startShown) => TableView.Instance?.TableContentsView.StartCountDownToNextRound(seconds, startShown);
}
