using cardGames.models;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using rummy.rules;

namespace Gallery;

/// <param name="Card">The card of a discard.</param>
public sealed record GinMove(Move Kind, Card? Card = null);

/// <summary>What a robot plays in Gin. It sees only what the player sees.</summary>
public static class GinStrategy
{
    /// <returns>Null if it is not the player's turn.</returns>
    public static GinMove? Choose(RummyTable table)
    {
        var hand = table.GetPlayer(GameController.CLIENT)!.Hand;
        return table.State switch
        {
            RummyGameState.PlayerPass => new(WantsOpenCard(table, hand) ? Move.Pickup : Move.Pass),
            // After two passes the open card can't be taken any more.
            RummyGameState.PlayerTurnDraw => new(table.PrevState != RummyGameState.OppoPass && WantsOpenCard(table, hand) ? Move.Pickup : Move.Draw),
            RummyGameState.PlayerTurnDiscard => DiscardOrKnock(table, hand),
            _ => null,
        };
    }

    private static bool WantsOpenCard(RummyTable table, CardsList hand)
    {
        if (table.DiscardPile is not [.., var open] || open.Suit == Card.SuitType.Joker)
            return false;
        var with = Solve([.. hand, open]);
        return with.Melds.Exists(meld => meld.Contains(open)) && with.Deadwood < RummyHandToolsGin.ArrangeOptimalHand(new(hand), isDiscarding: false).Deadwood;
    }

    private static GinMove DiscardOrKnock(RummyTable table, CardsList hand)
    {
        var best = Solve(new(hand));
        return best.Deadwood <= table.MaximumDeadwood ? new(Move.Knock) : new(Move.Discard, best.DiscardCard);
    }

    private static RummyHandToolsGin.GinHandState Solve(CardsList hand) => RummyHandToolsGin.ArrangeOptimalHand(hand, isDiscarding: true);
}
