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

        void ShowFelt() => TableRoomGraphic?.Art = loader.Loaded_table ?? ownFelt;
    }
}
