using System.Numerics;
using Engine;

namespace Gallery;

/// <summary>Finds and presses buttons as a player does: by what is on the screen, and with the pointer.</summary>
public static class Buttons
{
    /// <summary>Long enough for a popup to come in.</summary>
    private const double LongestWait = 5;

    /// <summary>The buttons that are switched on and that nothing covers.</summary>
    public static IEnumerable<Button> ReachableButtons(this Host host) =>
        host.Root.AllBelow<Button>().Where(button => button.CanBeUsed && host.CanClick(button.Node));

    /// <summary>The reachable button whose node has this name or that shows this text; null if there is none.</summary>
    public static Button? FindButton(this HeadlessHost host, string nameOrText) =>
        host.ReachableButtons().LastOrDefault(button => button.Node.Name == nameOrText || TextsOf(button).Contains(nameOrText));

    /// <summary>Steps until the button with this name or text can be reached and stands still, then clicks it with the pointer.</summary>
    public static void PressButton(this HeadlessHost host, string nameOrText)
    {
        for (var left = LongestWait; left > 0; left -= TestWorld.Frame)
        {
            var button = host.FindButton(nameOrText);
            var place = button?.Node.Middle;
            host.Step(TestWorld.Frame);
            if (button.IsAlive() && button == host.FindButton(nameOrText) && IsNear(button.Node.Middle, place!.Value) && !host.Input.IsTooSoon(place.Value))
            {
                host.Click(button.Node);
                return;
            }
        }
        var reachable = host.ReachableButtons().Select(button => $"{button.Node.Name} '{string.Join(' ', TextsOf(button))}'");
        throw new InvalidOperationException($"No button '{nameOrText}' can be pressed. These can: {string.Join(", ", reachable)}.");
    }

    // A button that pulses never stands quite still.
    private static bool IsNear(Vector2 a, Vector2 b) => Vector2.Distance(a, b) < 2;

    private static IEnumerable<string> TextsOf(Button button) => button.Node.AllBelow<Text>().Where(text => text.IsRunning).Select(text => text.Content);
}
