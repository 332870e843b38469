using System.Diagnostics;
using System.Numerics;
using Engine;
using Gallery;

namespace Benchmarks;

/// <summary>
/// Presses each button of all the gallery's scenes as hands do: anywhere on what shows of it, quickly or slowly, slipping a little, in a list across it.
/// That button and no other must be clicked, and look afterwards as before. What the buttons lead to is taken off, so that a scene stays as it is.
/// </summary>
internal static class SlippingPresses
{
    private const int Workers = 3;
    private const int Aims = 40;

    /// <summary>In canvas units. It is less than any flick.</summary>
    private const float LongestSlip = 14;

    private const double ShortestPress = .05;
    private const double LongestPress = 1;

    /// <summary>Long enough for a button to come up, and for the next press to be no double click.</summary>
    private const double Rest = .7;

    /// <summary>What swells by itself has been as before within this time.</summary>
    private const double LongestSwelling = 2;

    /// <param name="times">How often each button is pressed.</param>
    /// <param name="scenes">Parts of the names of the scenes; all if there are none.</param>
    public static void Print(int times, int seed, string[] scenes)
    {
        var watch = Stopwatch.StartNew();
        var (presses, findings) = (0, 0);
        new SceneList().All.Where(scene => scenes.Length == 0 || scenes.Any(name => $"{scene}".Contains(name, StringComparison.OrdinalIgnoreCase)))
            .AsParallel().WithDegreeOfParallelism(Workers).ForAll(scene =>
            {
                var hand = new Hand(scene, seed);
                hand.PressAll(times);
                Interlocked.Add(ref presses, hand.Presses);
                Interlocked.Add(ref findings, hand.Findings.Count);
                Console.Write(string.Concat(hand.Findings.Select(finding => $"{scene}: {finding}\n")));
            });
        Console.WriteLine($"{presses} presses, {findings} findings, {watch.Elapsed.TotalSeconds:0} s.");
    }

    private sealed class Hand(GalleryScene scene, int seed)
    {
        private readonly Random random = new(seed);
        private readonly List<Button> clicked = [];

        public int Presses { get; private set; }

        public HashSet<string> Findings { get; } = [];

        public void PressAll(int times)
        {
            using var host = new StageHost(scene, new Look());
            host.Settle();
            foreach (var button in Enumerable.Repeat(host.Root.AllBelow<Button>().ToList(), times).SelectMany(buttons => buttons))
            {
                if (button.IsAlive() && button.CanBeUsed && FindPoint(host, button) is { } point)
                    Press(host, button, point);
            }
            // What lies on the way is for other checks.
            host.TakeErrors();
        }

        /// <summary>A point at which the button shows, and lies on top.</summary>
        private Vector2? FindPoint(StageHost host, Button button)
        {
            for (var aim = 0; aim < Aims; aim++)
            {
                var point = button.Node.ToCanvas(button.Node.Size * new Vector2(random.NextSingle(), random.NextSingle()));
                if (!new SkiaSharp.SKRect(0, 0, host.Root.Width, host.Root.Height).Contains(point.X, point.Y))
                    continue;
                var takers = host.Input.Find(point).Select(Input.HandlerOf<IClick>).Distinct().Take(2).ToList();
                if (takers is [var taker, ..] && taker == button.Node)
                    return point;
                if (takers is [{ } above, { } below] && below == button.Node && above.Get<Button>() != null && !above.CanvasBounds.Contains(point.X, point.Y))
                    Findings.Add($"{above} takes presses beside itself, on {button.Node}");
            }
            return null;
        }

        private void Press(StageHost host, Button button, Vector2 point)
        {
            foreach (var any in host.Root.AllBelow<Button>())
            {
                any.RemoveListeners();
                any.Clicked += () => clicked.Add(any);
            }
            var before = Describe(button);
            host.Step(.1);
            var isStill = before == Describe(button);
            clicked.Clear();
            var seconds = ShortestPress + (LongestPress - ShortestPress) * random.NextDouble();
            var slip = Slip(button);
            host.Input.PointerMoved(point);
            host.Input.PointerPressed(point);
            for (var time = 0.0; time < seconds; time += TestWorld.Frame)
            {
                host.Input.PointerMoved(point + slip * (float)(time / seconds));
                host.Step(TestWorld.Frame);
            }
            host.Input.PointerReleased(point + slip);
            host.Step(TestWorld.Frame);
            Presses++;
            // A list that has been filled anew has other buttons.
            if (!button.IsAlive() || !button.Node.IsActive)
                return;
            if (clicked is not [var one] || one != button)
                Findings.Add($"{button.Node}, pressed for {seconds:0.00} s with a slip of {slip:0}: clicked {(clicked.Count == 0 ? "nothing" : string.Join(", ", clicked))}");
            (button as DropDown)?.Close();
            host.Input.PointerLeft();
            for (var left = Math.Max(Rest, button.Guard); left > 0; left -= .1)
                host.Step(.1);
            for (var left = isStill ? LongestSwelling : 0; left > 0 && !IsAsBefore(); left -= .1)
                host.Step(.1);
            if (isStill && !IsAsBefore())
                Findings.Add($"{button.Node} stays {Describe(button)} instead of {before}");

            bool IsAsBefore() => !button.IsAlive() || !button.CanBeUsed || button is Toggle || Describe(button) == before;
        }

        private Vector2 Slip(Button button)
        {
            var length = LongestSlip * random.NextSingle();
            var (sin, cos) = MathF.SinCos(MathF.Tau * random.NextSingle());
            return button.Node.GetAbove<ScrollView>() switch
            {
                { Vertical: true, SeenPart.Y: < 1 } => new(length * MathF.Sign(cos), 0),
                { Horizontal: true, SeenPart.X: < 1 } => new(0, length * MathF.Sign(cos)),
                _ => new(length * cos, length * sin),
            };
        }

        /// <summary>Where the button lies, and how its face is lit.</summary>
        private static string Describe(Button button)
        {
            var (corner, end) = (button.Node.ToCanvas(default), button.Node.ToCanvas(button.Node.Size));
            return $"{corner.X:0} {corner.Y:0} {end.X:0} {end.Y:0} {button.Face?.Tint} {button.Node.Projection != null}";
        }
    }
}
