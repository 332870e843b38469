/*
 * Opens one page with three separate trials: buttons whose accepted clicks are counted, a
 * countdown that can be restarted, and a node that reports how much of it is visible. Build wires
 * them all, and the steps only restart the countdown or move the node.
 */
using System.Numerics;
using Engine;
using Velmora.Bits.SharedAssets;

namespace Gallery.framework;

/// <summary>Both protections from double clicks, a countdown that passes from days to hours, and a node that knows when it leaves the screen.</summary>
public sealed class FrameworkSmallThingsScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        var page = stage.Open("SmallThings");
        Text TextOf(string name) => page.Find(name)!.Get<Text>()!;

        var clicks = 0;
        foreach (var button in page.AllBelow<Button>())
            button.Clicked += () => TextOf("Clicks").Content = $"Clicks that have counted: {++clicks}";
        stage.Click("Swells", "Click the upper button");
        stage.Click("Rests", "Click the lower button");

        var left = TextOf("Left");
        void CountDown(TimeSpan time)
        {
            // Ends the countdown that is still running; otherwise two of them would write to the
            // same text.
            left.StopRoutines();
            left.Run(FormatUtilsExtension.RunTimerDaysFormat(time, 2, left, onTimerEnded: () => left.Content = "Over"));
        }
        // After 4 seconds the time left falls below two full days, so the change can be seen
        // without a long wait.
        CountDown(TimeSpan.FromDays(2) + TimeSpan.FromSeconds(4));
        stage.Step("Two days and 4 seconds", () => CountDown(TimeSpan.FromDays(2) + TimeSpan.FromSeconds(4)));
        stage.Step("The last 3 seconds", () => CountDown(TimeSpan.FromSeconds(3)));

        var traveller = page.GetBelow<VisibleOnScreen>()!;
        var seen = TextOf("Seen");
        traveller.Repeat(0, .05, () => seen.Content = traveller.IsVisible
            ? "All of me is on the screen."
            : $"{traveller.visibilityOnScreen:0%} of me is on the screen.");
        void Travel(float x) => traveller.Node.MoveTo(new Vector2(x, traveller.Node.Y), .8);
        // With anchor and pivot in the middle, the centre stops a tenth of the width inside the
        // left edge, which leaves .5 + .1, or 60%, visible.
        stage.Step("Leave the screen", () => Travel(-stage.Root.Width / 2 + traveller.Node.Width * .1f));
        stage.Step("Come back", () => Travel(0));
    }
}
