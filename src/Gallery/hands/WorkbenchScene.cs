/*
 * Plays the workbench through scripted steps for its three games. Each step picks a game, begins
 * it anew, types a hand and lets time pass, then may click or drag as a player would. The local
 * functions find buttons and cards only when a step runs, on the game that is open then.
 */
using System.Numerics;
using Engine;

namespace Gallery.hands;

public sealed class WorkbenchScene : GalleryScene
{
    public override string? Ground => null;

    public override void Build(Stage stage)
    {
        var bench = stage.Open<Workbench>();

        GinStep("a hand to knock with", "9S 9D 9C 5H 6H 7H 8H AC 2D 3S QD");
        // Cards count from 0, so this drags the sixth card 420 to the left.
        GinStep("another order", "9S 9D 9C 5H 6H 7H 8H AC 2D 3S QD", () => Drag(5, new(-420, 0)));
        GinStep("sort", "7H 9S 9D 9C 5H 6H 8H AC 2D 3S QD", () => Click("Sorting"));
        GinStep("knock", "9S 9D 9C 5H 6H 7H 8H AC 2D 3S QD", () => Click("Action"));
        GinStep("take a card out", "9S 9D 9C 5H 6H 7H 8H AC 2D 3S QD", () => stage.Host.Click(Corner(7)));
        GinStep("a wrong card", "9S 9D 9C 5H 6X");

        ContractStep("go out", "9S 0S JS QS 7H 7C 7D 3H 4H 5H KC KD KS 6H");
        // The mark is active only while a meld on the table offers its joker, so the typed hand
        // must make that possible.
        ContractStep("take a joker", "0H JH QH KH AH 8D 7H 7C 7S 3S 2S", () => Click("JokerMark"));
        ContractStep("lay off on the left", "0H JH QH KH AH 9C KC 3S 6D 2S", () => Click("LeftEnd"));
        ContractStep("lay off on the right", "0H JH QH KH AH 9C KC 3S 6D 2S", () => Click("RightEnd"));
        ContractStep("lay melds", "0H JH QH KH AH 7H 7C 7S 9C KC 3S 6D 2S QC", () => Click("Action"));

        TileStep("a rack", "9H 0H JH 4S 4D 4C QD 2S 6C 7C KH");
        TileStep("push along", "9H 0H JH 4S 4D 4C QD 2S 6C 7C KH", () => Drag(0, new(60, -440)));
        TileStep("lay melds", "9H 0H JH 4S 4D 4C QD 2S 6C 7C KH", () => Click("Action"));

        // Deals in whichever game is open when the step is played.
        stage.Step("Deal", bench.Deal);

        // The numbers 0, 1 and 2 are places in Games.Pages; another order of pages would send
        // steps to the wrong game.
        void GinStep(string name, string hand, Action? then = null) => Step(0, $"Gin: {name}", hand, then);

        void ContractStep(string name, string hand, Action? then = null) => Step(1, $"Contract: {name}", hand, then);

        void TileStep(string name, string hand, Action? then = null) => Step(2, $"Tiles: {name}", hand, then);

        // Each begins anew, so that they can be played in any order.
        void Step(int game, string name, string hand, Action? then) => stage.Step(name, () =>
        {
            // Bench looks up the chosen page, so the choice comes before Begin, and the typed hand
            // after it.
            bench.Games.Chosen = game;
            stage.Host.Step(0);
            bench.Bench.Begin();
            bench.Type(hand);
            // Lets movements end, since Corner takes a card's position at the moment of the call.
            stage.Host.Run(.5);
            then?.Invoke();
        });

        // Takes the first active button of that name and throws if there is none, so a hidden
        // button stops the step.
        void Click(string button) => stage.Host.Click(bench.Bench.Node.AllBelow<Button>(onlyActive: true).First(found => found.Node.Name == button).Node);

        void Drag(int card, Vector2 way) => stage.Host.Drag(Corner(card), Corner(card) + way);

        // Cards lie over each other: only the left side can be touched.
        Vector2 Corner(int card) => bench.Bench.Held.Cards[card].Node.ToCanvas(new(30, 60));
    }
}
