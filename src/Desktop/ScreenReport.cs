using System.Collections;
using System.Text;
using System.Text.RegularExpressions;
using common;
using Engine;
using rummy.utils;

namespace Desktop;

/// <summary>
/// Tells scripts what a person would see: which screen is open, and what can be pressed at which pixel of the window. A script deletes the
/// file and gets a new one, so that it never reads about a screen of the past.
/// </summary>
internal sealed partial class ScreenReport(string file) : Component
{
    private const double Interval = .05;

    private TableMoves moves = null!;

    protected override void OnCreated() => moves = Node.Add<TableMoves>();

    protected override void OnStarted() => Run(Answer());

    private IEnumerator Answer()
    {
        while (true)
        {
            if (!File.Exists(file))
                Write();
            yield return Wait.Seconds(Interval, Clock.Real);
        }
    }

    private void Write()
    {
        // A reader must not find half of it.
        File.WriteAllText(file + ".new", Describe());
        File.Move(file + ".new", file, overwrite: true);
    }

    private string Describe()
    {
        var text = new StringBuilder();
        Line($"size {Host.Root.Size.X * Host.Density:0}x{Host.Root.Size.Y * Host.Density:0}");
        var scenes = AsyncSceneLoader.Instance;
        Line($"program {Environment.ProcessId}");
        Line($"scene {scenes.CurrentScene}{(scenes.IsLoading ? ", loading" : "")}");
        if (PopupManager.Instance.GetOpenPopup is { } popup)
            Line($"popup {popup.GetType().Name} {popup.Node.Name}");
        foreach (var overlay in OverlaysManager.Instance.Node.AllBelow<OverlayBase>(onlyActive: true))
            Line($"overlay {overlay.GetType().Name}");
        if (moves.Next is { } move)
            Line($"move {move}");
        foreach (var (node, point) in Host.FindReachable())
        {
            var pixel = point * Host.Density;
            Line($"{pixel.X:0},{pixel.Y:0} {node}: {string.Join(" | ", WordsOn(node))}");
        }
        return text.ToString();

        void Line(FormattableString line) => text.Append(FormattableString.Invariant(line)).Append('\n');
    }

    /// <summary>The texts that belong to no smaller thing within this one.</summary>
    private static IEnumerable<string> WordsOn(Node taker) => taker.AllBelow<Text>(onlyActive: true)
        .Where(text => text.Node.GestureTaker == taker)
        .Select(text => Tag().Replace(text.Content, "").ReplaceLineEndings(" ").Trim())
        .Where(words => words.Length > 0);

    [GeneratedRegex("<[^<>]*>")]
    private static partial Regex Tag();
}
