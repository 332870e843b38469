using cardGames.models.contests;
using common;
using common.models;
using common.utils;
using Engine;
using rummy.controllers;

namespace cardGames.views.popups;

/// <summary>Hands out the prizes of finished contests, one after another.</summary>
public sealed class ContestWinPopup : PopupBase, IPrizePopup
{
    private const int MostCoins = 5;

    /// <summary>From the press on the button until the coins have landed.</summary>
    private bool isClaiming;

    public Node m_flight_source = null!;
    public Picture m_trophy = null!;
    public Picture[] m_wings = null!;
    public Text m_rank_1_3 = null!;
    public Text m_rank_ITM = null!;
    public Text m_prize_text = null!;
    public Button m_claim_button = null!;
    public Node m_waiting_look = null!;

    /// <summary>Its clips bring the fanfare.</summary>
    public ContestWinPopup() => openingSound = "";

    private static List<ClaimContestData> Prizes => ContestsController.Instance.ContestsToClaim;

    private Animator Animator => Node.Get<Animator>()!;

    /// <summary>The place as an ordinal number, such as "21st" and "111th".</summary>
    public static string GetPrefix(int place) => place + (place % 100, place % 10) switch
    {
        ( >= 11 and <= 13, _) => "th",
        (_, 1) => "st",
        (_, 2) => "nd",
        (_, 3) => "rd",
        _ => "th",
    };

    /// <summary>Runs again when the popup comes back from under another one.</summary>
    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        if (!isClaiming)
            StartClaimProcess();
    }

    public void StartClaimProcess()
    {
        if (Prizes is [{ Contest_coins_prize: > 0 } prize, ..])
            SetGraphicsAndPlayAnim(prize.Contest_rank, prize.Contest_coins_prize);
        else if (Prizes.Count == 0)
            InvokingUtils.InvokeNextFrame(() => LeaveWith("This bonus can no longer be collected."), this);
        else
            InvokingUtils.InvokeNextFrame(Leave, this);
    }

    public void SetGraphicsAndPlayAnim(int rank, int coinsPrize)
    {
        var isOnPodium = ContestLooks.IsOnPodium(rank);
        m_trophy.Art = ContestLooks.TrophyOf(rank);
        m_wings.Each(wing => wing.Art = ContestLooks.WingOf(rank));
        m_rank_1_3.Content = m_rank_ITM.Content = GetPrefix(rank) + " Place";
        m_rank_1_3.Color = ContestLooks.ColorOf(rank);
        m_rank_1_3.Node.Active = isOnPodium;
        m_rank_ITM.Node.Active = !isOnPodium;
        m_prize_text.Content = FormatUtils.FormatBalance(coinsPrize);
        ShowClaimButton(isWaiting: false);
        Animator.SetTrigger(isOnPodium ? "Win_1_3" : "Win_ITM");
    }

    public void Trigger_Play_Sound(string name)
    {
        if (name == "BigWin")
            CardGamesSoundsController.Instance.Trigger_BigWing();
        else if (name == "SmallWin")
            CardGamesSoundsController.Instance.Trigger_SmallWin();
    }

    public void TIMELINE_Anim_Done_Show_Trail()
    {
        if (!isClaiming)
            ShowClaimButton(isWaiting: false);
    }

    public void BT_ClickToContinueClicked()
    {
        isClaiming = true;
        ShowClaimButton(isWaiting: true);
        if (Prizes.Count == 0)
            Leave();
        else
            ContestsController.Instance.ClaimContest(OnClaimCompleted, CardGamesPopupManager.Instance.OfferAgain(this, Unlock));
    }

    private void Unlock()
    {
        isClaiming = false;
        ShowClaimButton(isWaiting: false);
    }

    private void OnClaimCompleted(bool success, CoinBalance _, BonusAwarded? awarded)
    {
        if (!this.IsAlive())
            return;
        m_claim_button.Node.Active = false;
        if (success)
            PlayCoinsFlightForHourlyBonus(awarded?.GoodsList.CoinsValue ?? 0);
        else
            LeaveWith("This reward can no longer be collected.");
    }

    private void PlayCoinsFlightForHourlyBonus(long amount)
    {
        var popups = CardGamesPopupManager.Instance;
        if (popups.Lobby_flight_target is not { } target)
        {
            TrailCompleted();
            return;
        }
        OverlaysManager.Instance.ShowCometOverlay().FlyComets(popups.CoinTrail, (int)Math.Min(MostCoins, amount), m_flight_source, target, flight_time: 1.5,
            text_object: popups.Lobby_coins_balance, amount: amount, animation_controller: popups.Lobby_coins_animator,
            comet_scale_factor: 3, comet_scale_timing: 1, comet_scale_delay: .5,
            CometsFlightDone: TrailCompleted);
    }

    private void TrailCompleted()
    {
        if (!this.IsAlive())
            return;
        if (Prizes.Count == 0)
        {
            Leave();
            return;
        }
        isClaiming = false;
        Animator.Play("Exit");
        StartClaimProcess();
    }

    private void ShowClaimButton(bool isWaiting)
    {
        m_claim_button.Node.Active = true;
        m_claim_button.Reacts = !isWaiting;
        m_claim_button.Label!.Node.Active = !isWaiting;
        m_waiting_look.Active = isWaiting;
    }

    private void LeaveWith(string message) =>
        PopupTiming.Instance.ShowAnswer(() => PopupManager.Instance.ShowMessagePopup(message, AddMode.ShowAndKeep), askedFrom: this);
}
