using System.Globalization;
using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>Other goods for those who begin their purchase within a span of time.</summary>
public sealed record Promotion(DateTimeOffset From, DateTimeOffset Until, Reward Goods);

/// <summary>Goods that a package can bring. The outcomes of a package differ in their coins, because clients know them by nothing else.</summary>
/// <param name="Factor">By which it multiplies an earlier purchase; 0 if it has nothing to do with one.</param>
public sealed record DrawOutcome(Reward Goods, decimal Factor = 0);

/// <summary>Something that is sold for money. A feature puts it on sale with <see cref="Shop.Offer"/>.</summary>
/// <param name="Id">Has no comma, because clients store it in a list.</param>
/// <param name="Title">What the payment dialog calls it.</param>
/// <param name="Price">In US dollars.</param>
public sealed record Package(string Id, string Title, decimal Price, Reward Goods)
{
    /// <summary>What <see cref="Draws"/> chooses among when the package is credited. Empty for a package that simply brings its goods.</summary>
    public IReadOnlyList<DrawOutcome> Outcomes { get; init; } = [];

    public Promotion? Promotion { get; init; }

    /// <summary>When the buyer began his purchase; null for a package that is only on offer.</summary>
    public DateTimeOffset? Ordered { get; init; }

    /// <summary>Returns the package as it is sold to somebody who began his purchase at this time.</summary>
    public Package At(DateTimeOffset time) =>
        this with { Goods = Promotion is { } raised && raised.From <= time && time < raised.Until ? raised.Goods : Goods, Promotion = null, Ordered = time };

    /// <summary>The id of its product in the <see cref="PlayShop"/>. Clients read the price from the first field.</summary>
    public string StoreId() => $"{PriceText()}_coins_{Id}";

    public string PriceText() => Price.ToString("0.00", CultureInfo.InvariantCulture);

    /// <summary>Returns the action value by which a message or the cashier names the package.</summary>
    public JsonObject ActionValue() => new() { ["vae"] = Id, ["ePId"] = StoreId() };
}
