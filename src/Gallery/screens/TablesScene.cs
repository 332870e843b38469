/*
 * Shows a small felt for each variant name of the theme in rows of seven, and two larger Gin table
 * screens in the "turbo" and "jokers" variants.
 */
using System.Numerics;
using Engine;

namespace Gallery.screens;

/// <summary>The felts of all kinds of matches, and what takes their colour on two of them.</summary>
public sealed class TablesScene : GalleryScene
{
    private const int Columns = 7;

    public override void Build(Stage stage)
    {
        var templates = stage.Host.Templates;
        var names = templates.Theme.VariantNames.ToArray();
        // The ninth name, i = 8, comes to column 1 of row 1, at 300 and 645. A felt measures 240
        // by 135 after scaling, which leaves gaps of 28 and 10.
        for (var i = 0; i < names.Length; i++)
            Add(names[i], "TableGround", .125f, new(32 + i % Columns * 268, 500 + i / Columns * 145));
        Add("turbo", "GinTableScreen", .42f, new(120, 24));
        Add("jokers", "GinTableScreen", .42f, new(994, 24));

        void Add(string colors, string template, float scale, Vector2 corner) => _ = new Node(stage.Root, colors, table =>
        {
            table.AnchorMin = table.AnchorMax = table.Pivot = Vector2.Zero;
            table.Position = corner;
            table.Size = new(1920, 1080);
            table.Scale = new(scale);
            templates.Find(template, colors).Open(table);
        });
    }
}
