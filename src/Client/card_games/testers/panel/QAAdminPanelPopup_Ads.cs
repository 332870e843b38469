using System.Text.Json.Nodes;
using common.controllers;
using Engine;

namespace cardGames.views.popups;

/// <summary>Adverts, and the time without them.</summary>
public sealed class QAAdminPanelPopup_Ads : QAAdminPanelTab
{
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

    protected override void OnEnabled() => Admin.OnAdsReqComplete += UpdateMessage;

    protected override void OnDisabled() => Admin.OnAdsReqComplete -= UpdateMessage;
}
