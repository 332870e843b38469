using cardGames.models;
using common;
using LocalServer;
using rummy.views;

namespace Gallery.table;

/// <summary>A prepared Contract deal. Play it by hand, or click the steps in their order, and a robot makes those moves.</summary>
public abstract class ContractScene(TableOffer offer, string? deal, params (string Name, string Moves)[] steps) : PlayedTableScene(offer, deal)
{
    /// <summary>Lets the last move's answer and animations arrive before a picture is taken.</summary>
    private const double SettleSeconds = .7;

    private ContractRobot robot = null!;

    public override string Brand => "brisko";

    public override void Build(Stage stage)
    {
        base.Build(stage);
        robot = AddOwnRobot();
        robot.Strategy = null;
        robot.ThinkingTime = .1;
        foreach (var (name, moves) in steps)
            AddMoves(stage, name, moves);
        if (steps.Length > 0)
            return;
        stage.Step("Let a robot play", () => robot.Strategy = new ContractStrategy().Choose);
        stage.Step("Play by hand again", () => robot.Strategy = null);
    }

    protected virtual ContractRobot AddOwnRobot() => TableRobot.Add<ContractRobot>();

    /// <summary>Adds a step in which the robot makes these moves.</summary>
    /// <param name="until">What else the step's picture waits for.</param>
    protected void AddMoves(Stage stage, string name, string moves, Func<bool>? until = null) => stage.Step(name, () =>
    {
        robot.Play(moves);
        var time = stage.Host.Time;
        var busyAt = time.Game;
        stage.IsComplete = () =>
        {
            if (!robot.IsDone)
                busyAt = time.Game;
            return time.Game - busyAt > SettleSeconds && until?.Invoke() != false;
        };
    });
}

/// <summary>A match to play by hand.</summary>
public sealed class PlayRummy51Scene() : ContractScene(TestTables.Rummy51, deal: null)
{
    public override string Name => "Play Rummy 51";
}

/// <summary>Without a contract there is no panel.</summary>
public sealed class PlayClassicScene() : ContractScene(TestTables.Classic, deal: null);

/// <summary>The badge of the multiplier stands under the deck.</summary>
public sealed class ContractForKavrelsScene() : ContractScene(TestTables.ClassicKavrels, "contract-51", ("Lay a meld", "draw, meld KCKDKH"))
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        stage.Step("Open the tooltip", () => TableView.Instance!.TableContentsView.kavrelsStatus!.KavrelsButtonClicked());
    }
}

/// <summary>The panel counts to 51, and a discard below that comes back.</summary>
public sealed class ContractOpeningScene() : ContractScene(TestTables.Rummy51, "contract-51",
    ("Select a meld", "draw, sort, select 6H7H8H"),
    ("Lay it down", "meld"),
    ("Discard too early", "discard 2D"),
    ("Reach the contract", "meld KCKDKH"),
    ("Select a card that fits", "select KS"),
    ("Undo", "undo"));

/// <summary>A card lights the ends of melds, and the jokers that it can take.</summary>
public sealed class ContractJokersScene() : ContractScene(TestTables.Rummy51, "contract-take-joker",
    ("A card for a joker", "draw, meld KCKDKH, meld 6S7S8S, select 0H"),
    ("Take the joker", "add 1"),
    ("The joker fits everywhere", "select *J"));

/// <summary>What the table shows to a player who hesitates, holds a meld, or tries something too early.</summary>
public sealed class ContractHintsScene() : ContractScene(TestTables.Rummy51, "contract-take-joker", ("Sort", "sort"))
{
    /// <summary>A picture is taken a second after its step, and the ring is gone sooner than that.</summary>
    private const double SecondsUntilPress = .65;

    private static TableAnimationsViewRummy51 View => TableAnimationsViewRummy51.Instance!;

    public override void Build(Stage stage)
    {
        base.Build(stage);
        stage.Step("The deck blinks", () => stage.IsComplete = () => View.deckIndicationsView.blinkImage.Opacity > .9);
        AddMoves(stage, "Select before the draw", "select 2D");
        AddMoves(stage, "The pile pulses", "draw, select 2D", until: () => View.deckIndicationsView.discardBlinkImage.Opacity is > 0 and < .05f);
        AddMoves(stage, "Lay a pair", "select 2D, meld KCKD");
        stage.Step("Hold a meld", () => View.Delay(SecondsUntilPress, () => stage.Host.Input.PointerPressed(View.PointOf(new Card("KD")))));
        stage.Step("Let go", () => stage.Host.Input.PointerReleased(View.PointOf(new Card("KD"))));
        stage.Step("Lay off too early", () =>
        {
            ToastManager.Instance.RemoveToast();
            View.TableMelds.ShowAddToMeldErrors(View.HandView.Pieces.Find(piece => piece.CardModel == new Card("8H"))!, key: "1");
        });
        stage.Step("Let the time run out", () => stage.IsComplete = () => View.tableContentsView.GetTimerView() is BriskoTimerView { textTimerLast10.Active: true });
    }
}

/// <summary>Four melds on each side, and a last card.</summary>
public sealed class ContractFullTableScene() : ContractScene(TestTables.Rummy51, "contract-full-table",
    ("Lay everything", "draw, meld KCKDKH, meld 6H7H8H, meld 2S3S4S, meld 9C9D9S"),
    ("Tap to win", "discard 0S, draw, add KS 5, draw"));

/// <summary>The opponent lays, undoes, lays off and takes a joker.</summary>
public sealed class ContractOpponentScene() : ContractScene(TestTables.Rummy51, "contract-opponent-moves",
    ("His first turn", "sort"),
    ("His second turn", "draw-discard, sort"));
