using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>Who sits at a seat, as the other player is shown it. The texts are fit for the wire.</summary>
/// <param name="CardBack">A path on the content host; empty for the client's own picture.</param>
internal sealed record Person(int Id, string Name, string Avatar, int Level, string CardBack = "")
{
    public string Country { get; init; } = "";

    public string DeckId { get; init; } = Decks.Classic;

    /// <summary>The path of the deck's picture; empty for a built-in deck.</summary>
    public string DeckView { get; init; } = "";

    /// <summary>Describes a player as he looks now.</summary>
    public static Person Of(Player player)
    {
        var avatar = Avatars.Of(player);
        var name = avatar?["n"]?.ToString() is { Length: > 0 } nickname ? nickname : $"Guest {player.Id}";
        var deck = Decks.PreferredBy(player);
        var design = DeckDesign.Find(deck);
        return new(player.Id, Block.Cleaned(name), Block.Plain(avatar ?? new JsonObject()), player.Level, design?.Back ?? "")
        {
            Country = Statistics.CountryOf(player),
            DeckId = deck,
            DeckView = design?.View ?? "",
        };
    }
}

/// <summary>One of the two seats of a match.</summary>
internal sealed class Seat
{
    public const int West = 0;
    public const int North = 1;

    public Person Person = null!;

    /// <summary>The computer that plays here; null for a client.</summary>
    public Opponent? Computer;

    /// <summary>True for whoever asked for the table first. Prepared deals call him the player.</summary>
    public bool IsHost;

    /// <summary>When his latest request for a match, first or next, has asked to pay with a voucher; null if it hasn't. The voucher may run out since.</summary>
    public DateTimeOffset? VoucherAsked;

    /// <summary>1 in the player's first match of this game. By this number the client knows its lessons, and whether to offer a rematch.</summary>
    public int MatchNumber = 1;

    /// <summary>A lesson needs an opponent who follows its script, so it waits while two people play on. Until then their matches aren't counted.</summary>
    public bool PutsOffLesson;

    public bool HasPaidByVoucher;

    /// <summary>The coins that he had beside his buy-in when he was last told what a quit costs. Coins that he has got since don't make it dearer.</summary>
    public long CoinsWhenToldPrice;

    public bool IsAway;
    public int Score;
    public int RoundsWon;
    public int RoundsWonWithGin;
    public int GinsOrHunts;
    public int Knocks;

    /// <summary>How often the turn has passed to this seat in the whole match. The client counts alike; a round's first turn passes to nobody.</summary>
    public int Turns;

    /// <summary>The moves that were made for him when his time was last up, and that he has not made himself since.</summary>
    public List<string> MovesMadeForHim = [];

    /// <summary>The seconds in the time bank, as they were when the present turn began.</summary>
    public double Bank;

    /// <summary>The match's own part of the start data that stays as it was at the first deal; null for the computer.</summary>
    public JsonObject? StartFigures;

    /// <summary>The message that ended the match, for a player who has missed it.</summary>
    public string? Ending;

    /// <summary>Null until he has answered.</summary>
    public bool? WantsRematch;

    public static int Other(int seat) => 1 - seat;

    public static string Letter(int seat) => seat == West ? "W" : "N";

    /// <summary>An unknown letter counts as West.</summary>
    public static int ByLetter(string letter) => letter == "N" ? North : West;
}
