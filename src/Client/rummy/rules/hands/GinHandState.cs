using cardGames.models;
using rummy.models;

namespace rummy.rules;

public static partial class RummyHandToolsGin
{
    /// <summary>A solved Gin hand.</summary>
    public sealed class GinHandState(List<Meld> melds, List<int> meldsIdx, CardsList leftovers, bool isDiscarding)
    {
        private const int KnockLimit = 10;

        /// <summary>Stays among the leftovers. Null when the hand holds no card too many.</summary>
        public Card? DiscardCard { get; } = isDiscarding ? GetHighestValueCard(leftovers) : null;

        public List<Meld> Melds { get; } = melds;

        /// <summary>Where in the hand each meld begins.</summary>
        public List<int> MeldsIdx { get; } = meldsIdx;

        /// <summary>The cards in no meld, the discard among them.</summary>
        public CardsList Leftovers { get; } = leftovers;

        public int Deadwood => OptimalMeldsCalculator.calcDeadwood(Leftovers) - (DiscardCard is null ? 0 : GetCardValue(DiscardCard));

        public bool CanDiscard => DiscardCard is not null;

        /// <summary>By the usual limit. A table can have another one: <see cref="RummyTable.MaximumDeadwood"/>.</summary>
        public bool CanKnock => CanDiscard && Deadwood <= KnockLimit;

        public bool CanGin => CanDiscard && Deadwood == 0;

        public CardsList ToCardsList() => new(ToString());

        public override string ToString() => string.Concat(Melds) + Leftovers;
    }
}
