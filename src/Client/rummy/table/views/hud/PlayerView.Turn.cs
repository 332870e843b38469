using Engine;
using SkiaSharp;

namespace rummy.views;

// The turn indicator of the tile table: the panel grows and lights up in its seat's turn, and shrinks and darkens in the other's.
public sealed partial class PlayerView
{
    private static readonly SKColorF White = new(1, 1, 1);
    private static readonly SKColorF WaitingName = new(.85f, .85f, .85f);

    /// <summary>The part with the face.</summary>
    public Node portrait = null!;
    public Node namePlate = null!;
    public Visual avatarGlow = null!;

    /// <summary>They darken with all that lies in them, such as the layers of the face.</summary>
    public Node[] darkenImages = [];
    public SKColorF darken = new(.7f, .7f, .7f);
    public float avatarInitialSize = 1;
    public float indicationAnimTime = .25f;
    public Ease scaleEase = Ease.Out;

    private Tween? indication;

    public void ShowTurnIndicator(bool show, bool animateFromOtherState)
    {
        if (TableView.Instance?.TableContentsView is TableContentsViewRummy51 { IsGoingOutWorking: true })
            return;
        var step = AmIClient ? .1f : .05f;
        Indicate(show ? step : -step);
        if (!animateFromOtherState)
            indication!.Finish();
    }

    public void IndicatorReset() => Indicate(growth: 0);

    /// <param name="growth">Above 0 for the seat whose turn it is, below 0 for the one that waits.</param>
    private void Indicate(float growth)
    {
        var glows = growth > 0;
        var waits = growth < 0;
        indication?.Cancel();
        avatarGlow.Node.Active |= glows;
        indication = this.Sequence(all =>
        {
            all.Join(portrait.ScaleTo(avatarInitialSize + growth, indicationAnimTime, scaleEase));
            all.Join(namePlate.ScaleTo(1 + growth, indicationAnimTime, scaleEase));
            all.Join(playerName.TintTo(waits ? WaitingName : White, indicationAnimTime));
            all.Join(avatarGlow.FadeTo(glows ? 1 : 0, indicationAnimTime));
            foreach (var image in darkenImages.SelectMany(node => node.AllBelow<Visual>(onlyActive: true)))
                all.Join(image.TintTo(waits ? darken : White, indicationAnimTime));
        }).Then(() => avatarGlow.Node.Active = glows);
    }
}
