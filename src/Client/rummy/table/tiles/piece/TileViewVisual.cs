using System.Numerics;
using common;
using Engine;
using SkiaSharp;

namespace rummy.views;

/// <summary>A tile's look: face, rim and shadow. Only the body rises and grows, so that the tile's node stays in its cell.</summary>
[Element]
public sealed class TileViewVisual : Component
{
    public const float SELECTED_SCALE = 1.02f;
    public const double SCALE_TIME = .1;
    public const double FADE_DURATION = .05;

    /// <summary>How far a selected tile rises, in its own widths.</summary>
    public const float VERTICAL_OFFSET = .15f;

    /// <summary>How far the shadow falls below the tile, in its own widths.</summary>
    public const float SHADOW_VERTICAL_OFFSET = .115f;

    public static readonly IReadOnlyList<SKColorF> meldColors = [SKColors.Red, SKColors.Lime, SKColors.Blue, SKColors.Magenta, SKColors.Yellow];
    public static readonly SKColorF selectedColor = SKColors.Cyan;

    /// <summary>What is drawn for <see cref="meldColors"/>: beside ivory and walnut, the pure colours would glare.</summary>
    private static readonly Dictionary<SKColorF, SKColorF> tones = meldColors
        .Zip(new[] { "#F07A5E", "#7ED36B", "#5AA4F2", "#C58BF0", "#FFD45E" })
        .ToDictionary(pair => pair.First, pair => (SKColorF)SKColor.Parse(pair.Second));

    public Node body = null!;
    public Picture face = null!;
    public Picture rim = null!;
    public Picture shadow = null!;

    /// <summary>Marks a joker that can be taken.</summary>
    public Node switchDecore = null!;

    private Tween? bodyTween;
    private Tween? rimTween;
    private Tween? shadowTween;
    private SKColorF? meldColor;

    public bool IsSelected { get; private set; }

    /// <summary>The colour that the rim has or is fading to; null without a rim.</summary>
    public SKColorF? RimColor => IsSelected ? selectedColor : meldColor;

    public Tween SelectTile(bool immediately) => SetSelected(true, immediately);

    public Tween DeselectTile(bool immediately) => SetSelected(false, immediately);

    /// <summary>A selected tile shows the colour only when it is deselected.</summary>
    public void ColorInMeld(int meldIdx, bool immediately)
    {
        meldColor = meldColors[meldIdx % meldColors.Count];
        ShowRim(immediately);
    }

    /// <summary>Takes the meld's colour and the switch mark away. A selected tile keeps its rim.</summary>
    public void Decolor(bool immediately)
    {
        meldColor = null;
        switchDecore.Active = false;
        ShowRim(immediately);
    }

    public void ShowSwitch() => switchDecore.Active = true;

    /// <summary>Ends the look of the selection, if the tile has it, because the tile is carried or moves.</summary>
    public void Settle()
    {
        if (IsSelected)
            DeselectTile(immediately: false);
    }

    public void ShowShadow(double delay, double duration) => FadeShadow(1, delay, duration);

    public void HideShadow(double duration) => FadeShadow(0, delay: 0, duration);

    private Tween SetSelected(bool select, bool immediately)
    {
        if (IsSelected == select)
        {
            var verb = select ? "select" : "deselect";
            LoggerController.Warning($"tried to {verb} tile {Node.Name} but it's already {verb}ed");
            return this.Sequence(_ => { });
        }
        IsSelected = select;
        bodyTween?.Cancel();
        ShowRim(immediately);
        bodyTween = this.Sequence(steps => steps
            .Append(body.MoveYTo(select ? -VERTICAL_OFFSET * Node.Width : 0, SCALE_TIME, Ease.Out))
            .Delay(FADE_DURATION)
            .Append(body.ScaleTo(new Vector2(select ? SELECTED_SCALE : 1), SCALE_TIME, Ease.Out)));
        if (immediately)
            bodyTween.Finish();
        return bodyTween;
    }

    // The fade goes on from the present opacity, so a rim that is taken away and given back in one frame does not flicker.
    private void ShowRim(bool immediately)
    {
        rimTween?.Cancel();
        if (RimColor is { } color)
            rim.Tint = tones.GetValueOrDefault(color, color).WithAlpha(rim.Opacity);
        var opacity = RimColor == null ? 0 : 1;
        if (rim.Opacity != opacity)
            rimTween = rim.FadeTo(opacity, immediately ? 0 : FADE_DURATION);
    }

    private void FadeShadow(float opacity, double delay, double duration)
    {
        shadowTween?.Cancel();
        shadowTween = this.Animate(() => shadow.Opacity, shown =>
        {
            shadow.Opacity = shown;
            shadow.Node.Y = shown * SHADOW_VERTICAL_OFFSET * Node.Width;
        }, opacity, duration, delay: delay);
    }
}
