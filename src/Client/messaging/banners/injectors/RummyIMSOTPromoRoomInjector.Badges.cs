using cardGames;
using cardGames.collectibles.controllers;
using cardGames.models;
using cardGames.quests;
using cardGames.quests.models;
using cardGames.topicals.models;
using cardGames.views;
using common;
using common.ims.views;
using common.models;
using Engine;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace rummy.ims;

/// <summary>What the features put on the cards. A kind of badge is left out if the template has too few places for it.</summary>
public sealed partial class RummyIMSOTPromoRoomInjector
{
    private const string DummyVoucher = "DummyVoucher";

    private readonly List<VouchersGroup> m_vouchers = [];
    private List<Node> m_voucherPlaceholder = [];
    private bool m_useSmallVoucher;
    private Action? stopFollowing;

    private static ModelManager Store => ModelManager.Instance;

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

    public void SetContestsIcons() => ForEachCard("Contest_Icon", (holder, match) =>
    {
        holder.Active = Store.ContestsLists.OngoingContests.Exists(contest => LevelsUtils.IsMatchInFilter(match, contest.TableFilterData as RummyTableFilterData));
        Replace(holder, "TableContestSeal");
    });

    public void SetDailyMissionIcon() => ForEachMissionTable(holder =>
    {
        holder.Active = true;
        Replace(holder, "TableMissionSeal");
    });

    public void DisableDailyMissionIcon() => ForEachMissionTable(holder => holder.Active = false);

    /// <summary>Only the badges of the latest data stay: quests and timed events share their places.</summary>
    public void UpdateQuestBoost(QuestsList? quests)
    {
        if (!HasContent)
            return;
        var worlds = WorldViewManager.Instance;
        var template = m_loaded_asset.Find("QuestBoostVerticalFlag") != null ? worlds.QuestRewardVerticalPrefab : worlds.QuestRewardPrefab;
        SetBoosts<QuestLobbyRewardView>(template, static (badge, match) => badge.UpdateDisplay(match));
    }

    public void SetTopicalBoost(TopicalModel? topical)
    {
        if (HasContent && NewTopicalsController.instance.IsActive)
            SetBoosts<TopicalLobbyRewardView>(WorldViewManager.Instance.TopicalRewardPrefab, static (badge, match) => badge.UpdateDisplay(match));
    }

    /// <summary>A card has two places for its packs, in the panel with a boost and in the one without. Where there are no packs, there is a logo.</summary>
    public void UpdateCollectibles()
    {
        if (!HasContent)
            return;
        var holders = Parts("CollectiblesPlaceholder");
        holders.ForEach(holder => holder.DestroyChildren());
        foreach (var (place, (holder, logo)) in holders.Zip(Parts("KavrelLogo")).Take(2 * m_rummyMatches.Count).Index())
        {
            var badge = WorldViewManager.Instance.CollectibleTablePrefab.Open<CollectibleTableView>(holder);
            var givesPacks = badge.UpdateDisplay(m_rummyMatches[place / 2]);
            holder.Active = givesPacks;
            logo.Active = !givesPacks;
            if (!givesPacks)
                badge.SetVisualToHideOnTablePopup();
        }
    }

    private void ShowAndFollowBadges()
    {
        var vouchers = CardGamesVoucherController.Instance;
        var albums = CardGamesCollectiblesController.Instance;
        var quests = QuestsController.Instance;
        var events = NewTopicalsController.instance;
        var contests = Store.ContestsLists;
        var missions = MissionController.Instance;
        if (events.IsActive)
            SetTopicalBoost(topical: null);
        else
            UpdateQuestBoost(quests: null);
        UpdateCollectibles();
        SetContestsIcons();
        if (Store.ShowDailyMissionIconOnTables)
        {
            SetDailyMissionIcon();
            missions.DailyMissionExpired += DisableDailyMissionIcon;
        }
        vouchers.OnVouchersAdded += UpdateVouchers;
        albums.OnCollectibleLobbyDataArrived += UpdateCollectibles;
        quests.OnQuestsDataReceived += UpdateQuestBoost;
        events.OnTopicalsDataReceived += SetTopicalBoost;
        contests.OnContestDataChanged += SetContestsIcons;
        // The banner may end with the game, when the controllers can't be found any more.
        stopFollowing = () =>
        {
            vouchers.OnVouchersAdded -= UpdateVouchers;
            albums.OnCollectibleLobbyDataArrived -= UpdateCollectibles;
            quests.OnQuestsDataReceived -= UpdateQuestBoost;
            events.OnTopicalsDataReceived -= SetTopicalBoost;
            contests.OnContestDataChanged -= SetContestsIcons;
            missions.DailyMissionExpired -= DisableDailyMissionIcon;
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

    private void ForEachMissionTable(Action<Node> change) => ForEachCard("DailyMission_Icon", (holder, match) =>
    {
        if (Store.DailyMissionChallenges_InProgress.Exists(challenge => MissionController.Instance.IsChallengeActiveInActiveMatch(challenge, match)))
            change(holder);
    });

    private void ForEachCard(string name, Action<Node, RummySitAndGoMatch> change)
    {
        if (HasContent && Parts(name) is var holders && holders.Count >= m_rummyMatches.Count)
            holders.Zip(m_rummyMatches).Each(card => change(card.First, card.Second));
    }

    private void Replace(Node holder, string template)
    {
        holder.DestroyChildren();
        holder.Host.Templates.Open(template, holder);
    }

    private void SetBoosts<TBadge>(Template template, Func<TBadge, RummySitAndGoMatch, bool> show) where TBadge : Component
    {
        var holders = Parts("QuestBoostPlaceholder");
        var withBoost = Parts("QuestBoostPanel");
        var withoutBoost = Parts("NoQuestBoostPanel");
        holders.ForEach(holder => holder.DestroyChildren());
        if (new[] { holders, withBoost, withoutBoost }.Min(parts => parts.Count) < m_rummyMatches.Count)
            return;
        foreach (var (index, match) in m_rummyMatches.Index())
        {
            var badge = template.Open<TBadge>(holders[index]);
            var isShown = show(badge, match);
            holders[index].Active = withBoost[index].Active = isShown;
            withoutBoost[index].Active = !isShown;
            if (!isShown)
                badge.Node.Destroy();
        }
    }
}
