using System.Collections;
using common;
using Engine;

namespace rummy.views;

/// <summary>Explains the multiplier of a boost quest at the table.</summary>
[Element]
public sealed class QuestBoostTooltipsView : Component
{
    public sealed class MiniIcon
    {
        public Node silver = null!;
        public Node gold = null!;
    }

    private const double SecondsShown = 5;

    private TableBannerView? strip;

    /// <summary>One for each step of the multiplier.</summary>
    public List<MiniIcon> MomentumMiniIcons = [];

    public Animator animator = null!;
    public Node note = null!;

    /// <summary>Asks the panel to stop the routine that hides the tooltip in time.</summary>
    public event Action? onKillCorutine;

    public bool isOpened { get; private set; }

    public void SetMultiplyer(int multiply)
    {
        foreach (var (index, icon) in MomentumMiniIcons.Index())
        {
            icon.gold.Active = index + 1 == multiply;
            icon.silver.Active = !icon.gold.Active;
        }
    }

    public void ShowTooltip()
    {
        isOpened = true;
        animator.ClearTrigger("Anim_Out");
        animator.SetTrigger("Anim_In");
    }

    public void HideTooltip()
    {
        isOpened = false;
        animator.ClearTrigger("Anim_In");
        animator.SetTrigger("Anim_Out");
    }

    /// <summary>Hides an open tooltip, or closes all others of the strip and opens this one.</summary>
    public void HandleTooltip(Action openaction)
    {
        if (isOpened)
        {
            Host.Raise(onKillCorutine);
            HideTooltip();
            return;
        }
        TableBannerView.Instance?.RaiseCloseClicked();
        openaction();
    }

    /// <summary>Run it as a routine of the panel.</summary>
    public IEnumerator ShowAndHide()
    {
        ShowTooltip();
        yield return Wait.Seconds(SecondsShown, Clock.Real);
        HideTooltip();
    }

    public void CloseIFOpened()
    {
        if (isOpened)
            HideTooltip();
    }

    /// <summary>Called by the clip that opens the tooltip.</summary>
    public void OnShown() => note.Active = true;

    /// <summary>Called by the clip that closes it.</summary>
    public void OnHidden() => note.Active = false;

    /// <summary>A press on the tooltip itself.</summary>
    public void onClickButtonHandler()
    {
        Host.Raise(onKillCorutine);
        HideTooltip();
    }

    protected override void OnEnabled()
    {
        strip = TableBannerView.Instance;
        strip?.OnCloseClicked += CloseIFOpened;
        BackgroundController.Instance.OnBackFromBackground += onBackFromBackGroung;
    }

    protected override void OnDisabled()
    {
        isOpened = false;
        OnHidden();
        strip?.OnCloseClicked -= CloseIFOpened;
        Singles.Find<BackgroundController>()?.OnBackFromBackground -= onBackFromBackGroung;
        Host.Raise(onKillCorutine);
    }

    private void onBackFromBackGroung(bool sessionTimedOut, TimeSpan timeAway)
    {
        Host.Raise(onKillCorutine);
        CloseIFOpened();
    }
}
