using cardGames.models;

namespace rummy.models;

public class Deck(IEnumerable<Card>? cards = null) : CardsList(cards);

/// <summary>The opponent's hand, shown at the end of a round.</summary>
public class OpponentHandWrapper(CardsList? leftovers = null, List<Meld>? melds = null, int opponent_position = 0)
{
    public CardsList leftovers { get; set; } = leftovers ?? [];

    public List<Meld> melds { get; set; } = melds ?? [];

    public int opponent_position { get; set; } = opponent_position;
}
