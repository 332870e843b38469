using cardGames;
using cardGames.models;
using cardGames.quests.models;
using cardGames.topicals.models;
using cardGames.views;
using common.ims.views;
using common.models;
using Engine;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace rummy.ims;

// What the features put on the cards.
public sealed partial class RummyIMSOTPromoRoomInjector
{
    private const string DummyVoucher = "DummyVoucher";

    private readonly List<VouchersGroup> m_vouchers = [];
    private List<Node> m_voucherPlaceholder = [];
    private bool m_useSmallVoucher;
    private TableBadges? badges;
    private Action? stopFollowing;

    private bool HasContent => m_bannerView.IsAlive() && m_loaded_asset.IsAlive();

    public override void OnBannerDestroy()
    {
        stopFollowing?.Invoke();
        LeaveVouchers();
    }

    public void UpdateContestsHats() => SetContestsIcons();

    /// <summary>Shows on each card how many of the player's vouchers pay for its table.</summary>
    public void UpdateVouchers()
    {
        if (!HasContent)
            return;
        LeaveVouchers();
        foreach (var (holder, match) in m_voucherPlaceholder.Zip(m_rummyMatches))
        {
            DestroyVouchers(holder);
            holder.Active = false;
            if (RummyVoucherController.Instance.GetVouchersByRummyMatch(match) is { Count: > 0 } group)
                ShowVouchers(holder, group);
        }
    }

    public void SetContestsIcons() => badges?.ShowContests(static table =>
        ModelManager.Instance.ContestsLists.OngoingContests.Exists(contest => LevelsUtils.IsMatchInFilter(table, contest.TableFilterData as RummyTableFilterData)));

    public void SetDailyMissionIcon() => badges?.ShowMissions();

    public void DisableDailyMissionIcon() => badges?.HideMissions();

    public void UpdateQuestBoost(QuestsList? quests) => badges?.ShowQuestBoosts();

    public void SetTopicalBoost(TopicalModel? topical)
    {
        if (NewTopicalsController.instance.IsActive)
            badges?.ShowEventBoosts();
    }

    public void UpdateCollectibles() => badges?.ShowPacks();

    private void ShowAndFollowBadges()
    {
        badges = new(m_loaded_asset, m_rummyMatches);
        var stopBadges = badges.Follow(SetContestsIcons, UpdateCollectibles, UpdateQuestBoost, SetTopicalBoost);
        var vouchers = CardGamesVoucherController.Instance;
        vouchers.OnVouchersAdded += UpdateVouchers;
        stopFollowing = () =>
        {
            stopBadges();
            vouchers.OnVouchersAdded -= UpdateVouchers;
        };
    }

    /// <summary>A template without stand-ins for vouchers shows none.</summary>
    private void FindVoucherPlaces()
    {
        var dummies = Parts(DummyVoucher);
        dummies.ForEach(dummy => dummy.GetBelow<Picture>()?.Enabled = false);
        if (dummies.Count == 0)
            return;
        m_voucherPlaceholder = m_loaded_asset.FindAllOfEither("VoucherPlaceholderSmall", "VoucherPlaceholder");
        m_useSmallVoucher = m_voucherPlaceholder is [{ Name: "VoucherPlaceholderSmall" }, ..];
    }

    private void ShowVouchers(Node holder, VouchersGroup group)
    {
        var vouchers = RummyVoucherController.Instance;
        holder.Active = true;
        (m_useSmallVoucher ? vouchers.SmallVoucherViewWithoutTimer : vouchers.VoucherViewWithoutTimer).Open<VoucherView>(holder).SetData(group, fromLobby: false);
        m_vouchers.Add(group);
        group.OnVoucherUpdate += UpdateVouchers;
    }

    private static void DestroyVouchers(Node placeholder) => placeholder.Children.Where(child => child.Name != DummyVoucher).ToList().ForEach(view => view.DestroyNow());

    private void LeaveVouchers()
    {
        m_vouchers.ForEach(group => group.OnVoucherUpdate -= UpdateVouchers);
        m_vouchers.Clear();
    }
}
