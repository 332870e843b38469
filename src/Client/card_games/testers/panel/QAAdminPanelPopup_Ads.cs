using System.Text.Json.Nodes;
using cardGames.controllers;
using common.controllers;
using Engine;

namespace cardGames.views.popups;

/// <summary>Adverts, and the time without them.</summary>
public sealed class QAAdminPanelPopup_Ads : QAAdminPanelTab
{
    private QAAdminPanelController? controller;

    public Text m_message = null!;

    /// <summary>Shows how the tab looks with an answer, without asking the server.</summary>
    public bool m_testMode;

    public void RemoveAds()
    {
        if (m_testMode)
            Admin.TakeAdsRemoved(success: true, JsonNode.Parse("""{"resetAds": {"sts": "s"}}"""));
        else
            Admin.RemoveAds();
    }

    public void GetAdsRemovalData()
    {
        if (m_testMode)
            Admin.TakeAdsRemovalData(success: true, JsonNode.Parse("""{"getAdsRemovalData": {"sts": "s", "aRl": {"quy": 86400, "gTe": "AR", "id": 1, "exn": 1643826780}}}"""));
        else
            Admin.GetAdsRemovalData();
    }

    public void PlayInterstitalVideo() => VideoAdController.Instance.testInterstitial();

    public void UpdateMessage(string status) => m_message.Content = status;

    protected override void OnEnabled()
    {
        controller = Admin;
        controller.OnAdsReqComplete += UpdateMessage;
    }

    // The program may end before the panel is closed, and its services with it.
    protected override void OnDisabled() => controller?.OnAdsReqComplete -= UpdateMessage;
}
