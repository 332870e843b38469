using cardGames;
using common.utils;
using Engine;

namespace rummy.views;

/// <summary>The place at the end screen's right edge in which a mission's banner slides in.</summary>
[Element]
public sealed class EndGameBannerView : Component
{
    /// <summary>From the middle of the screen; in a wide window, of the part at its right edge.</summary>
    public const float IMS_BANNER_OUT_POS = 1600;

    private const double SecondsIn = 1;
    private const double SecondsOut = .2;

    private bool hasComeIn;

    public Node finalPosition = null!;

    public void ShowBanner() => MissionController.Instance.RaiseShowAdHocBanner();

    public void OpenBanner() => Node.MoveTo(finalPosition.Position, SecondsIn, Ease.Out).Then(() =>
    {
        hasComeIn = true;
        ShowBanner();
    });

    /// <summary>Content that arrives late has missed the banner's entrance. It starts listening in this step, so it is told in the next.</summary>
    public void OnBannerLoaded()
    {
        if (hasComeIn)
            InvokingUtils.InvokeNextFrame(ShowBanner, this);
    }

    public void CloseBanner() => Node.MoveTo(Node.Position with { X = IMS_BANNER_OUT_POS }, SecondsOut, Ease.In);
}
