using cardGames.models;
using Engine;
using rummy.comm;
using rummy.controllers;
using rummy.models;

namespace Gallery;

/// <summary>Plays Gin for the player of its game, through the real match controller.</summary>
public sealed class GinRobot : Component
{
    private double turnSeconds;

    /// <summary>Seconds of game time before each move.</summary>
    public double ThinkingTime { get; set; } = .3;

    /// <summary>Returns the move to make, or null to make none.</summary>
    public Func<RummyTable, GinMove?> Strategy { get; set; } = GinStrategy.Choose;

    private static GameController Controller => GameController.Instance;

    /// <summary>Gives a logged-in game a robot, which asks for a seat at the table.</summary>
    public static GinRobot SitDown(TestGame game, IRummyMatch match) => game.Do(() =>
    {
        var node = new Node(Controller.Node, "Robot");
        node.Add<BareTable>();
        Controller.StartConnectToTableFlow(match, searchingForPlayerPopup: null);
        return node.Add<GinRobot>();
    });

    protected override void OnUpdate()
    {
        if (Controller.currentTable is not { IsPlayerTurn: true } table || Controller.GameEnded || Controller.IsInReconnect || Node.Get<BareTable>()!.IsOpponentMoving)
        {
            turnSeconds = 0;
            return;
        }
        turnSeconds += Host.Time.GameStep;
        if (turnSeconds < ThinkingTime || Strategy(table) is not { } move)
            return;
        turnSeconds = 0;
        Make(move, table);
    }

    private static void Make(GinMove move, RummyTable table)
    {
        Controller.WaitForCommand();
        switch (move.Kind)
        {
            case Move.Pass:
                Controller.SendPassTurn();
                break;
            case Move.Draw:
                Take(table.TopDeckCard ?? throw new InvalidOperationException("The robot must draw, but the server has not shown the deck's top card."));
                Controller.SendDrawCardFromDeck();
                break;
            case Move.Pickup:
                Take(table.DiscardPile[^1]);
                Controller.SendPickUpCardFromDiscardPile();
                break;
            case Move.DrawDiscard:
                Controller.SendDrawDiscard();
                break;
            case Move.Discard:
                Controller.UpdateCardsOrderInHand(new(Controller.GetPlayerHand().Where(card => !card.Equals(move.Card))));
                Controller.SendDiscardCard(move.Card!);
                break;
            case Move.Knock:
                Controller.ArrangeOptimalHand(Controller.SendKnock);
                break;
            default:
                throw new ArgumentException($"A Gin robot can't make the move {move.Kind}.");
        }
    }

    /// <summary>As on screen, the card joins the hand at the draw; the server's answer only confirms it.</summary>
    private static void Take(Card card) => Controller.UpdateCardsOrderInHand([.. Controller.GetPlayerHand(), card]);
}
