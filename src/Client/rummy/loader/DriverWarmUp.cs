using System.Collections;
using Engine;

namespace common;

/// <summary>
/// Shows its children for a frame each, one after another, below everything else in the window. So the graphics driver gets ready for what the game
/// will draw while the game is still loading. Then it goes.
/// </summary>
[Element]
public sealed class DriverWarmUp : Component
{
    protected override void OnCreated()
    {
        foreach (var sample in Node.Children)
            sample.Active = false;
    }

    protected override void OnStarted() => Run(ShowAll());

    private IEnumerator ShowAll()
    {
        var pictures = Node.AllBelow<Picture>().ToList();
        pictures.ForEach(picture => picture.Load());
        foreach (var sample in Node.Children.ToList())
        {
            foreach (var picture in sample.AllBelow<Picture>().ToList())
                yield return picture.Arrival;
            sample.Active = true;
            yield return null;
            sample.Active = false;
        }
        Node.Destroy();
    }
}
