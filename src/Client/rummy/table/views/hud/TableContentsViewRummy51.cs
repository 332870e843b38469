using Engine;

namespace rummy.views;

/// <summary>The HUD of Contract, and the base of that of the tiles: its sort button shares a place with the buttons that end a round.</summary>
public class TableContentsViewRummy51 : BaseTableContentsView
{
    public TapAndHoldIndicator tapAndHoldIndicator = null!;

    public ButtonsSpinView ButtonsView { get; set; } = null!;

    /// <summary>The points that the player has laid down in this round.</summary>
    public int PlayerContractValue { get; set; }

    /// <summary>True while the player's whole hand is being laid down in one turn.</summary>
    public bool IsHuntWorking => Controller is { isHuntWorking: true };

    /// <summary>True while the player's going out is being shown.</summary>
    public bool IsGoingOutWorking => Controller is { isGoingOutWorking: true };

    private static TableAnimationsViewRummy51? Controller => TableAnimationsViewRummy51.Instance;

    /// <summary>Only the tile table reminds the player to discard.</summary>
    public virtual HintsView? GetHintsView() => null;

    public override void RematchRefresh()
    {
        Controller?.InitializeTable();
        base.RematchRefresh();
    }

    public override void ResetSortButton()
    {
        SetSortButton(true, 0);
        ButtonsView.ResetHuntSortButton();
    }

    public override Node? GetSortButtonForTutorial() => ButtonsView.GetSortButtonForTutorial();

    public override Group? GetSortButtonCanvas() => ButtonsView.GetSortButtonCanvas();

    public override void SetSortButton(bool state) => ButtonsView.SetSortButton(state);
}
