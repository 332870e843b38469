using Engine;

namespace rummy.views;

/// <summary>Marks a cell of the board where a tile could join a meld. It lights up under the pointer.</summary>
[Element]
public sealed class AddIndicator : Component, IHover
{
    private const double HoverTime = .02;
    private const double LeaveTime = .01;

    public Picture normalRender = null!;
    public Picture hoverRender = null!;

    public TileCell Position { get; private set; }

    public void SetPosition(TileCell pos) => Position = pos;

    public void FlipX() => Node.Scale = new(-1, 1);

    public void ShowHover() => Fade(normal: 0, hover: 1, HoverTime);

    public void HideHover() => Fade(normal: 1, hover: 0, HoverTime);

    public void FadeAndDestroy() => Fade(normal: 0, hover: 0, LeaveTime).WhenEnded(_ => Node.Destroy());

    void IHover.OnPointerEnter(PointerEvent e) => ShowHover();

    void IHover.OnPointerExit(PointerEvent e) => HideHover();

    private Tween Fade(float normal, float hover, double seconds)
    {
        hoverRender.FadeTo(hover, seconds);
        return normalRender.FadeTo(normal, seconds);
    }
}
