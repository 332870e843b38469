using cardGames.models;

namespace LocalServer;

/// <summary>Takes the cards of a position that a tester has typed out of a pack, and notes the first thing in it that can't be.</summary>
internal sealed class TypedPosition
{
    private readonly CardsList stock;
    private readonly CardsList[] hands = new CardsList[2];
    private readonly List<TableMeld> melds = [];
    private readonly CardsList deck;
    private readonly CardsList pile;

    /// <param name="request">Its first player is the sender, wherever he sits.</param>
    /// <param name="stock">The table's whole pack, shuffled. It fills the deck below the top card.</param>
    public TypedPosition(SocketMessage request, ContractRound round, CardsList stock)
    {
        this.stock = stock;
        ReadPlayer(request.Inner(1).Inner(0), round.Turn, mostCards: ContractRound.HandSize + (round.HasDrawn ? 1 : 0));
        ReadPlayer(request.Inner(1).Inner(1), Seat.Other(round.Turn), mostCards: ContractRound.HandSize);
        deck = Take(request.Inner(2).Text(1), fewest: 0, most: 1);
        pile = Take(request.Text(3), fewest: 0, most: 1);
        deck.AddRange(stock.Take(Math.Max(1, request.Inner(2).Int(0)) - deck.Count));
    }

    /// <summary>The card, meld or hand that can't be; null if the position is sound.</summary>
    public string? Fault { get; private set; }

    public void PutInto(ContractRound round)
    {
        round.Hands = hands;
        round.Melds = melds;
        round.Deck = deck;
        round.Pile = pile;
        if (round.HasDrawn)
            round.BeginPlaying();
    }

    public Block Describe(int seat) => new(Seat.Letter(seat), hands[seat], TableMeld.List(melds.Where(meld => meld.BelongsTo(Seat.Letter(seat)))));

    private void ReadPlayer(Block player, int seat, int mostCards)
    {
        hands[seat] = Take(player.Text(1), fewest: 1, mostCards);
        var list = player.Inner(2);
        foreach (var codes in Enumerable.Range(0, list.Count).Select(index => list.Inner(index).Text(0)).Where(codes => codes != ""))
        {
            var cards = Take(codes, fewest: 0, most: int.MaxValue);
            if (!TableMeld.IsMeld(cards))
                Fault ??= codes;
            melds.Add(new($"{Seat.Letter(seat)}{melds.Count + 1}", cards));
        }
    }

    private CardsList Take(string codes, int fewest, int most)
    {
        CardsList cards = [];
        foreach (var code in codes.Replace(" ", "").Chunk(2).Select(pair => new string(pair)))
        {
            if (CardPacks.Read(code) is [var card] && stock.Remove(card))
                cards.Add(card);
            else
                Fault ??= code;
        }
        if (cards.Count < fewest || cards.Count > most)
            Fault ??= codes;
        return cards;
    }
}
