/*
 * Lays each screen out in the host under one theme after another and gathers what goes wrong. Run
 * sets the theme and hands the screens to Check, which compiles one, makes its nodes, steps a
 * frame and compares the visible texts with their room. The findings of both runs gather in one
 * Problems object, so a later run on the same ContentCheck adds to what is there.
 */
using System.Numerics;

namespace Engine;

/// <summary>Opens all templates as the game opens them, in each theme, and tells what is wrong with them.</summary>
public sealed class ContentCheck(HeadlessHost host)
{
    // Letters may touch their box by the width of an outline.
    private const float Slack = 1;

    private readonly Templates templates = host.Templates;
    private readonly Problems problems = new();

    public IReadOnlyList<Problem> Run()
    {
        foreach (var name in templates.Brands)
        {
            var theme = templates.ReadTheme(name, problems);
            templates.Theme = theme;
            foreach (var style in theme.Styles)
                templates.Check(style, problems);
            foreach (var screen in templates.Names)
                Check(screen);
        }
        return problems.Found;
    }

    /// <summary>Opens the templates of bundles instead, each bundle by itself, in each of the program's themes.</summary>
    public IReadOnlyList<Problem> Run(IEnumerable<(string Name, byte[] Archive)> bundles)
    {
        // ToArray reads the themes once, so their faults are not reported again for each bundle.
        var brands = templates.Brands.Select(name => templates.ReadTheme(name, problems)).ToArray();
        foreach (var (name, archive) in bundles)
        {
            // Disposed at the end of each turn, before the next bundle is opened.
            using var content = new BundleContent(host, name, new(archive));
            foreach (var theme in brands)
            {
                templates.Theme = theme;
                foreach (var screen in templates.NamesFrom(name))
                    Check(screen);
            }
        }
        return problems.Found;
    }

    private void Check(string screen)
    {
        // The list holds earlier screens' faults too, so only a grown count tells that this screen
        // failed.
        var known = problems.Found.Count;
        if (templates.Compile(screen, problems) is not { } plan || problems.Found.Count > known)
            return;
        var scene = host.Scenes.Open(screen, SceneContent.From(_ => { }));
        var made = plan.Make(host);
        scene.Root.Attach(made.Nodes[0]);
        // After this frame a node may be gone or inactive; the loop skips those.
        host.Step(1.0 / 60);
        for (var i = 0; i < made.Nodes.Length; i++)
        {
            if (made.Nodes[i].IsAlive() && made.Nodes[i] is { IsActive: true, Visual: Text text })
                Check(text, plan.PlaceOf(i, nameof(Text.Content)));
        }
        foreach (var error in host.TakeErrors())
            problems.Add(plan.PlaceOf(0), $"in the theme '{templates.Theme.Name}': {error.Text}");
    }

    private void Check(Text text, FilePlace place)
    {
        var layout = text.Layout;
        var need = new Vector2(layout.Width, layout.Height);
        var room = RoomOf(text.Node);
        // A cut text is reported whatever its measure, which only gives the message its numbers.
        if (layout.IsCut)
            need = text.Measure(room.X);
        if (layout.IsCut || need.X > room.X + Slack || need.Y > room.Y + Slack)
            problems.Add(place, $"the text '{layout.Text}' needs {need.X:0} x {need.Y:0} and has {room.X:0} x {room.Y:0}.");
    }

    /// <summary>Its own box, or what it stands on if the box follows the text.</summary>
    private static Vector2 RoomOf(Node node)
    {
        var room = node.Size;
        var follows = node.Get<SizeFromContent>();
        var plate = node.Parent;
        while (plate is { Visual: null or Text })
            plate = plate.Parent;
        // With no plate the room is endless. A box of width 0 on a plate 300 wide has 300: 301
        // passes, 301.5 doesn't.
        var most = plate?.Size ?? new(float.PositiveInfinity);
        return new(follows is { Width: true } || room.X == 0 ? most.X : room.X, follows is { Height: true } || room.Y == 0 ? most.Y : room.Y);
    }
}
