using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace LocalServer;

/// <param name="IsNew">The player had none of it.</param>
public sealed record DrawnCard(int Set, int Card, bool IsNew);

/// <summary>One player's copy of an album: its cards, which prizes have been paid, and how far its gifts are.</summary>
public sealed class PlayerAlbum
{
    public int Id;
    public int Asset;
    public DateTimeOffset Starts;
    public DateTimeOffset Ends;

    /// <summary>It was begun for the player's second album or a later one, which needs no first steps.</summary>
    public bool NeedsNoIntroduction;

    /// <summary>How many there are of each card, by its id. Cards that are missing have no entry.</summary>
    public Dictionary<int, int> Copies = [];

    /// <summary>The packs that have been opened since the last one with a new card.</summary>
    public int PacksWithoutNew;

    public HashSet<int> PaidSets = [];
    public bool IsPaid;
    public AlbumGifts Gifts = new();

    [JsonIgnore]
    public AlbumPlan Plan => AlbumPlan.ByAsset(Asset);

    [JsonIgnore]
    public bool IsComplete => Plan.Cards.All(Has);

    public bool Has(AlbumCard card) => Copies.ContainsKey(card.Id);

    public bool IsCompleteSet(AlbumSet set) => set.Cards.All(Has);

    /// <summary>The missing cards that a wild card of this rarity can replace.</summary>
    internal IEnumerable<(AlbumSet Set, AlbumCard Card)> PlacesFor(int rarity) =>
        from set in Plan.Sets from card in set.Cards where card.Rarity <= rarity && !Has(card) select (set, card);

    internal DrawnCard Add(AlbumSet set, AlbumCard card)
    {
        var isNew = !Has(card);
        Copies[card.Id] = Copies.GetValueOrDefault(card.Id) + 1;
        if (!isNew)
            Gifts.Kavrels += card.Rarity;
        return new(set.Id, card.Id, isNew);
    }

    public void Fill()
    {
        foreach (var set in Plan.Sets)
            Fill(set);
    }

    /// <param name="cards">How many of its cards, from the first on; all if left out.</param>
    public void Fill(AlbumSet set, int cards = int.MaxValue)
    {
        foreach (var card in set.Cards.Take(cards).Where(card => !Has(card)))
            Copies[card.Id] = 1;
    }

    public void Clear()
    {
        foreach (var set in Plan.Sets)
            Clear(set);
    }

    public void Clear(AlbumSet set)
    {
        foreach (var card in set.Cards)
            Copies.Remove(card.Id);
        PaidSets.Remove(set.Id);
        IsPaid = false;
    }

    /// <summary>I: cards are missing. C: a prize waits. A: it has been paid.</summary>
    internal string StateOf(AlbumSet set) => !IsCompleteSet(set) ? "I" : PaidSets.Contains(set.Id) ? "A" : "C";

    internal string State => !IsComplete ? "I" : IsPaid ? "A" : "C";

    /// <param name="isOver">True for an album whose time has passed, or that another one has followed. A prize that waits can still be collected.</param>
    internal JsonObject Describe(Visit visit, bool isOver, int packs) => new()
    {
        ["aId"] = Id,
        ["nAe"] = Plan.Name,
        ["sTe"] = isOver && State != "C" ? "R" : State,
        ["aBc"] = NeedsNoIntroduction ? 1 : 0,
        ["cDOr"] = 1,
        ["cAIx"] = Asset,
        ["tSs"] = Plan.Sets.Count,
        ["tCs"] = Plan.Cards.Count(),
        ["cCs"] = Copies.Count,
        ["nOPs"] = packs,
        ["sDe"] = Starts.ToUnixTimeSeconds(),
        ["eDe"] = Ends.ToUnixTimeSeconds(),
        ["pDe"] = Starts.ToUnixTimeSeconds(),
        ["pVDe"] = Ends.ToUnixTimeSeconds(),
        ["sTd"] = AlbumGifts.Price,
        ["aGs"] = Plan.PrizeFor(visit).DescribeWrapped(),
        ["cAGs"] = Plan.AllPrizesFor(visit).DescribeWrapped(),
    };

    internal JsonArray DescribeSets() => [.. Plan.Sets.Select(set => new JsonObject
    {
        ["sId"] = set.Id,
        ["oId"] = set.Id,
        ["cAIx"] = set.Art,
        ["nAe"] = set.Name,
        ["sTe"] = StateOf(set),
        ["cSGs"] = set.Prize.DescribeWrapped(),
        ["cDa"] = new JsonArray([.. set.Cards.Select(card => new JsonObject
        {
            ["cId"] = card.Id,
            ["nAe"] = card.Name,
            ["rAy"] = card.Rarity,
            ["cOr"] = Copies.GetValueOrDefault(card.Id),
        })]),
    })];

    /// <summary>What has become of the album after cards were drawn. Every set is listed: a client that misses one reports an error.</summary>
    internal JsonObject DescribeDraw(IEnumerable<DrawnCard> cards) => new()
    {
        ["aSe"] = State,
        ["nDs"] = Gifts.Kavrels,
        ["cCs"] = Copies.Count,
        ["ssLt"] = new JsonArray([.. Plan.Sets.Select(set => new JsonObject { ["sId"] = set.Id, ["sts"] = StateOf(set) })]),
        ["ddLt"] = new JsonArray([.. cards.Select(card => new JsonObject
        {
            ["cId"] = card.Card,
            ["sId"] = card.Set,
            ["oId"] = card.Set,
            ["new"] = card.IsNew ? 1 : 0,
        })]),
    };
}
