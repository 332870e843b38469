using cardGames.comm;
using cardGames.controllers;
using cardGames.models;
using common;
using common.comm;
using common.ims.model;
using common.models;
using common.views;
using Engine;
using rummy.controllers;

namespace cardGames.views.popups;

/// <summary>
/// Shows the prize of a challenge, daily or ad-hoc, or of a whole mission. The player has a challenge's prize before the popup opens;
/// a mission's prize is claimed from here.
/// </summary>
public class AdHocMissionClaimPopup : PopupBase, IPrizePopup, IClick
{
    /// <summary>Stands in place of a challenge's order.</summary>
    public const int WholeMission = -1;

    private int missionId = -1;
    private int challengeOrder = WholeMission;
    private int numChallenges = -1;
    private IMSGoodsList goodsList = new();
    private Mission.MissionTypes m_currTypes = Mission.MissionTypes.Standard;
    private bool hasBeenShown;

    /// <summary>The coins that the box shows with the tap.</summary>
    private CoinHold? unseenCoins;

    /// <summary>The mission's prize was claimed as the popup opened, and only its coins have still to fly.</summary>
    private bool isClaimed;

    public Node yourRewardsTexts = null!;
    public Node finalChallengeHeader = null!;
    public Node dailyMissionHeader = null!;
    public Node playOnlyBannerW1 = null!;
    public Node playAndPurchaseBannerW2 = null!;
    public Node purchaseOnlyBannerW3 = null!;
    public Node tapToContinueText = null!;
    public Node claimMissionButton = null!;
    public Button claimChallengeButton = null!;
    public GoodsListPanelsView goodsListPanelsView = null!;
    public Node? m_loadingIndicator;

    /// <summary>Stands in the place of the button until the answer to the claim.</summary>
    public Node m_working = null!;

    /// <summary>When the server has announced the prize; if nobody sets it, just now. A balance that has come since contains it.</summary>
    public double AnnouncedAt { get; set; }

    public Node m_flight_source => goodsListPanelsView.CoinsPlace;

    public bool IsAMission => challengeOrder == WholeMission;

    public bool IsFinalChallengeTextActive => numChallenges != 1 && (IsAMission || (challengeOrder == numChallenges && goodsList.IsEmpty));

    private static User Player => ModelManager.Instance.GetUser()!;

    /// <summary>Covers the shown popup, and takes none away.</summary>
    public static void ShowRefusal() =>
        PopupTiming.Instance.ShowAnswer(() => PopupManager.Instance.ShowMessagePopup("This bonus can no longer be collected.", AddMode.ShowAndKeep));

    /// <param name="challengeOrder">Counted from 1, or <see cref="WholeMission"/>.</param>
    public void Init(int missionId, int challengeOrder, int numChallenges, IMSGoodsList? goodsList, Mission.MissionTypes missionType)
    {
        this.missionId = missionId;
        this.challengeOrder = challengeOrder;
        this.numChallenges = numChallenges;
        this.goodsList = goodsList ?? new();
        m_currTypes = missionType;
        AnnouncedAt = Host.Time.Real;
        // The claim of a daily challenge has just brought its coins.
        if (missionType == Mission.MissionTypes.Standard && !IsAMission)
            unseenCoins = CardGamesPopupManager.Instance.HoldCoins(this, this.goodsList.TotalCoinsValue);
    }

    /// <summary>Runs again when the popup comes back from under another one, and must not claim or offer anything twice.</summary>
    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        if (hasBeenShown)
            return;
        hasBeenShown = true;
        // Only the server knows what additional coins amount to, so such a prize is claimed before it is shown.
        if (IsAMission && goodsList.AdditionalCoins.Count > 0)
            ClaimEarly();
        else
            InitView();
    }

    /// <summary>The goods lie above the button that fills the screen, and a tap on them continues too.</summary>
    public void OnPointerClick(PointerEvent e)
    {
        if (claimChallengeButton.Node.Active)
            claimChallengeButton.Click();
    }

    public void BT_ClaimChallengeClicked()
    {
        claimChallengeButton.Node.Active = tapToContinueText.Active = false;
        if (m_currTypes == Mission.MissionTypes.PlayOnly && goodsList.TotalCoinsValue > 0)
        {
            // The match's balance has brought these coins already.
            BalanceFlight.OfBonus.FlyCoins(m_flight_source, goodsList.TotalCoinsValue, TrailCompleted);
            return;
        }
        if (unseenCoins != null)
            unseenCoins.Coins = 0;
        else if (goodsList.TotalCoinsValue > 0 && Player.BalanceTime <= AnnouncedAt)
            Player.Add_Coins(goodsList.TotalCoinsValue);
        TrailCompleted();
    }

    public void BT_ClaimMissionReward()
    {
        claimMissionButton.Active = false;
        if (isClaimed)
        {
            UpdateModelAndShowCoinsFlightIfNeeded(goodsList);
            return;
        }
        m_working.Active = true;
        Claim(awarded =>
        {
            m_working.Active = false;
            UpdateModelAndShowCoinsFlightIfNeeded(awarded);
        });
    }

    /// <summary>Keeps what the server has awarded, which the player has already, and lets the coins fly.</summary>
    public void UpdateModelAndShowCoinsFlightIfNeeded(IMSGoodsList goods)
    {
        goodsList = goods;
        unseenCoins?.Coins = 0;
        BonusController.Instance.ShowCoinsArrive(goods, m_flight_source, TrailCompleted);
    }

    public void TrailCompleted() => Leave();

    public void BannerPlayOnlyW1Arrived() => KeepBannerIf(Mission.MissionTypes.PlayOnly, playOnlyBannerW1);

    public void BannerplayAndPurchaseBannerW2Arrived() => KeepBannerIf(Mission.MissionTypes.PurchaseAndPlay, playAndPurchaseBannerW2);

    public void BannerpurchaseOnlyBannerW3Arrived() => KeepBannerIf(Mission.MissionTypes.PurchaseOnly, purchaseOnlyBannerW3);

    private void KeepBannerIf(Mission.MissionTypes type, Node banner) => (m_currTypes == type ? yourRewardsTexts : banner).Active = false;

    private void ClaimEarly()
    {
        m_loadingIndicator?.Active = true;
        Claim(awarded =>
        {
            m_loadingIndicator?.Active = false;
            isClaimed = true;
            goodsList = awarded;
            unseenCoins = CardGamesPopupManager.Instance.HoldCoins(this, awarded.TotalCoinsValue);
            InitView();
            if (NewTopicalsController.instance.IsActive)
                NewTopicalsController.instance.UpdateTopicalProgress();
        });
    }

    private void Claim(Action<IMSGoodsList> claimed) => CardGamesCommManager.Instance.ClaimMissionReward(missionId, (success, balance, awarded) =>
    {
        awarded?.GoodsList.GiveToPlayer(balance);
        // The player may have gone on before the answer.
        if (!this.IsAlive() || IsDismissed)
            return;
        if (awarded != null)
        {
            claimed(awarded.GoodsList);
            return;
        }
        ShowRefusal();
        Leave();
    }, unanswered: OfferAgain);

    /// <summary>A prize that was claimed before it was shown has no button yet, and waits for the next login.</summary>
    private void OfferAgain(NoAnswer reason)
    {
        if (!this.IsAlive() || IsDismissed)
            return;
        CardGamesPopupManager.Instance.ShowClaimFailure(reason);
        m_working.Active = false;
        if (m_loadingIndicator is { Active: true })
            Leave();
        else
            claimMissionButton.Active = true;
    }

    private void InitView()
    {
        dailyMissionHeader.Active = m_currTypes == Mission.MissionTypes.Standard;
        tapToContinueText.Active = claimChallengeButton.Node.Active = !IsAMission;
        claimMissionButton.Active = IsAMission;
        finalChallengeHeader.Active = IsFinalChallengeTextActive && m_currTypes != Mission.MissionTypes.PurchaseOnly;
        goodsList.AdditionalCoins.ForEach(coins => coins.IsValueSet = true);
        goodsListPanelsView.Node.Active = !goodsList.IsEmpty;
        goodsListPanelsView.SetData(goodsList, showTooltip: true, fromClient: false, dontReduceSize: true);
        goodsList.AdditionalCoins.ForEach(coins => coins.IsValueSet = false);
        Node.Get<Animator>()!.SetTrigger("play_anim");
    }
}
