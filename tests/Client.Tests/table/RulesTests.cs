using common.models;
using rummy.models;
using rummy.rules;

namespace Client.Tests.tables;

public class RulesTests
{
    [Theory]
    [InlineData(Variant.Regular, 10, 31, 10)]
    [InlineData(Variant.GinOnly, 10, 31, 0)]
    [InlineData(Variant.Faceless, 10, 19, 8)]
    [InlineData(Variant.Go7, 7, 37, 7)]
    [InlineData(Variant.Jokers, 10, 33, 10)]
    [InlineData(Variant.JokersGinOnly, 10, 31, 10)]
    public void Gin(Variant variant, int hand, int deck, int deadwood)
    {
        var rules = new GinRulesController();
        rules.SetVariant(variant);
        Assert.Equal((hand, deck, deadwood), (rules.HandSize, rules.InitialDeckSize, rules.MaxDeadwood));
    }

    [Theory]
    [InlineData(Variant.Kalooki51, 81, 51)]
    [InlineData(Variant.Kalooki30, 81, 30)]
    [InlineData(Variant.Kalooki40, 81, 0)]
    [InlineData(Variant.KalookiClassicJokers6, 83, 0)]
    [InlineData(Variant.KalookiClassicJokers8, 85, 0)]
    public void Contract(Variant variant, int deck, int contract)
    {
        var rules = new TessoraRulesController();
        rules.SetVariant(variant);
        Assert.Equal((13, deck, contract), (rules.HandSize, rules.InitialDeckSize, rules.contractValue));
    }

    [Fact]
    public void Filters_with_other_sub_variants_are_equal()
    {
        var filter = new RummyTableFilterData { MinBuyIn = 100, GameType = GameType.Contract, PlayingVariants = [Variant.Kalooki51] };
        var other = new RummyTableFilterData { MinBuyIn = 100, GameType = GameType.Contract, PlayingVariants = [Variant.Kalooki51] };
        other.PlayingSubVariants.Add(SubVariant.Turbo);
        Assert.True(filter == other && filter.GetHashCode() == other.GetHashCode());
        other.SpecialOnly = true;
        Assert.True(filter != other && filter != (TableFilterData?)null);

        Assert.False(filter.IsVariantContained(Variant.Kalooki30));
        Assert.True(filter.IsSubVariantContained(SubVariant.C4P));
        Assert.False(new RummyTableFilterData().IsGameTypeContained(GameType.Gin));
    }

    [Fact]
    public void Kalooki_matches()
    {
        var kalooki = Enum.GetValues<Variant>().Where(variant => new RummySitAndGoMatch { Variant = variant }.IsKalooki());
        Assert.Equal([Variant.Kalooki51, Variant.KalookiClassic, Variant.Kalooki30, Variant.KalookiClassicJokers4,
            Variant.KalookiClassicJokers6, Variant.KalookiClassicJokers8], kalooki);
    }
}
