using cardGames.models;
using rummy.models;
using rummy.rules;
using static rummy.rules.ContractRummyCalculator_OrderedHand;

namespace Gallery.hands;

/// <summary>What Contract and the tile game share: two decks, and the best card to throw.</summary>
public abstract class Rummy51Bench : CardBench
{
    protected Rummy51Bench() => Rules.SetVariant(Variant.Kalooki51);

    protected Rummy51RulesController Rules { get; } = new();

    protected override int HandSize => Rules.HandSize;

    protected override CardsList Cards => Decks.Of(2);

    protected Card? DiscardOf(CardsList leftovers) => IsDiscarding ? getHighestDeadwoodCard(leftovers, allowChoosingJoker: false) : null;

    /// <summary>What is left over after the discard.</summary>
    protected int DeadwoodOf(CardsList leftovers) =>
        calculateDeadwood(leftovers) - (DiscardOf(leftovers) is { } discard ? getCardDeadwood(discard) : 0);

    protected static string CaptionFor(int melds) => melds switch
    {
        0 => "Lay",
        1 => "Lay 1 meld",
        _ => $"Lay {melds} melds",
    };
}
