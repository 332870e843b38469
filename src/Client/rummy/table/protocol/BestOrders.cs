using cardGames.models;
using common.comm;
using rummy.controllers;
using rummy.models;
using rummy.rules;

namespace rummy.comm;

/// <summary>The best order of a Contract or tile hand: as it is, after a pick-up, and after a draw.</summary>
/// <param name="Now">Null if the message has none.</param>
internal sealed record BestOrders(string? Now, string? AfterPickUp = null, string? AfterDraw = null)
{
    /// <param name="at">The place of the single order. The list of all three, which only whoever draws next gets, stands behind it.</param>
    public static BestOrders Read(ParamList data, int at) => data.ContainsComp(at + 1) && data.GetComp(at + 1).ToStringList() is { Count: > 1 } orders
        ? new(orders[0], orders[1], orders.ElementAtOrDefault(2))
        : new(data.IsEmpty(at) ? null : data.GetString(at));

    /// <summary>Works the orders out on this side, for the answers to cheats, which bring a new hand without them.</summary>
    public static BestOrders Of(CardsList hand, RummyTable table)
    {
        var hasDrawn = table.State != RummyGameState.PlayerTurnDraw;
        return new(RummyHandToolsContract.ArrangeOptimalHandContract(hand, hasDrawn).ToString(), With(table.DiscardPile.LastOrDefault()), With(table.TopDeckCard));

        string? With(Card? card) => hasDrawn || card == null ? null : RummyHandToolsContract.ArrangeOptimalHandContract([.. hand, card]).ToString();
    }

    public void Store()
    {
        if (Now != null)
            GameController.Instance.UpdateBestSortHand(Now, AfterPickUp, AfterDraw);
    }
}
