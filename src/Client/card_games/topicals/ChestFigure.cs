using Engine;

namespace cardGames.topicals;

/// <summary>A chest whose kind and state clips can change.</summary>
public sealed class ChestFigure : Picture
{
    /// <summary>From 1, plain, to 5, precious.</summary>
    public int Kind { get; set { field = value; Pose(); } } = 1;

    public bool IsReady { get; set { field = value; Pose(); } }

    public bool IsOpen { get; set { field = value; Pose(); } }

    protected override void OnCreated()
    {
        base.OnCreated();
        Pose();
    }

    private void Pose()
    {
        var kind = Math.Clamp(Kind, 1, ChestArt.Kinds);
        Art = IsOpen ? ChestArt.Open(kind) : IsReady ? ChestArt.Ready(kind) : ChestArt.Closed(kind);
    }
}
