using System.Text.Json.Nodes;
using common.utils;
using rummy.comm;
using rummy.models;

namespace cardGames.topicals.models;

/// <summary>One of a timed event's filters: the tables that count, and what earns points there.</summary>
public sealed class TopicalDefilteredData(JsonNode? json) : IDefilteredData
{
    /// <summary>The lowest buy-in that counts.</summary>
    public int Min { get; } = json.Int("min");

    /// <summary>The highest buy-in that counts.</summary>
    public int Max { get; } = json.Int("max");

    /// <summary>Letters, whose meaning depends on the <see cref="GameType"/>. Without any, no table counts.</summary>
    public List<string?> VoucherVarient { get; } = [.. json.Array("gVt").Select(JsonExtensions.AsText)];
    public List<string?> VoucherSubVarient { get; } = [.. json.Array("gSVt").Select(JsonExtensions.AsText)];
    public string? GameType { get; } = json.TextOrNull("gMe");

    /// <summary>Only the value 1 limits the filter to special tables.</summary>
    public int IsSpecialOnly { get; } = json.Int("iSl");

    /// <summary>The multiplier of the points at these tables.</summary>
    public float Amount { get; } = json.Float("ftr");
    public List<TopicalEventData> TopicalEvents { get; } = [.. json.Array("gEs").Select(each => new TopicalEventData(each.Int("eId"), each.Int("val1"), each.Int("itms")))];

    IEnumerable<Variant> IDefilteredData.Variants => Variants;
    IEnumerable<SubVariant> IDefilteredData.SubVariants => SubVariants;
    GameType IDefilteredData.GameType => Game;

    private GameType Game => RummyModelParser.GetGameType(GameType);
    private HashSet<Variant> Variants => field ??= RummyModelParser.ParseVariantsFromString(VoucherVarient, Game);
    private HashSet<SubVariant> SubVariants => field ??= RummyModelParser.ParseSubVariantsFromString(VoucherSubVarient);

    public bool IsVariantContained(Variant variant) => Variants.Contains(variant);

    public bool IsSubVariantContained(SubVariant subVariant) => SubVariants.Contains(subVariant);
}

/// <summary>Something that earns points at a table.</summary>
/// <param name="Value">The amount that lists show.</param>
/// <param name="ItemsReward">The amount that an award gives.</param>
public readonly record struct TopicalEventData(int EventId, int Value, int ItemsReward)
{
    public RummyTopicalEvent ToEvent() => new(EventId, Value, ItemsReward);
}
