using System.Text.Json.Nodes;
using cardGames.models;
using common.comm;
using rummy.controllers;
using rummy.models;

namespace rummy.comm;

/// <summary>The end of a round or of the game. The registered instance hands the message to the handler of the current game.</summary>
public class BaseEndCommand : GameQueueCommand
{
    public enum EndRoundType { Regular = 0, AutoWin = 1, HitTheWall = 2, GlobalTimer = 3 }

    public override void Execute(MMessage message) => CommandFactory.Instance.GetEndCommand(CommandsManager).ProcessEndCommand(message);

    public virtual void ProcessEndCommand(MMessage message) { }

    /// <summary>Reads the data of a match's end, plain or packed.</summary>
    public static EndGameExtraData ParseEndData(string data) => Parse(MultiPlayerUtils.ReadExtraData(data));

    /// <summary>Turns the final scores, which come in the order of the server's seats, into the player's and the opponent's.</summary>
    public static (int Client, int Opponent) GetScores(RummyTable table, CompositeParam scores) =>
        (scores.GetInt(table.LocalToServerPos(GameController.CLIENT)), scores.GetInt(table.LocalToServerPos(GameController.OPPONENT)));

    protected static EndRoundType ParseEndType(string letter) => letter switch
    {
        "R" => EndRoundType.Regular,
        "A" => EndRoundType.AutoWin,
        "H" => EndRoundType.HitTheWall,
        "T" => EndRoundType.GlobalTimer,
        _ => throw new FormatException("Illegal end round type parsed"),
    };

    /// <summary>The data of a round's end name no balance, which is not worth a report.</summary>
    protected static EndGameExtraData ParseRoundData(JsonNode? json)
    {
        GameController.Instance.dont_report_if_balance_is_zero = true;
        try
        {
            return Parse(json);
        }
        finally
        {
            GameController.Instance.dont_report_if_balance_is_zero = false;
        }
    }

    /// <summary>Returns one result for each seat, in the server's order. In Contract a hand stands behind them.</summary>
    protected static PlayerRoundResults[] ProcessRoundScores(CompositeParam entries)
    {
        var hasDeadwood = RummyModelManager.Instance.GetCurrGameType() switch
        {
            GameType.Gin => true,
            GameType.Contract or GameType.Tessora => false,
            _ => throw new InvalidOperationException("unknown supported game type passed to process end round data"),
        };
        return [.. Enumerable.Range(0, RummyTable.GIN_NUM_OF_PLAYERS).Select(seat => entries.GetComp(seat)).Select(entry =>
        {
            var result = new PlayerRoundResults { TotalPoints = entry.GetInt(0), RoundPoints = entry.GetInt(1) };
            if (hasDeadwood)
                result.Deadwood = entry.GetInt(2);
            return result;
        })];
    }

    private static EndGameExtraData Parse(JsonNode? json) => RummyCommManager.Instance.GetRummyModelParser().ParseEndGameExtraData(json);
}
