using System.Text.Json;

namespace LocalServer;

/// <param name="Id">The cards of an album's set n have the ids from 10n − 9 on.</param>
public sealed record AlbumCard(int Id, string Name, int Rarity);

/// <param name="Id">The set's place in the album, counted from 1.</param>
/// <param name="Art">The number of its pictures.</param>
public sealed record AlbumSet(int Id, int Art, string Name, IReadOnlyList<AlbumCard> Cards)
{
    private const int MostCards = 10;

    // In buy-ins of the cheapest table. The sum of a set's rarities leads from the lowest prize to the highest.
    private const int LowestPrize = 5;
    private const int HighestPrize = 50;
    private const int RaritiesOfLowest = 24;
    private const int PrizeForEachMore = 4;

    public Reward Prize => new()
    {
        Coins = Rooms.All[0].CheapestBuyIn * Math.Clamp(LowestPrize + PrizeForEachMore * (Cards.Sum(card => card.Rarity) - RaritiesOfLowest), LowestPrize, HighestPrize),
    };

    internal static AlbumSet At(int place, SetDesign design) => new(place, design.Set, design.Name,
        [.. design.Cards.Take(MostCards).Select((card, index) => new AlbumCard(MostCards * (place - 1) + 1 + index, card.Name, card.Rarity))]);
}

internal sealed record CardDesign(string Name, int Rarity);

internal sealed record SetDesign(int Set, string Name, IReadOnlyList<CardDesign> Cards);

/// <summary>An album as it was designed, before anybody has filled it.</summary>
/// <param name="Asset">The number of its screen and pictures on the content host.</param>
public sealed record AlbumPlan(int Asset, string Name, IReadOnlyList<AlbumSet> Sets)
{
    /// <summary>The client reads no more set pictures for the album with the asset number 1.</summary>
    private const int MostSets = 12;

    private const int BuyInsForAlbum = 500;

    private static readonly IReadOnlyList<SetDesign> designs = ReadDesigns();

    /// <summary>Each season has it anew.</summary>
    public static AlbumPlan Season { get; } = new(1, "Small Wonders", [.. designs.Take(MostSets).Select((design, index) => AlbumSet.At(index + 1, design))]);

    /// <summary>Earlier albums, for whoever has finished that of the season.</summary>
    public static IReadOnlyList<AlbumPlan> Earlier { get; } = [Of(2, "A Sea Journey", 3, 8, 9, 4)];

    public IEnumerable<AlbumCard> Cards => Sets.SelectMany(set => set.Cards);

    /// <summary>The prize for the whole album. That of the season has a deck too, until the player owns it.</summary>
    public Reward PrizeFor(Visit visit) => new()
    {
        Coins = BuyInsForAlbum * Rooms.All[0].CheapestBuyIn,
        Decks = Asset == Season.Asset && Decks.CanBeGiven(visit, DeckDesign.Seaside) ? [DeckDesign.Seaside.Id] : [],
    };

    public Reward AllPrizesFor(Visit visit) => Sets.Aggregate(PrizeFor(visit), (sum, set) => sum + set.Prize);

    public static AlbumPlan ByAsset(int asset) => Earlier.FirstOrDefault(plan => plan.Asset == asset) ?? Season;

    private static AlbumPlan Of(int asset, string name, params int[] sets) =>
        new(asset, name, [.. sets.Select((number, index) => AlbumSet.At(index + 1, designs.First(design => design.Set == number)))]);

    private static SetDesign[] ReadDesigns()
    {
        using var file = typeof(AlbumPlan).Assembly.GetManifestResourceStream("album-sets.json")!;
        return JsonSerializer.Deserialize<SetDesign[]>(file, JsonSerializerOptions.Web)!;
    }
}
