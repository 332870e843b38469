using cardGames.models;
using common;
using common.ims.views;
using Engine;
using rummy.views;

namespace cardGames.views;

/// <summary>An ad-hoc mission beside the table. It replays nothing, and a tap opens its tooltip for a moment.</summary>
public sealed class AdHocMissionInGameBannerController() : AdHocMissionBinding(Mission.MissionTypes.PurchaseOnly)
{
    private const double TooltipSeconds = 3;

    private Engine.Timer? autoClose;

    /// <summary>True from the end of the opening until the end of the closing.</summary>
    public bool isTooltipOpened { get; private set; }

    public void OnButtonClicked()
    {
        if (isTooltipOpened)
            HideTooltip();
        else
            ShowTooltip();
    }

    public void ShowTooltip()
    {
        if (isTooltipOpened)
            return;
        StopListening();
        TableBannerView.Instance?.RaiseCloseClicked();
        TableBannerView.Instance?.OnCloseClicked += HideTooltip;
        Node.Get<Animator>()?.SetTrigger("Anim_In");
        autoClose = Delay(TooltipSeconds, HideTooltip, Clock.Real);
    }

    public void HideTooltip()
    {
        if (!isTooltipOpened)
            return;
        StopListening();
        Node.Get<Animator>()?.SetTrigger("Anim_Out");
    }

    public void AnimationInDone() => isTooltipOpened = true;

    public void AnimationOutDone() => isTooltipOpened = false;

    public void CloseBanner() => Node.GetAbove<IMSBannerView_v2>()?.Node.Destroy();

    protected override void OnStarted()
    {
        if (!TryShow())
            CloseBanner();
    }

    // Hiding the strip sets the animator back to the closed tooltip, without any call.
    protected override void OnDisabled()
    {
        StopListening();
        isTooltipOpened = false;
    }

    private bool TryShow()
    {
        if (Node.Get<AdHocMissionInGameBannerView>() is not { } view)
        {
            LoggerController.Write("adHocMissionBannerView is null");
            return false;
        }
        if (!Bind())
            return false;
        if (Mission.IsExpired())
        {
            view.MissionExpired();
            return true;
        }
        if (MissionController.IsMissionFinished(Mission.Status))
        {
            LoggerController.Write("An adhoc mission banner not shown as mission is " + Mission.Status);
            return false;
        }
        view.UpdateView(Mission);
        return true;
    }

    private void StopListening()
    {
        autoClose?.Cancel();
        TableBannerView.Instance?.OnCloseClicked -= HideTooltip;
    }
}
