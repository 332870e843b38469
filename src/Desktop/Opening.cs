using System.Collections;
using System.Diagnostics;
using Engine;

namespace Desktop;

/// <summary>The brand's emblem. It is there at once; only then the rest of the program is loaded.</summary>
internal sealed class Opening : Component
{
    private readonly List<Picture> pictures = [];
    private Action next = null!;

    public static void Show(Host host, string brand, Action next) => host.Scenes.Open("Opening", SceneContent.From(root =>
    {
        var opening = new Opening { next = next };
        opening.Add(root, "room-" + brand, node => node.Fill()).Fit = PictureFit.Cover;
        opening.Add(root, "emblem-" + brand, node => node.Size = new(360, 360));
        root.Add(opening);
    }));

    protected override void OnStarted() => Run(Open());

    private Picture Add(Node parent, string art, Action<Node> place)
    {
        var picture = new Node(parent, art, place).Add<Picture>(picture => picture.Art = art);
        pictures.Add(picture);
        return picture;
    }

    private IEnumerator Open()
    {
        foreach (var picture in pictures)
            yield return picture.Arrival;
        yield return null;
        yield return Wait.EndOfStep;
        var age = DateTime.Now - Process.GetCurrentProcess().StartTime;
        Host.Log.Info($"The first picture came {age.TotalSeconds:0.00} s after the program was started.");
        next();
    }
}
