using cardGames.models;
using rummy.rules;
using static rummy.rules.RummyHandToolsGin;

namespace LocalServer;

/// <param name="Meld">The index of the knocker's meld.</param>
internal sealed record LayOff(Card Card, int Meld, bool IsLeft);

/// <summary>The answer to a knock: the cards laid off on the knocker's melds, in order, and the melds of the rest.</summary>
internal sealed record GinDefence(IReadOnlyList<LayOff> LayOffs, GinHandState Rest)
{
    /// <summary>Tries all lay-offs, because it can pay to break up a meld for them. Nothing is laid off on a gin.</summary>
    public static GinDefence Best(CardsList hand, GinKnock knock)
    {
        var best = new GinDefence([], GinHands.Solve(hand));
        var seen = new HashSet<string>();
        if (!knock.IsGin)
            Search(hand, [.. knock.Melds], []);
        return best;

        void Search(CardsList rest, CardsList[] melds, LayOff[] laid)
        {
            foreach (var (layOff, longer) in Fits(rest, melds))
            {
                CardsList[] grown = [.. melds];
                grown[layOff.Meld] = longer;
                if (!seen.Add(string.Join<CardsList>(' ', grown)))
                    continue;
                var fewer = new CardsList(rest.Where(card => card != layOff.Card));
                var defence = new GinDefence([.. laid, layOff], GinHands.Solve(fewer));
                if ((defence.Rest.Deadwood, defence.LayOffs.Count).CompareTo((best.Rest.Deadwood, best.LayOffs.Count)) < 0)
                    best = defence;
                Search(fewer, grown, [.. laid, layOff]);
            }
        }
    }

    /// <param name="knockerMelds">How many ids the knocker's melds have taken.</param>
    public Block ToMoves(int knockerMelds) => new([
        GinHands.WithLeftovers(MoveCode.Done, Rest.Leftovers),
        .. Rest.Melds.Select((meld, index) => new Block(MoveCode.Meld, meld, knockerMelds + index + 1)),
        .. LayOffs.Select((layOff, order) => new Block(MoveCode.Add, layOff.Card, layOff.Meld + 1, $"{(layOff.IsLeft ? 'L' : 'R')}{order}"))]);

    private static IEnumerable<(LayOff, CardsList Longer)> Fits(CardsList hand, CardsList[] melds)
    {
        foreach (var card in hand)
        {
            for (var index = 0; index < melds.Length; index++)
            {
                CardsList right = [.. melds[index], card];
                CardsList left = [card, .. melds[index]];
                if (GinHands.IsMeld(right))
                    yield return (new(card, index, IsLeft: false), right);
                if (MeldRules.isRun(left, aceHigh: false))
                    yield return (new(card, index, IsLeft: true), left);
            }
        }
    }
}
