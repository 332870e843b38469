/*
 * Plays a slot machine over the lobby, with results chosen in advance. Build starts the machine
 * and adds steps that open its pay table or spin it, after telling the local server which symbols
 * to answer. As a spin takes many frames, each one also sets stage.IsComplete, which pictures and
 * tests wait for. Subclasses give the kind of machine and its results.
 */
using LocalServer;
using sideGames;

namespace Gallery.slots;

/// <summary>A slot machine above the sample player's lobby, playing against the local server.</summary>
public abstract class SlotScene(SideGames kind) : GalleryScene
{
    public override string? Player => SamplePlayer.Device;

    public override string? Ground => null;

    public override void Build(Stage stage)
    {
        SampleLobby.OpenOnStore(stage.Root);
        var game = stage.Game;
        game.StartMachine(kind);
        // The machine comes some steps after StartMachine. The pattern is false both while there
        // is none and while its data is missing.
        stage.IsComplete = () => game.FindMachine() is { InitialisedData: not null };
        stage.Step("Pay table", () => game.FindMachine()!.PayTablePanel.Open());
        stage.Step("Back to the reels", () => game.FindMachine()!.PayTablePanel.Close());
        stage.Step("Spinning", () =>
        {
            Spin("");
            // Replaces the condition that Spin has just set, so that the wait ends while the first
            // reel is moving and not when it has stopped.
            stage.IsComplete = () => game.FindMachine()!.AllReelClasses[0].MoveSpeed > 4_000;
        });

        void Spin(string names)
        {
            // Lets a running spin end before the next begins, such as the one that "Spinning"
            // leaves behind.
            game.World.RunUntil(() => game.FindMachine() is { IsSpinning: false });
            game.Spin(names);
            stage.IsComplete = () => game.FindMachine() is { IsSpinning: false };
        }

        foreach (var (name, names) in Results)
        {
            stage.Step(name, () =>
            {
                Spin(names);
                // A winning result is complete only once a symbol glows fully. Without a win that
                // might never come, so Nothing keeps Spin's condition, that the reels stand still.
                if (name != Nothing)
                    stage.IsComplete = () => game.FindMachine()!.Node.AllBelow<SlotItemScript>().Any(symbol => symbol.Glow.Opacity == 1);
            });
        }
        stage.Step("No answer", () =>
        {
            game.World.Faults.Add(Fault.Cut(Target.Command("spinThreeReelsSlot"), times: 1));
            Spin("");
        });
        stage.Step("Too few coins", () =>
        {
            game.World.Faults.Add(Fault.Error(Target.Command("spinThreeReelsSlot"), Slots.TooFewCoins, times: 1));
            Spin("");
        });
    }

    /// <summary>
    /// Build compares names with this to tell the result without a win; a result of any other name
    /// has to make a symbol glow.
    /// </summary>
    protected const string Nothing = "Nothing";

    /// <summary>Results that the steps bring, as <see cref="Slots.NextResult"/> takes them.</summary>
    protected abstract (string Name, string Names)[] Results { get; }
}

public sealed class SlotMachineScene() : SlotScene(SideGames.Slot3)
{
    /// <summary>
    /// Nine names, for three reels of three. In "A falling line" the first, fifth and ninth are
    /// bells, the diagonal of that square.
    /// </summary>
    protected override (string Name, string Names)[] Results =>
    [
        ("A falling line", "bell Z melon cherries bell horseshoe seven Z bell"),
        ("Three lines", "cherries Z cherries orange cherries melon cherries Z cherries"),
        (Nothing, "seven Z melon orange gem melon clover bell cherries"),
    ];
}

public sealed class FiveReelsScene() : SlotScene(SideGames.Slot5)
{
    /// <summary>
    /// Fifteen names for each result. Neither is called Nothing, so both steps wait for a glow.
    /// </summary>
    protected override (string Name, string Names)[] Results =>
    [
        ("Free games", "gem seven bell gem bell clover gem bell orange melon orange horseshoe clover cherries melon"),
        ("A big win", "orange seven clover bell seven cherries melon seven horseshoe melon seven orange cherries seven bell"),
    ];
}
