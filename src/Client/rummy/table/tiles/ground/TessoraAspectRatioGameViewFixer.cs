using Engine;

namespace rummy.views;

/// <summary>
/// Keeps table, rack, pile and HUD in line in any window. Each of these lies in a frame of 16:9 at the middle of the window's lower edge,
/// so a wider window only shows more of the room. A taller one raises them together by a quarter of what it has more.
/// </summary>
[Element]
public sealed class TessoraAspectRatioGameViewFixer : Component
{
    private const float BASE_RATIO = 16f / 9;
    private const float ShareBelowTable = .25f;

    /// <summary>Any higher, and a tile that is pulled down from the rack could leave the hand's area and be thrown.</summary>
    private const float HighestRise = 280;

    public Node[] frames = [];

    /// <summary>Where the template has put the frames.</summary>
    private float[]? places;

    protected override void OnCreated()
    {
        places = Array.ConvertAll(frames, frame => frame.Y);
        Adjust();
    }

    protected override void OnResized() => Adjust();

    private void Adjust()
    {
        if (places == null)
            return;
        var rise = Math.Clamp((Node.Height - Node.Width / BASE_RATIO) * ShareBelowTable, 0, HighestRise);
        foreach (var (frame, place) in frames.Zip(places))
            frame.Y = place - rise;
    }
}
