using LocalServer;

namespace Gallery.table;

/// <summary>A prepared Contract deal. Play it by hand, or click the steps in their order, and a robot makes those moves.</summary>
public abstract class ContractScene(TableOffer offer, string? deal, params (string Name, string Moves)[] steps) : PlayedTableScene(offer, deal)
{
    /// <summary>Lets the last move's answer and animations arrive before a picture is taken.</summary>
    private const double SettleSeconds = .7;

    public override string Brand => "brisko";

    public override void Build(Stage stage)
    {
        base.Build(stage);
        var robot = AddOwnRobot();
        robot.Strategy = null;
        robot.ThinkingTime = .1;
        foreach (var (name, moves) in steps)
            stage.Step(name, () => Play(stage, robot, moves));
        if (steps.Length > 0)
            return;
        stage.Step("Let a robot play", () => robot.Strategy = new ContractStrategy().Choose);
        stage.Step("Play by hand again", () => robot.Strategy = null);
    }

    protected virtual ContractRobot AddOwnRobot() => TableRobot.Add<ContractRobot>();

    private static void Play(Stage stage, ContractRobot robot, string moves)
    {
        robot.Play(moves);
        var time = stage.Host.Time;
        var busyAt = time.Game;
        stage.IsComplete = () =>
        {
            if (!robot.IsDone)
                busyAt = time.Game;
            return time.Game - busyAt > SettleSeconds;
        };
    }
}

/// <summary>A match to play by hand.</summary>
public sealed class PlayRummy51Scene() : ContractScene(TestTables.Rummy51, deal: null)
{
    public override string Name => "Play Rummy 51";
}

/// <summary>Without a contract there is no panel.</summary>
public sealed class PlayClassicScene() : ContractScene(TestTables.Classic, deal: null);

/// <summary>The badge of the multiplier stands at the right edge.</summary>
public sealed class ContractForKavrelsScene() : ContractScene(TestTables.ClassicKavrels, deal: null);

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

/// <summary>Four melds on each side, and a last card.</summary>
public sealed class ContractFullTableScene() : ContractScene(TestTables.Rummy51, "contract-full-table",
    ("Lay everything", "draw, meld KCKDKH, meld 6H7H8H, meld 2S3S4S, meld 9C9D9S"),
    ("Tap to win", "discard 0S, draw, add KS 5, draw"));

/// <summary>The opponent lays, undoes, lays off and takes a joker.</summary>
public sealed class ContractOpponentScene() : ContractScene(TestTables.Rummy51, "contract-opponent-moves",
    ("His first turn", "sort"),
    ("His second turn", "draw-discard, sort"));
