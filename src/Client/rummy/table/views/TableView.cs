using common;
using Engine;

namespace rummy.views;

/// <summary>The root of a table scene.</summary>
public class TableView : Component
{
    public static TableView? Instance => Singles.Find<TableView>();

    public HeaderView HeaderView { get; set; } = null!;

    public BaseTableContentsView TableContentsView { get; set; } = null!;

    public ShuffleView GetShuffleView() => Node.GetBelow<ShuffleView>()!;

    public void ResetTable(bool refreshEverything) => NotBuilt.Yet();

    public void ResetCards(bool withAnimation) => NotBuilt.Yet();

    public void ResetMeldArea() => NotBuilt.Yet();

    public void ResetTableScale() => NotBuilt.Yet();

    public void StartDealFlow() => NotBuilt.Yet();

    public void RematchRefresh() => NotBuilt.Yet();

    public void LoadWorldGraphics() => NotBuilt.Yet();

    protected override void OnCreated() => Singles.Newest(this);
}
