/*
 * Shows the goods of the first content entry and wires the button that claims them. Templates of
 * versions 1 and 2 are filled through HandlePanels, version 3 through ShowPanel; both lead to
 * RunBonusAction, and other versions get no button here.
 */
using common.ims.model;
using Engine;

namespace common.ims.views;

/// <summary>A message that gives goods away. Its button runs the zone's action once.</summary>
public class IMSBonusPopup : IMSGoodsViewPopup
{
    private bool m_idempotency;

    protected override void InstantiateTemplate()
    {
        base.InstantiateTemplate();
        m_version = Node.ReadVersion(otherwise: m_version);
        var gift = ParseOffer(Zone.DynamicContent.Content.FirstOrDefault() ?? []);
        if (m_version is 1 or 2)
        {
            m_dynamicContentPO = gift;
            MessageClick.OnClick(Node.Find("actionBtn"), RunBonusAction);
            HandlePanels(Node.Find("Panels"));
        }
        else if (m_version == 3)
        {
            // Added before ShowPanel runs, which asks for the panel type of entry 0.
            m_dynamicContentPOs.Add(gift);
            MessageClick.OnClick(ShowPanel(gift.Goods)?.Find("Button"), RunBonusAction);
        }
    }

    private Node? ShowPanel(IMSGoodsList goods) => OfferPanels.ShowPanel(Node, GetPanelType(0, OfferPanels.FitsSmallGrid(goods, Node)), goods, price: null);

    private void RunBonusAction()
    {
        if (m_idempotency)
            return;
        // Set before the action runs and not reset, so later clicks on this popup do nothing, even
        // if the action fails.
        m_idempotency = true;
        IMSController.Instance.ExecuteAction(Zone);
    }
}
