/*
 * Show covers the machine at once; Hide uncovers it when the active pictures under its parent have
 * arrived, or after three seconds.
 */
using System.Collections;
using Engine;

namespace sideGames;

/// <summary>Lies over a machine until its server has answered and its pictures are drawn.</summary>
[Element]
public sealed class SlotLoadingCover : Component
{
    private const double LongestWait = 3;

    private Routine? hiding;

    public void Show()
    {
        // An earlier Hide that still waits would otherwise uncover the new loading.
        hiding?.Stop();
        Node.Active = true;
    }

    public void Hide() => hiding = Run(HideWhenDrawn());

    private IEnumerator HideWhenDrawn()
    {
        var pictures = Node.Parent!.AllBelow<Picture>(onlyActive: true).ToList();
        pictures.ForEach(picture => picture.Load());
        var latest = Host.Time.Real + LongestWait;
        // A picture destroyed meanwhile counts as done, so it can't hold the cover.
        yield return Wait.Until(() => Host.Time.Real > latest || pictures.TrueForAll(picture => !picture.IsAlive() || picture.HasArrived));
        Node.Active = false;
    }
}
