using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>One segment of a kavrels table's scale.</summary>
/// <param name="Threshold">The gap in points at which the segment ends: with thresholds 10, 30 and 50, a gap of 10 pays the second multiplier.</param>
public sealed record KavrelsStep(int Threshold, double Multiplier);

/// <summary>A table as the lobby offers it. Game, variant and sub-variant are the letters that the client reads.</summary>
public sealed record TableOffer
{
    public int Id { get; init; }

    public int World { get; init; } = 1;

    public string Game { get; init; } = "G";

    public string Variant { get; init; } = "K";

    public string SubVariant { get; init; } = "R";

    public int MinLevel { get; init; } = 1;

    public int BuyIn { get; init; }

    /// <summary>The points that win the match, unless it is played over <see cref="Rounds"/>.</summary>
    public int Target { get; init; }

    /// <summary>0 for a match by points.</summary>
    public int Rounds { get; init; }

    /// <summary>Empty, or two and more: the client takes a single step for no kavrels table.</summary>
    public IReadOnlyList<KavrelsStep> Kavrels { get; init; } = [];

    /// <summary>What each point of the final gap is worth at a wild table; 0 at the others.</summary>
    public int CoinsPerPoint { get; init; }

    /// <summary>The most coins that the points can bring.</summary>
    public int Cap { get; init; }

    /// <summary>The points that count in place of the gap when a player quits a wild table.</summary>
    public int QuitPenalty { get; init; }

    /// <summary>The seconds that each player may overdraw his turns in a whole match; he loses when they are gone. 0 for a table without a bank.</summary>
    public int TimeBank { get; init; }

    /// <summary>Of the computer, if it sits down here.</summary>
    public Skill Skill { get; init; }

    /// <summary>A table with a scale multiplies its buy-in, even if it also has coins for points.</summary>
    internal bool IsKavrels => Kavrels.Count > 1;

    internal double TopMultiplier => IsKavrels ? Kavrels[^1].Multiplier : 1;

    /// <summary>A defeat there may cost several buy-ins. So a message whose tiles name the buy-in alone doesn't offer such a table.</summary>
    internal bool IsForPoints => CoinsPerPoint > 0 && !IsKavrels;

    /// <summary>For a table that is sent outside of its room.</summary>
    public JsonObject DescribeWithWorld()
    {
        var table = Describe();
        table["wId"] = World.ToString();
        return table;
    }

    public JsonObject Describe()
    {
        var table = new JsonObject
        {
            ["tId"] = Id.ToString(),
            ["gId"] = Game,
            ["mLl"] = MinLevel,
            ["bICns"] = BuyIn,
            ["gVt"] = Variant,
            ["sGVt"] = SubVariant,
            ["wTe"] = Rounds > 0 ? "R" : "P",
            ["tPts"] = Target,
            ["nRds"] = Rounds,
        };
        if (Kavrels.Count > 0)
            table["sSTs"] = new JsonArray([.. Kavrels.Select(step => new JsonObject { ["td"] = step.Threshold, ["mr"] = step.Multiplier })]);
        if (CoinsPerPoint > 0)
        {
            table["c4Ps"] = CoinsPerPoint;
            table["cap"] = Cap;
            table["pPs"] = QuitPenalty;
        }
        return table;
    }
}
