/*
 * Splits the canvas into equal upright strips, one for each entry of Look.Brands, and opens the
 * "Brand" template in each with that brand's own theme.
 */
using System.Numerics;
using Engine;

namespace Gallery.screens;

/// <summary>The same parts in the three brands, side by side.</summary>
public sealed class BrandsScene : GalleryScene
{
    public override string? Ground => null;

    public override void Build(Stage stage)
    {
        var templates = stage.Host.Templates;
        for (var i = 0; i < Look.Brands.Length; i++)
        {
            var part = new Node(stage.Root, Look.Brands[i]);
            part.Fill();
            // Three brands end their strips at 1/3, 2/3 and 1; without the casts the integer
            // division would give 0.
            part.AnchorMin = new Vector2((float)i / Look.Brands.Length, 0);
            part.AnchorMax = new Vector2((float)(i + 1) / Look.Brands.Length, 1);
            templates.Find("Brand", templates.ReadTheme(Look.Brands[i])).Open(part);
        }
        stage.Click("Music");
    }
}
