/*
 * Picks the row with as many boxes as the stage has goods, the won one included. It looks again
 * when the goods change or the model is refreshed, and leaves a row that still fits untouched.
 */
namespace Velmora.Bits.Minigame.View;

/// <summary>Has a row for each number of boxes, and shows the one that the stage needs.</summary>
public sealed class MiniGamePrizeBoxGroupsView : MiniGamePart
{
    private MiniGamePrizeBoxesView? activePrizeBoxesView;

    public List<MiniGamePrizeBoxesView> prizeBoxGroupsList = [];

    protected override void Listen(MiniGameModel model, bool isOn)
    {
        Wire(ref model.onGoodsChanged, ShowMatchingRow, isOn);
        Wire(ref model.onRefreshModel, ShowMatchingRow, isOn);
    }

    protected override void OnModelSet(MiniGameModel model) => Initialize();

    public void Initialize()
    {
        // This must be cleared first. Otherwise ShowMatchingRow would take the row for the shown
        // one, return early and leave it hidden.
        activePrizeBoxesView = null;
        prizeBoxGroupsList.ForEach(row => row.Node.Active = false);
        ShowMatchingRow();
    }

    private void ShowMatchingRow()
    {
        // Three other goods need 4 boxes. If no row fits, Find gives null and the old row is
        // merely hidden.
        var row = prizeBoxGroupsList.Find(row => row.PrizeBoxCount == _model!.NextStageOtherGoods.Count + 1);
        if (row == activePrizeBoxesView)
            return;
        var before = activePrizeBoxesView;
        activePrizeBoxesView = row;
        row?.Node.Active = true;
        if (before != null && row != null)
            Host.Input.HandOn(before.Node, row.prizeBoxes[0]._button.Node);
        before?.Node.Active = false;
    }
}
