/*
 * Shows a list of goods in a panel view and plays an animation. Init has to come before Show, or
 * the default list is compared and shown.
 */
using common.ims.model;
using common.views;
using Engine;

namespace common.ims.views;

/// <summary>Shows a bundle of goods and credits nothing.</summary>
public sealed class IMSUtils_FakeGoodsPopup : PopupBase
{
    private IMSGoodsList goodsList = new();

    public GoodsListPanelsView goodsListPanelsView = null!;
    public Animator animator = null!;

    public void Init(IMSGoodsList goodsList) => this.goodsList = goodsList;

    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        // Show can run again when the popup is uncovered; a list already in the view is not
        // animated twice.
        if (goodsListPanelsView.GoodsList == goodsList)
            return;
        goodsListPanelsView.SetData(goodsList, showTooltip: true, fromClient: false, dontReduceSize: true);
        animator.SetTrigger("play_anim");
    }

    public override void CloseButtonClicked() => BUTTON_Close();

    public void BUTTON_Close() => Leave();
}
