/*
 * Shows one multiplier as a badge that can be lit or pale. KavrelsProgressBar opens a badge for
 * each segment and calls the longer Init, which sets art and text through the shorter one, then
 * scales the badge and dims it if asked. When the fill reaches a segment, LightUp brings out its
 * badge and DisableAnim fades the one before.
 */
using Engine;
using SkiaSharp;

namespace cardGames.views;

/// <summary>The badge of a multiplier: gold for whoever leads, grey for whoever is behind, and pale while it doesn't apply.</summary>
[Element]
public class GoldKavrelView : Component
{
    private const string multText = "<size=66>x";
    private const string multTextSmall = "<size=46>x";
    private const double DimTime = .275;

    private static readonly SKColorF disabledImageColor = new(1, 1, 1, .3f);

    private float? normalFontSize;

    public Picture kavrelImage = null!;
    public Text text = null!;
    public string goldKavrel = "";
    public string? greyKavrel;
    public float smallFontSize = 60;
    public Node? particleEffect;

    protected virtual SKColorF DisabledFontColor => new(.27f, .29f, .286f);

    /// <summary>
    /// Goes by the number of characters, not by size: 5 keeps the normal font, while 10 and 1.5
    /// need the small one.
    /// </summary>
    public static bool NeedsSmallFont(float multiplier) => $"{multiplier}".Length > 1;

    public void Init(float multiplier, bool gold, bool useSmallFont)
    {
        kavrelImage.Art = gold ? goldKavrel : greyKavrel ?? kavrelImage.Art;
        // Remembered before the first change of size, so that a later call can go back from the
        // small font.
        normalFontSize ??= text.FontSize;
        text.FontSize = useSmallFont ? smallFontSize : normalFontSize.Value;
        text.Content = multiplier + (useSmallFont ? multTextSmall : multText);
    }

    public void Init(float multiplier, float scale, bool gold, bool useSmallFont, bool startDisabled)
    {
        Init(multiplier, gold, useSmallFont);
        Node.Scale = new(scale);
        // The tints are left as they are here, so a badge dimmed earlier stays pale until LightUp.
        if (!startDisabled)
            return;
        kavrelImage.Tint = disabledImageColor;
        text.Tint = DisabledFontColor;
    }

    public void LightUp()
    {
        text.Tint = kavrelImage.Tint = SKColors.White;
        Node.PunchScale(.35f * Node.Scale.X, .4);
        Shine();
        particleEffect?.Active = true;
    }

    public void Shine() => kavrelImage.Animate(0f, 1f, .6, place => kavrelImage.Shine = place);

    public void DisableAnim()
    {
        kavrelImage.TintTo(disabledImageColor, DimTime);
        text.TintTo(DisabledFontColor, DimTime);
        particleEffect?.Active = false;
    }
}
