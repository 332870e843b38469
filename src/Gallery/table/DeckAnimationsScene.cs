/*
 * Plays single clips of the play surface by calling the GameController's handlers directly, with
 * no server behind them. Build opens one SampleTable in the opponent's draw turn and registers the
 * steps. Drawing, discarding and picking up don't refresh the table, so each builds on what the
 * last one left; gin, knock and deal first put the model into the state they need.
 */
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Gallery.table;

/// <summary>The clips of the play surface: the deal, the opponent's moves and the knocks.</summary>
public sealed class DeckAnimationsScene : SampleTableScene
{
    public override void Build(Stage stage)
    {
        var table = new SampleTable(stage.Root);
        var surface = BaseTableAnimationView.Instance!;
        var game = GameController.Instance;
        table.Refresh(GameState.Play, RummyGameState.OppoTurnDraw);
        stage.Step("Opponent draws", () => game.OnOpponentCardDrawnFromDeck(1, table.Model.CardsRemainingInDeck - 1, autoPlay: false));
        stage.Step("Opponent discards", () => game.OnCardDiscardedByOpponent(oppoCards: 10, new("QH")));
        stage.Step("Opponent picks up", () => game.OnOpponentPickedUpDiscardedCardFromPile(1));
        stage.Step("Opponent goes gin", () =>
        {
            table.Refresh(GameState.Play, RummyGameState.OppoTurnDiscard);
            game.OnOpponentKnock([], [], new("KD"), 1);
        });
        stage.Step("Knock", () =>
        {
            table.Refresh(GameState.Play, RummyGameState.PlayerTurnDiscard);
            // The refresh has just dealt the eleven cards of a discard turn. QD is the eleventh,
            // and AC2D3S are the three that fit neither 9S9D9C nor 5H6H7H8H.
            surface.Delay(.3, () => game.OnPlayerKnock(new("AC2D3S"), game.GetClientPlayer().PlayerMelds, new("QD")));
        });
        stage.Step("Deal", () =>
        {
            table.Refresh(GameState.Pass, RummyGameState.PlayerPass);
            // Refresh has filled the model as at the start of a round, with one open card and 31
            // in the deck. The state moves on to Deal before the screen is reset and the flow
            // starts.
            table.Model.State = RummyGameState.Deal;
            table.Screen.ResetTable(refreshEverything: false);
            table.Screen.ResetCards(withAnimation: false);
            table.Screen.StartDealFlow();
        });
    }
}
