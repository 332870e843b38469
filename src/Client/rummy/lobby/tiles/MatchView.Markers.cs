using cardGames;
using cardGames.models;
using cardGames.views;
using common.models;
using common.utils;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>What the features put on a tile: vouchers, rewards, and the seals of contests and missions.</summary>
public sealed partial class MatchView
{
    private Subscription? voucherSubscription;

    /// <summary>Holds the seals, which a locked tile doesn't show.</summary>
    public Node markers = null!;
    public Node ContestIcon = null!;
    public Node dailyMissionIcon = null!;
    public VoucherView m_voucherView = null!;
    public MatchRewardsView m_matchRewardsView = null!;

    private static int PlayerLevel => ModelManager.Instance.GetUser()?.GetLevel() ?? 0;

    public void UpdateVouchers() => ShowVouchers(RummyVoucherController.Instance.GetVouchersByRummyMatch(RummyMatch));

    /// <summary>Shows the vouchers that pay for this table in place of the coin, and follows their number.</summary>
    public void ShowVouchers(VouchersGroup? group)
    {
        voucherSubscription?.Dispose();
        var isUsable = group is { Count: > 0 } && PlayerLevel >= RummyMatch.Min_level;
        m_voucherView.Node.Active = isUsable;
        bet_value_Text.Content = $"Play <sprite={(isUsable ? 1 : 0)}>{FormatUtils.FormatBuyIn(RummyMatch.Buy_in)}";
        if (!isUsable)
            return;
        m_voucherView.SetData(group!, fromLobby: true);
        group!.OnVoucherUpdate += UpdateVouchers;
        voucherSubscription = new(this, () => group.OnVoucherUpdate -= UpdateVouchers);
    }

    public void UpdateCollectibleData() => m_matchRewardsView.UpdateCollectibleData(RummyMatch);

    public void UpdateQuestData() => m_matchRewardsView.UpdateQuestData(RummyMatch);

    public void UpdateTopicalData() => m_matchRewardsView.UpdateTopicalData(RummyMatch);

    public void HideCollectibles() => m_matchRewardsView.HideCollectibles();

    public void UpdateContestIcons() => ContestIcon.Active = PlayerLevel >= ContestsController.Instance.Min_contests_level
        && ModelManager.Instance.ContestsLists.OngoingContests.Exists(contest => LevelsUtils.IsMatchInFilter(RummyMatch, contest.TableFilterData as RummyTableFilterData));

    /// <param name="show">Without a daily challenge in progress that counts this table the icon is hidden anyway.</param>
    public void SetDailyMissionIconState(bool show)
    {
        var store = ModelManager.Instance;
        dailyMissionIcon.Active = show && store.ShowDailyMissionIconOnTables
            && store.DailyMissionChallenges_InProgress.Exists(challenge => MissionController.Instance.IsChallengeActiveInActiveMatch(challenge, RummyMatch));
    }
}
