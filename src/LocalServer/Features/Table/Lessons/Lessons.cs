using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>
/// Knows which match is a lesson. No message says so: the client decides by its brand, its settings and its count of games, and this
/// class must come to the same answer, or the client would ask for cards that were never dealt.
/// </summary>
public sealed class Lessons : Feature
{
    private const int HighestBuyIn = 500;
    private const int NumberOfJokers = 5;

    private sealed class State
    {
        /// <summary>What the player's latest login was told.</summary>
        public bool HasLongLayOff;
    }

    [Switch("From their next login, players get the long third tile lesson (experiment 35).")]
    public bool LongTileLayOff { get; set; }

    public override void AtLogin(Visit visit, JsonObject answer)
    {
        visit.Player.Of<State>().HasLongLayOff = LongTileLayOff;
        (answer["ab"] ??= new JsonArray()).AsArray().Add(new JsonObject { ["id"] = "35", ["vVe"] = LongTileLayOff ? 2 : 1 });
    }

    /// <summary>Returns the lesson of the match that the player would begin at this table now; null if it would be an ordinary one.</summary>
    internal Lesson? For(int playerId, TableOffer table, bool isRematch) => Backend.FindPlayer(playerId) == null ? null : Backend.Visit(playerId, visit =>
        Allows(visit.Brand, table) && DealOf(visit, table, isRematch) is { } name ? Lesson.Named("lesson-" + name) : null);

    /// <summary>
    /// True if the last lesson, the one on jokers, is due and this table can't have it. The match isn't counted then, so the lesson comes at a table that
    /// can. The earlier lessons don't wait: a beginner is offered no rematch until some matches have been counted.
    /// </summary>
    internal bool IsPutOffBy(int playerId, TableOffer table) => Backend.Visit(playerId, visit => !Allows(visit.Brand, table)
        && visit.Player.Of<Profiles.State>().NumberOfNext(table.Game) == NumberOfJokers && DealOf(visit, table, isRematch: false) != null);

    private static bool Allows(Brand brand, TableOffer table) => table is { BuyIn: <= HighestBuyIn, SubVariant: "R" }
        && (brand == Brand.Kavrels ? table is { Game: "G", Variant: "K" } : table is { Game: not "G", Variant: "Z" });

    private string? DealOf(Visit visit, TableOffer table, bool isRematch)
    {
        return (table.Game, visit.Player.Of<Profiles.State>().NumberOfNext(table.Game)) switch
        {
            ("G", 1) when IsOn("FtueKillSwitch") && IsOn("FtueNewKillSwitch") => "gin",
            // The client points at the pass button only at a table that it has just opened.
            ("G", 2) when IsOn("FtueNewKillSwitch") && !isRematch => "pass",
            ("C", 1) when IsOn("FtueKillSwitchV9A") => "hunt",
            ("C", 2) when IsOn("FtueKillSwitchV9B") => "meld",
            ("C", 3) when IsOn("FtueKillSwitchV9C") => "lay-off",
            ("C", NumberOfJokers) when IsOn("FtueKillSwitchV9E") => "jokers",
            ("T", 1) => "hunt",
            ("T", 2) => "meld",
            ("T", 3) => visit.Player.Of<State>().HasLongLayOff ? "tiles-long-lay-off" : "tiles-lay-off",
            ("T", NumberOfJokers) => "tiles-jokers",
            _ => null,
        };

        bool IsOn(string killSwitch) => !IsTrue(Get<Settings>().Text(visit.Brand, killSwitch));
    }

    private static bool IsTrue(string setting) => setting == "1" || setting.Equals("true", StringComparison.OrdinalIgnoreCase);
}
