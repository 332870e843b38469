using System.Collections;
using Engine;

namespace common;

/// <summary>
/// Shows its children for a few frames each, one after another, below everything else in the window. So the graphics driver gets ready for what the game
/// will draw while the game is still loading. Then it goes.
/// </summary>
[Element]
public sealed class DriverWarmUp : Component
{
    private const int FramesOfEach = 4;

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
        var samples = Node.Children.ToList();
        // A picture is first drawn as it came from the file, and a moment later as the graphics card has it.
        for (var i = 0; i < samples.Count + FramesOfEach; i++)
        {
            if (i >= FramesOfEach)
                samples[i - FramesOfEach].Active = false;
            if (i < samples.Count)
            {
                foreach (var picture in samples[i].AllBelow<Picture>().ToList())
                    yield return picture.Arrival;
                samples[i].Active = true;
            }
            yield return null;
        }
        Node.Destroy();
    }
}
