/*
 * Draws one row for each ease: a label, faint coins that mark the eased position at equal time
 * steps, and a larger coin that travels the lane. Build creates the rows once and keeps their
 * runners in the order of Names, by which Run pairs each runner with its ease. The steps move,
 * shake, punch or turn those same runners.
 */
using Engine;

namespace Gallery.engine;

/// <summary>All eases side by side, and what else moves a card.</summary>
public sealed class EasesScene : GalleryScene
{
    private const float Way = 1100;
    private const int Marks = 16;

    private static readonly string[] Names = ["linear", "sine-out", "out", "cubic-out", "quint-out", "expo-out", "circ-out", "back-out", "elastic-out", "bounce-out", "in", "in-out"];

    public override void Build(Stage stage)
    {
        var runners = Names.Select((name, i) => AddRow(stage.Root, name, 150 + 70 * i)).ToArray();
        void Run(double from, double to)
        {
            // Giving the start with From makes each run cover the full way, wherever the runner
            // stood before.
            foreach (var (runner, name) in runners.Zip(Names))
                runner.MoveXTo((float)to, .9, Ease.Parse(name)).From((float)from);
        }
        Run(0, Way);
        stage.Step("Back", () => Run(Way, 0));
        stage.Step("There", () => Run(0, Way));
        stage.Step("Shake", () => { foreach (var runner in runners) runner.Shake(16, .5); });
        stage.Step("One after the other", () => stage.Root.Sequence(s =>
        {
            // Row i starts .06 * i seconds in, so the last of the twelve starts at .66.
            for (var i = 0; i < runners.Length; i++)
                s.Insert(.06 * i, runners[i].PunchScale(.5f, .3)).Join(runners[i].TurnBy(360, .4));
        }));
    }

    private static Node AddCoin(Node lane, string name, float size, float opacity) => new(lane, name, node =>
    {
        node.Size = new(size, size);
        node.Add<Picture>(picture => (picture.Art, picture.Opacity) = ("icon-coin", opacity));
    });

    /// <summary>The coins of a lane mark where the runner is at equal times.</summary>
    private static Node AddRow(Node root, string name, float y)
    {
        new Node(root, name, node =>
        {
            (node.AnchorMin, node.AnchorMax, node.Pivot, node.Position) = (new(0), new(0), new(0, .5f), new(120, y));
            node.Add<Text>(text => text.Content = name);
        });
        var lane = new Node(root, "Lane", node => (node.AnchorMin, node.AnchorMax, node.Position) = (new(0), new(0), new(520, y)));
        var ease = Ease.Parse(name);
        // Both ends get a mark, so 16 steps make 17 coins; the cast keeps i / Marks from being cut
        // to a whole number.
        for (var i = 0; i <= Marks; i++)
            AddCoin(lane, "Mark", 24, .35f).X = ease.At((float)i / Marks) * Way;
        return AddCoin(lane, "Runner", 54, 1);
    }
}
