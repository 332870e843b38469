/*
 * Names the highest bonus among the cashier's packages and wires the button that opens the store.
 * The cashier has to be set before the content is built.
 */
using common.models;
using common.utils;

namespace common.ims.views;

/// <summary>A message that names the store's best bonus and leads there.</summary>
public class IMSOpenCashierPopup : IMSPopup
{
    public Cashier? m_cashier { get; set; }

    protected override void InstantiateTemplate()
    {
        base.InstantiateTemplate();
        MessageClick.OnClick(Node.Find("actionBtn"), OpenStore);
        // The nullable cast makes Max return null for an empty list instead of throwing, so it
        // reads 0%.
        var bestBonus = m_cashier?.Cashier_packages.Max(package => (int?)package.Bonus) ?? 0;
        Node.Find("BonusText").Write(FormatUtils.FormatBalance(bestBonus) + "%");
    }

    private static void OpenStore() =>
        PopupManager.Instance.ShowCashierIMSPopup(AddMode.ShowAndRemove, openGemsStore: false, openGemsStoreFromMiniGame: false, OpenType.OTHER);
}
