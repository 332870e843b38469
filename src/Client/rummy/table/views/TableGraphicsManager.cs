using Engine;
using rummy.controllers;

namespace rummy.views;

/// <summary>Holds the table's background, which the screens after a match use as their backdrop.</summary>
[Element]
public class TableViewBase : Component
{
    /// <summary>Null while no table is on screen.</summary>
    public static TableViewBase? Instance => Singles.Find<TableViewBase>();

    public Picture? TableRoomGraphic { get; set; }

    /// <returns>A name for <see cref="Picture.Art"/>, or null if the table has no picture.</returns>
    public virtual string? GetTableBG() => TableRoomGraphic?.Art;

    protected override void OnCreated() => Singles.Newest(this);
}

/// <summary>Lays the match's felt on the table when it arrives. Until then, and after a failure, the template's own felt lies there.</summary>
public class TableGraphicsManager : TableViewBase
{
    private const float PictureShape = 9f / 16;

    /// <summary>How far above its middle the felt has the table's name, as a part of its height.</summary>
    private const float NameAboveMiddle = .245f;

    public static new TableGraphicsManager? Instance => Singles.Find<TableGraphicsManager>();

    public Node? TableGraphicTransform => TableRoomGraphic?.Node;

    protected override void OnCreated()
    {
        base.OnCreated();
        var loader = TableGraphicsLoader.Instance;
        var ownFelt = TableRoomGraphic?.Art;
        ShowFelt();
        loader.OnTablePictureChanged += ShowFelt;
        AtEnd(() => loader.OnTablePictureChanged -= ShowFelt);
        FitFelt();
        Host.Resized += FitFelt;
        AtEnd(() => Host.Resized -= FitFelt);

        void ShowFelt() => TableRoomGraphic?.Art = loader.Loaded_table ?? ownFelt;
    }

    /// <summary>In a wide window the felt is higher than the table. It lies so low then that the opponent's cards don't cover the table's name.</summary>
    private void FitFelt()
    {
        if (TableRoomGraphic?.Node is not { } felt)
            return;
        var growth = MathF.Max(0, Node.Width * PictureShape - Node.Height);
        felt.Stretch = new(0, growth);
        felt.Y = growth * NameAboveMiddle;
    }
}
