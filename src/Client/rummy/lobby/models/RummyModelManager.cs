using cardGames.models;
using Engine;
using rummy.controllers;

namespace rummy.models;

public sealed class RummyModelManager : ModelManager
{
    /// <summary>The levels of computer opponents, for buy-ins below a bound.</summary>
    public static readonly (int BuyInBelow, int LowestLevel, int HighestLevel)[] BotLevelsByBuyins =
    [
        (500, 5, 25), (1_000, 10, 30), (2_500, 15, 35), (5_000, 20, 50), (10_000, 25, 55), (20_000, 30, 60),
        (50_000, 40, 90), (100_000, 45, 100), (150_000, 50, 120), (1_000_000, 60, 150), (6_000_000, 90, 200), (int.MaxValue, 120, 300),
    ];

    public static new RummyModelManager Instance => Singles.Get<RummyModelManager>();

    /// <summary>Matches that no page of the lobby has.</summary>
    public Dictionary<string, RummySitAndGoMatch> Cached_single_matches { get; } = [];

    /// <summary>The match being played, as the lobby knows it.</summary>
    public RummySitAndGoMatch? ActiveRummyMatch { get; private set; }

    /// <summary>Goes with the first command to the game server.</summary>
    public string? LoginToken { get; set; }

    /// <summary>Where the player sat down last; null before his first match. Promotions come and go beside it.</summary>
    public string? LastWorldId { get; set; }

    /// <summary>The place of that world now, counted from 1; 0 if it isn't there.</summary>
    public int WorldIndexForLastMatch => Worlds?.Find(world => world.GetID() == LastWorldId)?.Index ?? 0;

    public string InitialRoom { get; set; } = "-1";

    /// <summary>The page that the lobby opens first.</summary>
    public int InitialTabID { get; set; } = -1;

    /// <summary>Until the lobby has done so.</summary>
    public bool OpenTabUsingInitialTabId { get; set; } = true;

    public bool HasKavrelMatches { get; set; }

    /// <summary>Keeps no user of another game.</summary>
    public override void SetUser(User? user)
    {
        // Another player's lobby opens in a world of his own.
        if (user?.GetID() != m_user?.GetID())
            LastWorldId = null;
        m_user = user as RummyUser;
    }

    public void SetRummyMatch(RummySitAndGoMatch? match) => ActiveRummyMatch = match;

    public new RummyTable? GetTable() => m_table as RummyTable;

    /// <summary>The last one of this id, wherever in the lobby it is.</summary>
    public override SingleMatch? GetSingleMatch(string? match_id) => GetSingleRummyMatch(match_id);

    public RummySitAndGoMatch? GetSingleRummyMatch(string? match_id) =>
        (Worlds ?? []).OfType<RummyWorld>().SelectMany(world => world.GetSingleMatches()).LastOrDefault(match => match.GetID() == match_id)
        ?? Cached_single_matches.GetValueOrDefault(match_id ?? "");

    public Variant? GetCurrentGameVariant() => CurrentMatch?.Variant;

    public GameType? GetCurrGameType() => CurrentMatch?.GameType;

    public GameController.AceRankMeldMode GetCurrOptimalMeldMode() =>
        GetCurrGameType() == GameType.Contract ? GameController.AceRankMeldMode.AceBoth : GameController.AceRankMeldMode.AceLow;

    /// <summary>Looks for matches that multiply their coins. Promotions don't count.</summary>
    public bool RefreshHasKavrelMatch() => HasKavrelMatches = (Worlds ?? []).OfType<RummyWorld>()
        .Where(world => world.WorldType == World.WorldTypes.Regular).SelectMany(world => world.GetSingleMatches()).Any(match => match.IsKavrelsMatch);

    public KavrelsDataContainer GetKavrelsDataInGame()
    {
        var game = GameController.Instance;
        if (GetTable() is { } table)
            (game.ClientPoints, game.OpponentPoints) = (table.GetScore(0), table.GetScore(1));
        return new(GetActiveMatch()?.Match as SingleMatch, m_table, game.ClientPoints, game.OpponentPoints, game.ClientPoints < game.OpponentPoints);
    }

    private IRummyMatch? CurrentMatch => (GetActiveMatch() as RummyActiveMatch)?.GetRummyMatch() ?? GetSingleRummyMatch(LastTableID);
}
