using cardGames.models;
using common;
using rummy.comm;
using rummy.models;
using rummy.rules;
using rummy.views;
using static rummy.rules.RummyHandToolsGin;

namespace rummy.controllers;

// The order of the player's hand, its best order, and what it is worth.
public sealed partial class GameController
{
    // The server's best order of a Contract or tile hand: now, after taking the pile's top card, and after drawing.
    private string? bestSortHand;
    private string? bestSortHandAfterPickUp;
    private string? bestSortHandAfterDraw;

    /// <summary>Null while no table is on screen.</summary>
    private static BaseHandView? HandView => RummyGTFactory.Instance?.GetHandView();

    public void UpdateCardsOrderInHand(CardsList hand) => GetClientPlayer().SetCards([.. hand]);

    public CardsList GetPlayerHand() => GetClientPlayer().Hand;

    public int GetCurrentNumberOfCards() => GetClientPlayer().CurrentNumberOfCards;

    public string? GetBestSortHand() => bestSortHand;

    public void UpdateBestSortHand(string bestSortHandUpdate, string? bestSortHandAfterPickUpUpdate, string? bestSortHandAfterDrawUpdate)
    {
        bestSortHand = bestSortHandUpdate;
        bestSortHandAfterPickUp = bestSortHandAfterPickUpUpdate ?? "";
        bestSortHandAfterDraw = bestSortHandAfterDrawUpdate ?? "";
        EnableSortButton();
    }

    public void SetBestSortHandAfterMove(Move move)
    {
        bestSortHand = move switch
        {
            Move.Pickup => bestSortHandAfterPickUp,
            Move.Draw => bestSortHandAfterDraw,
            _ => bestSortHand,
        };
        bestSortHandAfterPickUp = bestSortHandAfterDraw = "";
    }

    /// <summary>Does nothing in Gin, where the client knows the best order by itself.</summary>
    public void EnableSortButton() => SwitchSortButton(on: true);

    /// <inheritdoc cref="EnableSortButton"/>
    public void DisableSortButton() => SwitchSortButton(on: false);

    /// <summary>Puts the hand into its best order.</summary>
    /// <param name="arrangeDone">Runs when the cards have moved; not at all if cards are missing and the table is fetched again.</param>
    public void ArrangeOptimalHand(Action? arrangeDone)
    {
        var hand = ReadHand();
        var game = Store.GetCurrGameType();
        if (game == GameType.Gin && hand.Count < Rules.HandSize)
        {
            LoggerController.Error("table and data no set correctly probably due to butched returning from background.\nEmergency reconnect to refresh the table");
            OnBackFromBackground(sessionTimeout: false, TimeSpan.Zero);
            return;
        }
        var isKnownGame = game is GameType.Gin or GameType.Contract or GameType.Tessora;
        if (!isKnownGame)
            LoggerController.Error("game type is neither Gin, Contract or Tessora, it may be a mistake!!!");
        var order = isKnownGame ? BestOrderOf(hand) : [];
        if (Table.RummyMatch?.GameType != GameType.Tessora && !order.SequenceEqual(hand))
            RummySoundsController.Instance.PlayBestSortCardsReorder();
        UpdateCardsOrderInHand(order);
        ShowOrder(order, arrangeDone, detectMeldsOnDone: true);
    }

    public bool IsOptimalHand()
    {
        var hand = ReadHand();
        var order = BestOrderOf(hand);
        return HandView?.LiesIn(order) ?? order.SequenceEqual(hand);
    }

    /// <summary>The client solves a Gin hand itself, and the server has sent the best order of the others.</summary>
    public CardsList BestOrderOf(CardsList hand)
    {
        // The solver reorders the list that it is given.
        if (Store.GetCurrGameType() == GameType.Gin)
            return RummyHandToolsGin.ArrangeOptimalHand(new(hand), HasCardToDiscard(hand)).ToCardsList();
        var best = new CardsList(bestSortHand);
        // A tester's cards come before their best order.
        var left = new CardsList(best);
        return best.Count == hand.Count && hand.TrueForAll(left.Remove) ? best : hand;
    }

    /// <summary>The melds that neighbouring cards make in the player's own order.</summary>
    public GinHandState GetMeldsInHandGin(CardsList hand, bool updateModel)
    {
        var state = GetOptimalMeldsInOrderedHand(hand, HasCardToDiscard(hand));
        ruleController?.RegistrateRule([FTUERule.KNOCK, state.Deadwood, Execution.Auto_executable]);
        if (updateModel)
            GetClientPlayer().UpdateMelds(state.Deadwood, state.Melds);
        if (Store.GetCurrGameType() == GameType.Gin)
            RaiseHandSorted(state.Deadwood);
        ruleController?.RegistrateRule([FTUERule.RUN_ACE, state]);
        ruleController?.RegistrateRule([FTUERule.BEST_SORT, IsOptimalHand()]);
        return state;
    }

    public GinHandState GetMeldsTessora(CardsList hand) => GetOptimalMeldsInOrderedHand(hand, CanClientDiscard());

    /// <returns>The points of the melds.</returns>
    public int GetMeldsValueContract(List<Meld> melds, int deadwood, bool updateModel)
    {
        if (updateModel)
            GetClientPlayer().UpdateMelds(deadwood, melds);
        var points = RummyHandToolsContract.CalcMeldsPoints(melds);
        RaiseHandSorted(points);
        return points;
    }

    /// <summary>An ace counts high in a set, and at the end of a run behind the king.</summary>
    public static AceRankMeldMode FindAceValue(Meld meld, int index)
    {
        var followsKing = index == meld.Count - 1 && meld[index - 1].Rank == Card.RankType.King;
        return meld.Type == Meld.MeldType.SET || followsKing ? AceRankMeldMode.AceHigh : AceRankMeldMode.AceLow;
    }

    /// <summary>A copy of the hand in the order on screen. Without a table on screen it is the model's order.</summary>
    private CardsList ReadHand() => HandView?.GetCardsInHand() ?? new(GetPlayerHand());

    private static void ShowOrder(CardsList order, Action? done, bool detectMeldsOnDone)
    {
        if (HandView is { } view)
            view.SortHand(order, done, detectMeldsOnDone);
        else
            done?.Invoke();
    }

    private bool HasCardToDiscard(CardsList hand) => hand.Count == Rules.HandSize + 1;

    private static void SwitchSortButton(bool on)
    {
        if (Store.GetCurrGameType() == GameType.Gin || TableView.Instance?.TableContentsView is not TableContentsViewRummy51 { ButtonsView: { } buttons })
            return;
        buttons.SetSortButtonInteractability(on);
        LoggerController.Write(on ? "SortButton - Enable SortButton" : "SortButton - Disable SortButton");
    }
}
