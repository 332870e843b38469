using System.Collections;
using System.Numerics;
using Engine;

namespace Desktop;

/// <summary>
/// The window's first picture: the brand's emblem, which stands while the server and the game start. The loader scene takes over from it without a jump.
/// It is no template, because reading the first template takes much of the time that it is meant to cover.
/// </summary>
internal sealed class Opening(WindowHost window, string icon, IEnumerator? meanwhile, Action next) : Component
{
    /// <summary>Shows the hidden window as soon as the emblem can be drawn, and then calls <paramref name="next"/>.</summary>
    /// <param name="meanwhile">A routine for the time in which other threads draw the emblem. It ends when the next scene opens.</param>
    public static void Show(WindowHost window, string brand, IEnumerator? meanwhile, Action next) => window.Scenes.Open("Opening", SceneContent.From(root =>
    {
        Add("room", node => node.Fill()).Fit = PictureFit.Cover;
        // Keep these sizes and places equal to those in LoaderLogo.xml: the loader then finds its pictures drawn already.
        Add("loader-light", node => Place(node, new(1120, 1120), y: -160));
        Add("emblem", node => Place(node, new(280, 0), y: -140));
        root.Add(new Opening(window, $"emblem-{brand}", meanwhile, next));

        Picture Add(string art, Action<Node> place) => new Node(root, art, place).Add<Picture>(picture => picture.Art = $"{art}-{brand}");
    }));

    protected override void OnStarted() => Run(Open());

    private static void Place(Node node, Vector2 size, float y)
    {
        node.Size = size;
        node.Y = y;
    }

    private IEnumerator Open()
    {
        var pictures = Node.AllBelow<Picture>().ToList();
        pictures.ForEach(picture => picture.Load());
        if (meanwhile != null)
            Run(meanwhile);
        foreach (var picture in pictures)
            yield return picture.Arrival;
        window.Reveal();
        // Some systems drop a frame that is drawn while the window appears, and the next one comes only after the game has started.
        yield return null;
        yield return Wait.EndOfStep;
        next();
        window.SetIcon(icon);
    }
}
