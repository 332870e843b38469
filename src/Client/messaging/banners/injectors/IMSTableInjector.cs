using common;
using common.ims;
using common.ims.views;
using Engine;
using rummy.views;

namespace cardGames.ims;

/// <summary>A banner beside the table. Only its small button shows, which slides a panel in. The panel leaves with a click beside it, or when the app does.</summary>
public abstract class IMSTableInjector : IMSBannerInjector
{
    private TableBannerView? strip;

    /// <summary>True while the panel is out of sight.</summary>
    public bool m_close { get; private set; } = true;

    protected override bool HasOwnButtons => true;

    private Animator? m_anim => m_bannerView.Node.GetBelow<Animator>();

    public void Button_HandleTooltip()
    {
        if (TableBannerView.Instance is not { ShownBanners: true } shown)
        {
            LoggerController.Error("Show banners aren't active");
            return;
        }
        // It closes every open panel, this one too. So the button always ends with its panel open.
        shown.RaiseCloseClicked();
        ShowTooltip(shown);
    }

    public void HideTooltip()
    {
        if (m_close)
            return;
        LeaveTooltip();
        m_anim?.SetTrigger("Anim_Out");
    }

    public void GoToTheBackGround() => HideTooltip();

    /// <summary>A hidden strip shows its panels closed when it comes back.</summary>
    public override void OnBannerDisable() => LeaveTooltip();

    public override void OnBannerDestroy() => LeaveTooltip();

    protected override void BannerInject()
    {
        if (m_iZone.DynamicContent.Content.Count == 0)
            return;
        MessageClick.OnClick(m_loaded_asset.Find("btn_tooltip"), Button_HandleTooltip);
        MessageClick.OnClick(m_loaded_asset.Find("closeBtn"), HideTooltip);
        FillPanel();
    }

    protected virtual void FillPanel() { }

    protected void Buy(int index)
    {
        Button_HandleTooltip();
        LoggerController.Write($"IMS{m_iZone.TemplateId} button clicked: {index}");
        IMSController.Instance.ExecuteDirectBuyAction(m_iZone, index, showPurchasePopup: true);
    }

    private void ShowTooltip(TableBannerView shown)
    {
        strip = shown;
        m_close = false;
        shown.OnCloseClicked += HideTooltip;
        shown.HandleBannerClearButton(true);
        BackgroundController.Instance.OnGoingToBackground += GoToTheBackGround;
        if (m_anim is not { } animator)
            return;
        animator.SetSwitch("Left", MultiAppManager.GetApp() == MultiAppManager.App.Tessora);
        animator.SetTrigger("Anim_In");
    }

    private void LeaveTooltip()
    {
        if (m_close)
            return;
        m_close = true;
        Singles.Find<BackgroundController>()?.OnGoingToBackground -= GoToTheBackGround;
        if (!strip.IsAlive())
            return;
        strip.OnCloseClicked -= HideTooltip;
        strip.HandleBannerClearButton(false);
    }
}

/// <summary>One or more packages for money.</summary>
public sealed class IMSTablePOInjector : IMSTableInjector
{
    private const int MostGoodsInSmallPanel = 3;

    protected override void FillPanel() => new BannerOffers(m_loaded_asset, m_iZone)
    {
        Layout = static (goods, _) => OfferPanels.GetPanelType(goods, hasCoins: goods.Coins.Count > 0, goods.CountOfGoods <= MostGoodsInSmallPanel),
        Clicked = Buy,
    }.Fill();
}

/// <summary>A banner that sells nothing: its panel is all in its template.</summary>
public sealed class IMSNoneBannerInjector : IMSTableInjector;
