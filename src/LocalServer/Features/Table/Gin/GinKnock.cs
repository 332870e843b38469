using cardGames.models;

namespace LocalServer;

/// <summary>A hand that is laid open. The id of a meld is its place in the list, counted from 1.</summary>
internal sealed record GinKnock(IReadOnlyList<CardsList> Melds, CardsList Leftovers, Card Discard)
{
    public bool IsGin => Leftovers.Count == 0;

    /// <summary>Checks the moves of a knock against the hand. The melds count as the player has laid them, even if better ones exist.</summary>
    /// <param name="knock">Null unless the status is Ok.</param>
    public static MoveStatus Read(Block moves, CardsList hand, int limit, out GinKnock? knock)
    {
        knock = null;
        var all = Enumerable.Range(0, moves.Count).Select(moves.Inner).ToList();
        if (all is not [_, .. var meldMoves, var last] || last.Int(0) != (int)MoveCode.Discard || meldMoves.Any(move => move.Int(0) != (int)MoveCode.Meld))
            return MoveStatus.IllegalMoveOrder;
        var groups = all.Select(move => CardPacks.Read(move.Text(1))).OfType<CardsList>().ToList();
        var cards = groups.SelectMany(group => group).ToList();
        if (groups.Count < all.Count || groups[^1].Count != 1 || cards.Count != hand.Count || !hand.TrueForAll(cards.Contains))
            return MoveStatus.IllegalCard;
        var melds = groups[1..^1];
        foreach (var downwards in melds.Where(meld => !GinHands.IsMeld(meld)))
            downwards.Reverse();
        if (!melds.TrueForAll(GinHands.IsMeld))
            return MoveStatus.IllegalMeld;
        if (GinHands.Deadwood(groups[0]) > limit)
            return MoveStatus.IllegalKnock;
        knock = new(melds, groups[0], groups[^1][0]);
        return MoveStatus.Ok;
    }

    public Block ToMoves() => new([
        GinHands.WithLeftovers(MoveCode.Knock, Leftovers),
        .. Melds.Select((meld, index) => new Block(MoveCode.Meld, meld, index + 1)),
        new Block(MoveCode.Discard, Discard)]);
}
