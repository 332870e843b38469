using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.controllers;
using cardGames.models;
using common;
using common.controllers;
using common.ims;
using common.ims.model;
using common.models;
using common.utils;
using Engine;
using rummy.controllers;
using static common.models.Bonus;

namespace rummy.views;

/// <summary>The lobby's panel with the bonuses: hourly and daily with their countdowns, coins for a video, and the invitation.</summary>
[Element]
public sealed class LobbyLeftPanelView : Component
{
    private const string VIDEO_BUTTON_BANNER_LOCATION = "F5";
    private const string HOURLY_VIDEO_BANNER = "V2";
    private const string INVITE_X2 = "IF2";

    private static readonly PerHost<bool> hourlyBonusTaken = new(() => true);

    private Engine.Timer? hourlyCountdown;
    private Engine.Timer? dailyCountdown;

    /// <summary>Holds all rows, and is hidden while there is none.</summary>
    public Node m_panel = null!;

    public Node m_DailyBonusBtn_Full = null!;
    public Node m_DailyBonusSchedule_Full = null!;
    public Text dailyBonusScheduleTimer_Full = null!;
    public Button m_HourlyBonus_Half = null!;
    public Text m_HourlyBonusAmount_Half = null!;
    public Node m_HourlyBonusSchedule_Half = null!;
    public Text m_HourlyBonusSchedule_Timer_Half = null!;
    public Node m_WatchVideoBtn_Half = null!;
    public Text m_WatchVideoAmount_Half = null!;
    public Node m_WatchVideoHourlyBtn_Half = null!;
    public Text m_WatchVideoHourlyAmount_Half = null!;
    public Node m_InviteFriendBtn_Half = null!;
    public Text m_InviteFriendAmount_Half = null!;
    public Node invite_X2 = null!;
    public Badge m_bonusNotification = null!;

    /// <summary>Allows the hourly video, and outlasts the panel. Each login sets it to whether the hourly bonus is due.</summary>
    public static bool m_hourlyBonusTaken { get => hourlyBonusTaken.Value; set => hourlyBonusTaken.Value = value; }

    private static ModelManager Store => ModelManager.Instance;

    private static IMSController Messages => IMSController.Instance;

    private static RummyPopupManager Popups => RummyPopupManager.Instance;

    private static IMSInteractionZone? VideoZone => Messages.GetFirstIZoneByLocationIfExists(VIDEO_BUTTON_BANNER_LOCATION);

    public void UpdateBonusView()
    {
        var hourly = Store.FindBonus(BonusTypes.Hourly, subType: 0) as HourlyBonus;
        var daily = Store.FindBonus(BonusTypes.Daily, subType: 0) as DailyBonus;
        var isHourlyDue = hourly?.NextBonusTime <= Host.Time.Now.UtcDateTime;
        var isDailyDue = daily is { IsEntitled: true };

        ShowInvitation();
        ShowVideo(isHourlyCountingDown: hourly != null && !isHourlyDue);
        BonusNotification(new[] { isHourlyDue, isDailyDue }.Count(isDue => isDue));
        ShowDaily(daily);

        // A waiting daily bonus takes the hourly one's row.
        ShowHourly(isDailyDue ? null : hourly, isHourlyDue);
        m_panel.Active = m_DailyBonusBtn_Full.Parent!.Children.Any(row => row.Active);
    }

    public void ClaimHourlyBonusButtonClicked()
    {
        if (!m_HourlyBonus_Half.Reacts)
            return;
        m_HourlyBonus_Half.Reacts = false;
        m_hourlyBonusTaken = true;
        BonusController.Instance.ClaimBonus(BonusTypes.Hourly, claimedDelegate: BonusClaimed);
    }

    public void onDailyBonusButtonClicked() => Popups.ShowDailyPopup(AddMode.DontShowIfPopupShown, () =>
    {
        if (this.IsAlive())
            UpdateBonusView();
        AnnounceAward();
    });

    public void OnVideoFreeCoinsClick() => VideoAdController.Instance.ShowRewardedVideo(BonusTypes.RewardedVideoBonus, VideoZone);

    /// <summary>The press uses the offer up, whether or not the video is watched.</summary>
    public void HourlyVideoBonusButtonClicked()
    {
        VideoAdController.Instance.ShowRewardedVideo(BonusTypes.RewardedHourlyVideoBonus, originIzone: null);
        m_hourlyBonusTaken = false;
        UpdateBonusView();
    }

    public void OnInviteClick() => Popups.ShowSocialPopup(AddMode.ShowAndRemove);

    /// <summary>For the carousel's default page.</summary>
    public void ShowRules() => Popups.ShowHowToPlayPopup();

    public void HideVideoButton() => m_WatchVideoBtn_Half.Active = m_WatchVideoHourlyBtn_Half.Active = false;

    protected override void OnCreated() => m_panel.Active = false;

    protected override void OnStarted()
    {
        var bonuses = BonusController.Instance;
        bonuses.RemoveVideoBonus += HideVideoButton;
        bonuses.BonusClaimed += UpdateBonusView;
        AtEnd(() =>
        {
            bonuses.RemoveVideoBonus -= HideVideoButton;
            bonuses.BonusClaimed -= UpdateBonusView;
        });
    }

    private static void AnnounceAward() => Messages.TriggerEvent(IMSController.EVENT_BONUS_AWARD, deleteAfterTriggering: true);

    private static string AmountOf(IMSGoodsList? goods) => FormatUtils.FormatBuyInWithCoinSprite(goods?.CoinsValue ?? 0);

    /// <summary>Returns what the lobby's video pays; null if none is offered.</summary>
    private static IMSGoodsList? FreeCoinsOfVideo()
    {
        if (VideoZone is not { } zone)
            return null;
        if (Store.GetUser() is { } player)
            VideoAdController.Instance.InitAgentForRewardedVideo(player);
        return zone.DynamicContent.Content is [var entry, ..]
            ? CardGamesCommManager.Parser.ParseGoodsList(entry["gLt"] as JsonArray ?? [])
            : Store.FindBonus(BonusTypes.RewardedVideoBonus, subType: 0)?.IMSGoodsListValue;
    }

    private static Bonus? OfferedHourlyVideo() =>
        m_hourlyBonusTaken && Messages.HasBannerByLocation(HOURLY_VIDEO_BANNER)
        && Store.FindBonus(BonusTypes.RewardedHourlyVideoBonus, subType: 0) is { IsEntitled: true } video
            ? video
            : null;

    private void ShowInvitation()
    {
        var invite = Store.FindBonus(BonusTypes.Invite, subType: 0);
        m_InviteFriendBtn_Half.Active = invite != null;
        m_InviteFriendAmount_Half.Content = AmountOf(invite?.IMSGoodsListValue);
        invite_X2.Active = Messages.HasBannerByLocation(INVITE_X2);
    }

    /// <summary>The two videos share a row, and the hourly one goes first.</summary>
    private void ShowVideo(bool isHourlyCountingDown)
    {
        var freeCoins = FreeCoinsOfVideo();
        var hourlyVideo = isHourlyCountingDown ? OfferedHourlyVideo() : null;
        m_WatchVideoHourlyBtn_Half.Active = hourlyVideo != null;
        m_WatchVideoHourlyAmount_Half.Content = AmountOf(hourlyVideo?.IMSGoodsListValue);
        m_WatchVideoBtn_Half.Active = freeCoins != null && hourlyVideo == null;
        m_WatchVideoAmount_Half.Content = AmountOf(freeCoins);
    }

    /// <summary>Players who know the game get no count.</summary>
    private void BonusNotification(int waiting)
    {
        var isBeginner = Store.GetUser()?.Uvs_level < LocalDataController.instance.GetSettingAsInt("UVSLevelForBonusNotification", 8);
        m_bonusNotification.Count = waiting;
        m_bonusNotification.Node.Active = isBeginner && waiting > 0;
    }

    private void ShowDaily(DailyBonus? daily)
    {
        dailyCountdown?.Cancel();
        m_DailyBonusBtn_Full.Active = daily is { IsEntitled: true };
        m_DailyBonusSchedule_Full.Active = daily is { IsEntitled: false };
        if (daily is not { IsEntitled: false })
            return;
        dailyCountdown = this.CountDown(dailyBonusScheduleTimer_Full, daily.NextBonusTime, () =>
        {
            daily.IsEntitled = true;
            UpdateBonusView();
        });
    }

    private void ShowHourly(HourlyBonus? hourly, bool isDue)
    {
        hourlyCountdown?.Cancel();
        m_HourlyBonus_Half.Node.Active = hourly != null && isDue;
        m_HourlyBonusAmount_Half.Content = AmountOf(hourly?.IMSGoodsListValue);
        m_HourlyBonusSchedule_Half.Active = hourly != null && !isDue;
        if (hourly == null || isDue)
            return;
        hourlyCountdown = this.CountDown(m_HourlyBonusSchedule_Timer_Half, hourly.NextBonusTime, () =>
        {
            RummySoundsController.Instance.PlayMoneyPop();
            UpdateBonusView();
        });
    }

    private void BonusClaimed(bool success, BonusAwarded? bonusAwarded)
    {
        if (!this.IsAlive())
            return;
        m_HourlyBonus_Half.Reacts = true;
        if (!success || bonusAwarded == null)
            return;
        BonusController.Instance.ShowCoinsArrive(bonusAwarded.GoodsList, source: m_HourlyBonus_Half.Node);
        PopupTiming.Instance.ShowAnswer(AnnounceAward);
    }
}
