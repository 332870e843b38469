using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>
/// Keeps the players' albums. A season's album is followed by the next, and whoever finishes it early may take up an earlier one.
/// Packs belong to the player: they wait for the level at which albums open, and move on to the next album. So do the kavrels for gifts.
/// </summary>
public sealed partial class Albums : Feature
{
    /// <summary>Albums open at this level, unless the settings say otherwise. Quests and piggy banks hold packs from then on.</summary>
    public const int MinLevel = 13;

    private const string LevelSetting = "MinCollectiblesLevel";
    private const int KavrelsPerRarityOfWildCard = 2;

    private static readonly TimeSpan seasonLength = TimeSpan.FromDays(56);
    private static readonly DateTimeOffset firstSeason = new(2024, 1, 1, 8, 0, 0, TimeSpan.Zero);
    private static readonly TimeSpan minute = TimeSpan.FromMinutes(1);

    private sealed class State
    {
        /// <summary>The last one is the live one, unless its time has passed or the machine's clock was set.</summary>
        public List<PlayerAlbum> Albums = [];

        /// <summary>The id of an album that has ended while the player was away, or 0. The next list still names it, and by that his game tells him.</summary>
        public int EndedAway;

        /// <summary>The day whose packs the player's tiles show. His matches keep to it.</summary>
        public int Day;

        /// <summary>The match that the promises are for.</summary>
        public int Match;

        public List<PromisedPack> Promised = [];
    }

    [Switch("The live album of the player with this id ends in a minute.")]
    public void EndInAMinute(int playerId) => Change(playerId, (visit, album) => album.Ends = visit.Now + minute);

    [Switch("The player with this id can pay for a gift, and may open it in a minute.")]
    public void GiftInAMinute(int playerId) => Change(playerId, (visit, album) =>
    {
        album.Gifts.Kavrels = Math.Max(album.Gifts.Kavrels, AlbumGifts.Price);
        album.Gifts.Next = visit.Now + minute;
    });

    [Switch("The wild cards of the player with this id expire in a minute. He gets one if he has none.")]
    public void WildCardsEndInAMinute(int playerId) => Change(playerId, (visit, _) =>
    {
        if (WildCardsOf(visit).Count == 0)
            visit.Give(new() { Packs = [new(Count: 1, PackKind.LowestWildCard, PackExtra.Wild)] });
        visit.Player.Belongings.WildCards = [.. WildCardsOf(visit).Select(card => card with { Until = visit.Now + minute })];
    });

    public override void Map(Commands commands)
    {
        commands.Signed("collectibles/getAlbumsList", (visit, _) => List(visit));
        commands.Signed("collectibles/getAlbumData", (visit, request) => Find(visit, request) is { } album ? Content(visit, album) : NoAlbum());
        commands.Signed("collectibles/getAlbumsArchive", (visit, _) => Archive(visit));
        commands.Signed("collectibles/assignReactivatedAlbum", TakeUpEarlier);
        commands.Signed("collectibles/openPack", OpenPack);
        commands.Signed("collectibles/useJoker", UseWildCard);
        commands.Signed("collectibles/openGift", OpenGift, (visit, request, answer) => Find(visit, request)?.Gifts.Describe(answer, visit));
        commands.Signed("collectibles/claimSetGoods", ClaimSet);
        commands.Signed("collectibles/claimAlbumGoods", ClaimAlbum);
        MapTesters(commands);
    }

    public override void DefaultSettings(Brand brand, JsonObject settings) => settings[LevelSetting] = MinLevel;

    public override void AtFirstLogin(Visit visit)
    {
        if (visit.Player.IsSample)
            SetUpSample(visit);
        else
            visit.Give(new() { Packs = [new(Count: 3, Rarity: 1)] });
    }

    public override void BeforeLogin(Visit visit, LoginDetails login)
    {
        var state = visit.Player.Of<State>();
        var ended = state.Albums.Where(album => album.Ends <= visit.Now).MaxBy(album => album.Ends);
        state.EndedAway = IsOpen(visit) && ended != null && FindLive(visit) == null ? ended.Id : 0;
    }

    /// <summary>The packs of a match are paid at its end, however it ends.</summary>
    public override void AfterMatch(Visit visit, MatchResult match, JsonObject endData)
    {
        var state = visit.Player.Of<State>();
        // The table's tile has promised them also if the game's request at the first deal was lost.
        if (Get<Tables>().Look(visit.Player.Id) is { } played && IsOpen(visit))
            Promise(visit, state, played);
        var kinds = state.Promised.Select(promised => PackKind.ById(promised.Kind));
        visit.Give(new() { Packs = [.. kinds.Select(kind => new Packs(Count: 1, kind.Rarity, kind.Extra))] });
        state.Promised = [];
    }

    /// <summary>Answers which packs the turns of the running match will bring. Those whose turn has passed are still for the end screen.</summary>
    public JsonObject DescribePromises(Visit visit, Request request)
    {
        if (Get<Tables>().Look(visit.Player.Id) is not { State: not MatchState.GameOver } match || !IsOpen(visit))
            return Success(("pAd", new JsonArray()));
        var album = Live(visit);
        var state = visit.Player.Of<State>();
        Promise(visit, state, match);
        return Success(("pAd", new JsonArray([.. state.Promised.Select(promised => Describe(promised, album.Id))])));
    }

    private static void Promise(Visit visit, State state, MatchView match)
    {
        var id = int.Parse(match.GameId);
        if (state.Match == id)
            return;
        state.Match = id;
        state.Promised = TablePacks.Promise(TablePacks.At(match.Table.BuyIn, state.Day), visit.Random);
    }

    private static JsonObject Describe(PromisedPack promised, int albumId)
    {
        var kind = PackKind.ById(promised.Kind);
        return new()
        {
            ["aId"] = albumId,
            ["pId"] = kind.Id,
            ["mRy"] = kind.RarityAtTable,
            ["tNm"] = promised.Turn,
            ["nCb"] = kind.BonusCards,
            ["rMb"] = kind.Upgrade,
        };
    }

    private static JsonObject NoAlbum() => Failure(NotThere, "The player has no such album.");

    private static List<OwnedWildCard> WildCardsOf(Visit visit) => [.. visit.Player.Belongings.WildCards.Where(card => card.Until > visit.Now).OrderBy(card => card.Until)];

    private static int PacksOf(Visit visit) => visit.Player.Belongings.Packs.Values.Sum() + WildCardsOf(visit).Count;

    private static DateTimeOffset SeasonEnd(DateTimeOffset now) => firstSeason + seasonLength * (Math.Floor((now - firstSeason) / seasonLength) + 1);

    /// <summary>Returns the player's live album, and begins one if there is none.</summary>
    private static PlayerAlbum Live(Visit visit)
    {
        if (FindLive(visit) is not { } live)
            return Begin(visit, AlbumPlan.Season, SeasonEnd(visit.Now));
        var albums = visit.Player.Of<State>().Albums;
        if (live == albums[^1])
            return live;
        // Another one has followed it while the machine's clock was wrong.
        albums.Remove(live);
        Append(live, albums);
        return live;
    }

    private static PlayerAlbum? FindLive(Visit visit) =>
        visit.Player.Of<State>().Albums.FindLast(album => visit.Now.SecondsUntil(album.Ends, atMost: seasonLength) > 0);

    private static PlayerAlbum Begin(Visit visit, AlbumPlan plan, DateTimeOffset end)
    {
        var albums = visit.Player.Of<State>().Albums;
        var album = new PlayerAlbum { Asset = plan.Asset, Starts = visit.Now, Ends = end, NeedsNoIntroduction = albums.Count > 0 };
        Append(album, albums);
        return album;
    }

    /// <summary>Ids only grow, because the client takes the album with the highest one for the live one.</summary>
    private static void Append(PlayerAlbum album, List<PlayerAlbum> albums)
    {
        const int FirstId = 11;
        album.Id = albums is [.., var last] ? last.Id + 1 : FirstId;
        album.Gifts.Kavrels = Math.Max(album.Gifts.Kavrels, albums is [.., var former] ? former.Gifts.Kavrels : 0);
        albums.Add(album);
    }

    /// <summary>Returns the album that the request names; without an id the live one. Null if the player has no such album.</summary>
    private static PlayerAlbum? Find(Visit visit, Request request)
    {
        var live = Live(visit);
        return request.Int("aId") is not 0 and var id ? visit.Player.Of<State>().Albums.Find(album => album.Id == id) : live;
    }

    private static JsonObject Head(Visit visit, PlayerAlbum album)
    {
        var isLive = album == Live(visit);
        return album.Describe(visit, isOver: !isLive, packs: isLive ? PacksOf(visit) : 0);
    }

    private static JsonObject List(Visit visit)
    {
        var state = visit.Player.Of<State>();
        var album = state.Albums.Find(album => album.Id == state.EndedAway) ?? Live(visit);
        state.EndedAway = 0;
        var day = state.Day = TablePacks.DayOf(visit.Now);
        return Success(
            ("aALt", new JsonArray(Head(visit, album))),
            ("rALt", new JsonArray([.. AlbumPlan.Earlier.Select(plan => Offer(visit, plan))])),
            ("tPLt", TablePacks.Describe(day)));
    }

    private static JsonObject Content(Visit visit, PlayerAlbum album)
    {
        var content = Head(visit, album);
        album.Gifts.Describe(content, visit);
        content["cSDa"] = album.DescribeSets();
        // For a client that has missed the answer to a claim.
        content["cBe"] = visit.Player.Coins;
        if (album == Live(visit))
            content["cPDa"] = new JsonArray([.. Packs(visit)]);
        return SuccessWith(content);
    }

    private static IEnumerable<JsonObject> Packs(Visit visit)
    {
        foreach (var (id, count) in visit.Player.Belongings.Packs.OrderBy(packs => packs.Key))
        {
            var kind = PackKind.ById(id);
            for (var pack = 0; pack < count; pack++)
                yield return new() { ["pId"] = id, ["mRy"] = kind.Rarity, ["nCb"] = kind.BonusCards, ["rMb"] = kind.Upgrade };
        }
        foreach (var card in WildCardsOf(visit))
            yield return new() { ["pId"] = new PackKind(card.Rarity, PackExtra.Wild).Id, ["mRy"] = card.Rarity, ["iJr"] = 1, ["eSs"] = visit.Now.SecondsUntil(card.Until) };
    }

    private static JsonObject Archive(Visit visit)
    {
        var live = Live(visit);
        // One that was begun while the machine's clock was ahead waits for its season to come.
        var albums = visit.Player.Of<State>().Albums.Where(album => album == live || album.Ends <= visit.Now);
        return Success(("aALt", new JsonArray([.. albums.Select(album => Head(visit, album))])));
    }

    private static JsonObject OpenPack(Visit visit, Request request)
    {
        var packs = visit.Player.Belongings.Packs;
        var id = request.Int("pId");
        if (Find(visit, request) is not { } album || album != Live(visit) || packs.GetValueOrDefault(id) == 0)
            return NothingToClaim();
        if (--packs[id] == 0)
            packs.Remove(id);
        return SuccessWith(album.DescribeDraw(AlbumDraw.Open(album, PackKind.ById(id), visit.Random)));
    }

    /// <summary>Puts a wild card in the place of a missing card. The set −1 turns it into kavrels, which is possible only if it fits nowhere.</summary>
    private static JsonObject UseWildCard(Visit visit, Request request)
    {
        var kind = PackKind.ById(request.Int("jId"));
        var wildCard = kind.IsWild ? FindWildCard(visit, kind.Rarity) : null;
        if (wildCard == null || Find(visit, request) is not { } album || album != Live(visit))
            return NothingToClaim();
        var places = album.PlacesFor(wildCard.Rarity);
        DrawnCard[] drawn = [];
        if (request.Int("sId") != -1)
        {
            if (places.FirstOrDefault(place => place.Set.Id == request.Int("sId") && place.Card.Id == request.Int("cId")) is not { Set: { } set, Card: { } card })
                return Failure(NotAllowed, "The wild card can't replace this card.");
            drawn = [album.Add(set, card)];
        }
        else if (places.Any())
            return Failure(NotAllowed, "The wild card can still replace a card.");
        else
            album.Gifts.Kavrels += KavrelsPerRarityOfWildCard * wildCard.Rarity;
        visit.Player.Belongings.WildCards.Remove(wildCard);
        return SuccessWith(album.DescribeDraw(drawn));
    }

    /// <summary>Whoever has begun to choose a card before the wild one expires may finish his choice.</summary>
    private static OwnedWildCard? FindWildCard(Visit visit, int rarity)
    {
        var timeToChoose = TimeSpan.FromMinutes(10);
        var usable = visit.Player.Belongings.WildCards.Where(card => card.Rarity == rarity && card.Until + timeToChoose > visit.Now);
        return usable.OrderBy(card => card.Until <= visit.Now).ThenBy(card => card.Until).FirstOrDefault();
    }

    private static JsonObject OpenGift(Visit visit, Request request)
    {
        if (Find(visit, request) is not { } album || album != Live(visit) || !album.Gifts.IsReady(visit.Now))
            return NothingToClaim();
        var prizes = album.Gifts.Open(visit);
        visit.Give(prizes[0]);
        return Success(
            ("cBe", visit.Player.Coins),
            ("gGs", prizes[0].DescribeWrapped()),
            ("rGSL", new JsonArray([.. prizes[1..].Select(prize => prize.DescribeWrapped())])));
    }

    private static JsonObject ClaimSet(Visit visit, Request request)
    {
        var album = Find(visit, request);
        if (album?.Plan.Sets.FirstOrDefault(set => set.Id == request.Int("sId")) is not { } set || album.StateOf(set) != "C")
            return NothingToClaim();
        album.PaidSets.Add(set.Id);
        return Pay(visit, set.Prize, "sGs");
    }

    private static JsonObject ClaimAlbum(Visit visit, Request request)
    {
        if (Find(visit, request) is not { State: "C" } album)
            return NothingToClaim();
        album.IsPaid = true;
        return Pay(visit, album.Plan.PrizeFor(visit), "aGs");
    }

    private static JsonObject Pay(Visit visit, Reward prize, string key)
    {
        visit.Give(prize);
        return Success(("cBe", visit.Player.Coins), (key, prize.DescribeWrapped()));
    }

    /// <summary>Describes an earlier album as the player may take it up, or as far as he has brought it in this season.</summary>
    private static JsonObject Offer(Visit visit, AlbumPlan plan)
    {
        var taken = TakenUp(visit, plan);
        var offer = new PlayerAlbum { Id = plan.Asset, Asset = plan.Asset, Starts = visit.Now, Ends = SeasonEnd(visit.Now) }.Describe(visit, isOver: false, packs: 0);
        offer["sTe"] = taken == null ? "I" : "A";
        return offer;
    }

    private static PlayerAlbum? TakenUp(Visit visit, AlbumPlan plan) =>
        visit.Player.Of<State>().Albums.Find(album => album.Asset == plan.Asset && SeasonEnd(album.Starts) == SeasonEnd(visit.Now));

    private static JsonObject TakeUpEarlier(Visit visit, Request request)
    {
        var finished = Live(visit);
        if (AlbumPlan.Earlier.FirstOrDefault(plan => plan.Asset == request.Int("aId")) is not { } plan || TakenUp(visit, plan) != null || !finished.IsComplete)
            return Failure(NotAllowed, "The player can't take up this album.");
        finished.Ends = visit.Now;
        // The season goes on, and with it the kavrels for the player's gifts.
        Begin(visit, plan, SeasonEnd(visit.Now)).Gifts = finished.Gifts;
        finished.Gifts = new();
        return Success();
    }

    /// <summary>Changes the live album of a player.</summary>
    public void Change(int playerId, Action<Visit, PlayerAlbum> change) => Backend.Visit(playerId, visit => change(visit, Live(visit)));

    private bool IsOpen(Visit visit) =>
        int.TryParse(Get<Settings>().Text(visit.Brand, LevelSetting), out var level) && level != -1 && visit.Player.Level >= level;
}
