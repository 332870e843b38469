using cardGames.models;
using common.comm;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace rummy.comm;

/// <summary>Rebuilds a Contract or tile table from the server's snapshot, with its melds.</summary>
public sealed class Rummy51ReconnectCommand : RestoreTableCommand
{
    private const int CardsAfterDrawAt = 4;
    private const int HasDrawnAt = 13;
    private const int MeldsAt = 24;
    private const int HandSizesAt = 25;
    private const int BestOrderAt = 26;

    /// <summary>Reads a list of melds by their ids. An empty list holds one empty text.</summary>
    /// <param name="testForPotentialMeld">The entries also say whether undo can take the meld back.</param>
    public static Dictionary<string, (string Cards, string Undoable)> GetMeldsFromParam(IParams parent, int at, bool testForPotentialMeld)
    {
        var melds = new Dictionary<string, (string Cards, string Undoable)>();
        var list = parent.ContainsComp(at) ? parent.GetComp(at) : null;
        for (var i = 0; i < list?.Params.Count; i++)
        {
            if (list.ContainsComp(i) && list.GetComp(i) is var meld && !meld.IsEmpty(0) && !meld.IsEmpty(1))
                melds.Add(meld.GetString(1), (meld.GetString(0), testForPotentialMeld && meld.GetString(2) == "1" ? CardsOfThisTurn(meld) : ""));
        }
        return melds;
    }

    public override void ProcessReconnectCommand(MMessage message)
    {
        var snapshot = new TableSnapshot(message);
        var hasDrawn = message.GetInt(HasDrawnAt) == 1;
        var isPlaying = snapshot.State < GameState.BetweenRounds;
        var melds = isPlaying ? GetMeldsFromParam(message, MeldsAt, testForPotentialMeld: true) : [];
        var handSizes = message.GetComp(HandSizesAt).ToIntList();
        var cardsAfterDraw = message.IsEmpty(CardsAfterDrawAt) ? (int?)null : message.GetInt(CardsAfterDrawAt);
        var orders = BestOrders.Read(message.Params, BestOrderAt);
        Restore(snapshot, RestoreContract, () => hasDrawn, ShowContract);

        void RestoreContract(RummyTable table)
        {
            table.DiscardPile = FilledUp(snapshot.Pile, Controller.RummyRules!.InitialDeckSize - snapshot.DeckCount);
            Controller.UpdateOppoHandCardsCount(handSizes[table.LocalToServerPos(GameController.OPPONENT)]);
            orders.Store();
        }

        void ShowContract(RummyTable table)
        {
            Controller.HandleUndo(melds, handCards: null);
            OppoHandCardsInfo.Instance?.Show(isPlaying);
            if (!isPlaying || TableAnimationsViewRummy51.Instance is not { } view)
                return;
            view.RestoreHuntParameters(melds, Controller.oppCardsInHand, cardsAfterDraw);
            view.ResumeTurn();
        }
    }

    /// <summary>A server may mark only the meld, and not say which of its cards this turn has added.</summary>
    private static string CardsOfThisTurn(CompositeParam meld) => meld.GetString(meld.IsEmpty(3) ? 0 : 3);

    /// <summary>A server may send only the top of the pile. It gets its height from copies of the second card, which is all that can ever be seen of them.</summary>
    private static CardsList FilledUp(CardsList pile, int cardsDrawn) =>
        cardsDrawn > pile.Count && pile.Count > 1 ? [.. Enumerable.Range(1, cardsDrawn - 1).Select(_ => new Card(pile[^2])), pile[^1]] : pile;
}
