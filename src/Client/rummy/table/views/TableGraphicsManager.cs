using Engine;
using rummy.controllers;
using rummy.models;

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

/// <summary>
/// Lays the match's felt on the table when it arrives. Until then, and after a failure, the template's own felt lies there.
/// The name is no part of the felt, because the screens after a match have other things in its place.
/// </summary>
public class TableGraphicsManager : TableViewBase
{
    public static new TableGraphicsManager? Instance => Singles.Find<TableGraphicsManager>();

    /// <summary>Null at a table that shows no name.</summary>
    public Node? Sign { get; set; }

    public Node? TableGraphicTransform => TableRoomGraphic?.Node;

    protected override void OnCreated()
    {
        base.OnCreated();
        var loader = TableGraphicsLoader.Instance;
        var ownFelt = TableRoomGraphic?.Art;
        ShowFelt();
        loader.OnTablePictureChanged += ShowFelt;
        AtEnd(() => loader.OnTablePictureChanged -= ShowFelt);
        ShowSign();

        void ShowFelt() => TableRoomGraphic?.Art = loader.Loaded_table ?? ownFelt;
    }

    /// <summary>The felts of quests and events are printed all over.</summary>
    private void ShowSign()
    {
        if (Sign == null || RummyModelManager.Instance.ActiveRummyMatch is not { OverideTableGraphic: "" } match)
            return;
        Sign.Active = TableGraphicsLoader.GetTableHasSign(match.SubVariant, match.Variant, match.IsKavrelsMatch);
        Sign.GetBelow<Text>()!.Content = MatchLook.TitleOf(match);
    }
}
