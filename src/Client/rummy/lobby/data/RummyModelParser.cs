/*
 * Extends the shared card game parser with the rummy side of users, table filters, contests and
 * collectibles. Where a base method reads the common fields, the rummy fields are added to its
 * object afterwards. ParseUser only builds an object, while StoreSession writes to shared state,
 * so a login can check the user before it stores the token.
 */
using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models.contests;
using common;
using common.models;
using common.utils;
using rummy.models;

namespace rummy.comm;

/// <summary>Reads what only the rummy games have.</summary>
public sealed partial class RummyModelParser : CardGamesModelParser
{
    private const int PlayedMany = 999;

    public RummyUser ParseUser(JsonNode? json)
    {
        var user = new RummyUser();
        ParseUserCommonData(user, json);
        user.SetDiamonds(json.Int("dIa"));
        user.SetGamesPlayed(ParseGamesPlayed(json.Array("gSs")));
        return user;
    }

    /// <summary>Keeps what the player's block says about this login. Its token lets all other requests go out.</summary>
    public void StoreSession(JsonNode? json)
    {
        StoreUserCommonData(json);
        // Two managers keep the token and have to agree; without 'lTn' both are set to null.
        CardGamesCommManager.Instance.LoginToken = RummyModelManager.Instance.LoginToken = json.TextOrNull("lTn");
    }

    /// <summary>A player of whom the server tells nothing counts as experienced.</summary>
    public GamesPlayed ParseGamesPlayed(JsonArray games)
    {
        // Here -1 marks a game that the list doesn't name, as opposed to one played 0 times. If a
        // game is listed twice, the last entry counts.
        int Played(string game) => games.LastOrDefault(entry => entry.Text("gId") == game) is { } found ? found.Int("nGs") : -1;
        int[] counts = [Played("G"), Played("C"), Played("T")];
        if (counts.Any(count => count < 0))
            LoggerController.Error("No Games Played Data received");
        // Only an empty list counts as experience. If the list names just "G" with 12 games, the
        // result is 12, 0 and 0.
        if (games.Count == 0)
            return new(PlayedMany, PlayedMany, PlayedMany);
        return new(Math.Max(0, counts[0]), Math.Max(0, counts[1]), Math.Max(0, counts[2]));
    }

    public override TableFilterData ParseTableFilterData(JsonNode? json)
    {
        // Read first, because the meaning of the variant letters depends on the game.
        var gameType = GetGameType(json.Text("gMe"));
        return new RummyTableFilterData
        {
            GameType = gameType,
            PlayingVariants = GetPlayingVariants(json.Array("gVt"), gameType),
            PlayingSubVariants = GetPlayingSubVariants(json.Array("gSVt")),
            SpecialOnly = json.Flag("iSl"),
            MinBuyIn = json.Int("min"),
            MaxBuyIn = json.Int("max"),
        };
    }

    protected override TableFilterData CreateTableFilterdata() => new RummyTableFilterData();

    public override Contest ParseContest(JsonNode? json, Contest.ContestStatus status)
    {
        var contest = base.ParseContest(json, status);
        // Relies on the base having set a filter of the type that CreateTableFilterdata makes;
        // with another type or null, this or the next line throws.
        var filter = (RummyTableFilterData)contest.TableFilterData!;
        filter.GameType = GetGameType(json.Text("gMe"));
        filter.PlayingVariants = GetPlayingVariants(json.Array("gVt"), filter.GameType);
        // The key is 'sGVt' here, but 'gSVt' in ParseTableFilterData.
        filter.PlayingSubVariants = GetPlayingSubVariants(json.Array("sGVt"));
        return contest;
    }

    /// <summary>What the tables of the lobby give for the player's album.</summary>
    public override List<CollectiblesConfigModelDefliterEdition> ParseCollectiblesLobbyFilterConfig(JsonNode? json) =>
        [.. (json.Member("tPLt") as JsonArray ?? []).Select(ParseCollectiblesConfig)];

    private CollectiblesConfigModelDefliterEdition ParseCollectiblesConfig(JsonNode? json)
    {
        const int HighestOfCards = 100;
        List<int> rarities = [.. json.Ints("gRs")];
        // One rarity above 100 is enough for the wild boost, which then overrides 'rBt': rarities
        // 3 and 101 give a boost type of 100 and no Kavrels boost. Otherwise 'rBt' is kept as the
        // type, and 4, 5 or 6 also sets HasKavrelsBoost.
        var isWild = rarities.Exists(rarity => rarity > HighestOfCards);
        var boost = json.Int("rBt");
        return new()
        {
            TableFilterData = ParseTableFilterData(json.Member("dFr")),
            Rarity = rarities,
            NumberOfGuaranteedPacks = json.Int("nGp"),
            HasCardsBonus = json.Flag("hCb"),
            HasWildBoost = isWild,
            HasKavrelsBoost = !isWild && boost is 4 or 5 or 6,
            RarityBoostType = isWild ? HighestOfCards : boost,
            RarityMania = json.Int("rMb"),
        };
    }
}
