using common.controllers;
using common.ims.model;
using common.utils;

namespace common.ims.views;

/// <summary>Keeps a place on the stack of popups while an interstitial plays.</summary>
public class IMSInterstitialPopup : PopupBase
{
    private bool hasAsked;

    public IMSInteractionZone? iZone { get; set; }

    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        if (hasAsked)
            return;
        hasAsked = true;
        var adverts = VideoAdController.Instance;
        if (adverts.InterstitialsAreAvailable)
        {
            adverts.ShowInterstitial(_ => LeaveSoon(), OnInterstitialStarted);
            return;
        }
        LoggerController.Error("No interstitial available");
        LeaveSoon();
    }

    /// <summary>The end can come within <see cref="Show"/>, while the stack is still putting the popup up.</summary>
    private void LeaveSoon() => InvokingUtils.InvokeNextFrame(Leave, this);

    private void OnInterstitialStarted()
    {
        if (iZone != null)
            IMSController.Instance.FireImpressionTracking(iZone);
    }
}
