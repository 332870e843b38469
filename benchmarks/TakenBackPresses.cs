using System.Numerics;
using Engine;
using Gallery;

namespace Benchmarks;

/// <summary>
/// On the screens where the ways of <see cref="DoubleClicks"/> begin, and on those that their buttons open, everything that takes a press gets some that must do nothing.
/// It reports which have changed anything. What closes as soon as it is pressed is reported too, such as the menu at a press beside it.
/// </summary>
internal static class TakenBackPresses
{
    private const int Workers = 2;

    private static readonly Vector2 outside = new(-200, 300);

    private static readonly Dictionary<string, Action<TestGame, Vector2>> gestures = new()
    {
        ["the other mouse buttons"] = (game, point) =>
        {
            foreach (var button in new[] { PointerButton.Second, PointerButton.Middle })
            {
                game.Host.Input.PointerPressed(point, button);
                game.World.Step();
                game.Host.Input.PointerReleased(point, button);
                game.World.Step();
            }
        },
        ["a release outside the window"] = (game, point) =>
        {
            game.Host.Press(point);
            game.Host.MoveTo(outside);
            game.Host.Release(outside);
        },
        ["the loss of the keyboard"] = (game, point) =>
        {
            game.Host.Press(point);
            game.Host.Input.FocusLost();
            game.World.Step();
            game.Host.Release(point);
        },
    };

    /// <param name="places">The names of the starts; all but the tables, where much changes by itself, if there are none.</param>
    public static void Print(string[] places)
    {
        foreach (var (name, start) in DoubleClicks.Starts.Where(start => places.Length == 0 ? !DoubleClicks.IsTable(start.Key) : places.Contains(start.Key)))
        {
            var buttons = new DoubleClickCheck(start).Follow([]).Buttons;
            buttons.Select(button => (Name: $"{name}, {button.Key}", Way: (Vector2?)button.Value)).Append((name, null))
                .AsParallel().WithDegreeOfParallelism(Workers).ForAll(screen => Try(start, screen.Name, screen.Way));
            Console.WriteLine($"{name}: {buttons.Count + 1} screens.");
        }
    }

    private static void Try(Func<TestWorld, TestGame> start, string screen, Vector2? way)
    {
        using var world = new TestWorld(seed: 7);
        var game = start(world);
        if (way is { } button)
        {
            game.Host.Click(button);
            world.Run(DoubleClickCheck.Pause);
        }
        var before = game.Do(() => DoubleClickCheck.Look(game));
        foreach (var (node, point) in game.Do(() => game.Host.FindReachable().Where(each => !each.Node.Components.Any(component => component is IDrag)).ToList()))
        {
            foreach (var (gesture, make) in gestures)
            {
                if (!node.IsAlive() || game.Host.Display.FindTop(point)?.GestureTaker != node)
                    break;
                game.Host.MoveTo(point);
                make(game, point);
                world.Run(1);
                var now = game.Do(() => DoubleClickCheck.Look(game));
                if (now.Description != before.Description)
                    Console.WriteLine($"{screen}: {gesture} on {node.Parent?.Name}/{node.Name}: {before.Open}; {before.Owned} -> {now.Open}; {now.Owned}");
                before = now;
            }
        }
        // What lies on the way to these screens is for other checks.
        game.Host.TakeErrors();
    }
}
