using common;
using Engine;

namespace rummy.views;

/// <summary>The contents view of Contract, and the base of that of the tiles.</summary>
public class TableContentsViewRummy51 : BaseTableContentsView
{
    public ButtonsSpinView? ButtonsView { get; set; }

    /// <summary>True while the player's whole hand is being laid down in one turn.</summary>
    public bool IsHuntWorking => NotBuilt.YetReturns(false);

    /// <summary>True while the player's going out is being shown.</summary>
    public bool IsGoingOutWorking => NotBuilt.YetReturns(false);

    public override void ResetSortButton() => NotBuilt.Yet();

    public override Node? GetSortButtonForTutorial() => NotBuilt.YetReturns<Node?>(null);

    public override Group? GetSortButtonCanvas() => NotBuilt.YetReturns<Group?>(null);

    public override void SetSortButton(bool state) => NotBuilt.Yet();
}
