using cardGames;
using cardGames.collectibles.controllers;
using cardGames.models;
using cardGames.quests;
using cardGames.quests.models;
using cardGames.topicals.models;
using common;
using common.utils;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views.popups;

/// <summary>What the features put on the offered tables. A kind of badge is left out if the template has too few places for it.</summary>
public partial class RummyIMSOpenTablePopup
{
    private List<Node> m_collectiblesPlaceholders = [];
    private List<Node> m_questBoostPlaceholders = [];

    /// <summary>Whether the badge that was placed last is shown. It decides how all rows are aligned.</summary>
    private bool activeOnPanel;

    /// <summary>Whether the badge of packs that was placed last is shown.</summary>
    private bool hasCollectibleBadge;

    private bool IsQuestTemplate => Zone.TemplateId is "QU" or "QT";

    private int TableCount => m_rummySitAndGoMatch.Count;

    public void SetContestsIcons()
    {
        foreach (var (holder, match) in WithTables("Contest_Icon"))
        {
            holder.Active = RummyContestsController.Instance.GetContestForMatch(match) != null;
            Replace(holder, "TableContestSeal");
        }
    }

    public void SetDailyMissionIcon()
    {
        foreach (var holder in HoldersOfMissionTables())
        {
            holder.Active = true;
            Replace(holder, "TableMissionSeal");
        }
    }

    public void DisableDailyMissionIcon() => HoldersOfMissionTables().Each(holder => holder.Active = false);

    /// <summary>A table has two places for its packs: in its panel with a boost, and in the one without.</summary>
    public void SetCollectibles()
    {
        m_collectiblesPlaceholders = Parts("CollectiblesPlaceholder");
        var logos = Parts("KavrelLogo");
        if (Math.Min(m_collectiblesPlaceholders.Count, logos.Count) < 2 * TableCount)
            return;
        DestroyAllChilds(m_collectiblesPlaceholders);
        for (var place = 0; place < 2 * TableCount; place++)
        {
            activeOnPanel = PlacePacks(m_collectiblesPlaceholders[place], m_rummySitAndGoMatch[place / 2]);
            if (activeOnPanel)
                logos[place].Active = false;
        }
    }

    /// <summary>A quest's template has one place for the packs of each table.</summary>
    public void SetCollectiblesQT()
    {
        m_collectiblesPlaceholders = Parts("CollectiblesPlaceholder");
        DestroyAllChilds(m_collectiblesPlaceholders);
        foreach (var (holder, match) in m_collectiblesPlaceholders.Zip(m_rummySitAndGoMatch))
            PlacePacks(holder, match);
    }

    public void SetQuestBoost(QuestsList? quests)
    {
        var isVertical = IsQuestTemplate || m_openTableContainer.Find("QuestBoostVerticalFlag") != null;
        var template = isVertical ? WorldViewManager.Instance.QuestRewardVerticalPrefab : WorldViewManager.Instance.QuestRewardPrefab;
        SetBoosts<QuestLobbyRewardView>(template, static (badge, match) => badge.UpdateDisplay(match));
    }

    public void SetTopicalBoost(TopicalModel? topical) =>
        SetBoosts<TopicalLobbyRewardView>(WorldViewManager.Instance.TopicalRewardPrefab, static (badge, match) => badge.UpdateDisplay(match));

    private static void DestroyAllChilds(List<Node> holders) => holders.ForEach(holder => holder.DestroyChildren());

    private void ShowAndFollowBadges()
    {
        var contests = ModelManager.Instance.ContestsLists;
        var missions = MissionController.Instance;
        var albums = CardGamesCollectiblesController.Instance;
        var quests = QuestsController.Instance;
        var events = NewTopicalsController.instance;
        Action setCollectibles = IsQuestTemplate ? SetCollectiblesQT : SetCollectibles;

        SetContestsIcons();
        if (ModelManager.Instance.ShowDailyMissionIconOnTables)
        {
            SetDailyMissionIcon();
            missions.DailyMissionExpired += DisableDailyMissionIcon;
        }
        setCollectibles();
        if (events.IsActive)
            SetTopicalBoost(topical: null);
        else
            SetQuestBoost(quests: null);

        contests.OnContestDataChanged += SetContestsIcons;
        albums.OnCollectibleLobbyDataArrived += setCollectibles;
        quests.OnQuestsDataReceived += SetQuestBoost;
        events.OnTopicalsDataReceived += SetTopicalBoost;
        AtEnd(() =>
        {
            contests.OnContestDataChanged -= SetContestsIcons;
            missions.DailyMissionExpired -= DisableDailyMissionIcon;
            albums.OnCollectibleLobbyDataArrived -= setCollectibles;
            quests.OnQuestsDataReceived -= SetQuestBoost;
            events.OnTopicalsDataReceived -= SetTopicalBoost;
        });
    }

    /// <summary>Pairs each table with its part of this name; returns nothing unless all tables have one.</summary>
    private IEnumerable<(Node Holder, RummySitAndGoMatch Match)> WithTables(string name) =>
        Parts(name) is var holders && holders.Count >= TableCount ? holders.Zip(m_rummySitAndGoMatch) : [];

    private IEnumerable<Node> HoldersOfMissionTables() =>
        from table in WithTables("DailyMission_Icon")
        where ModelManager.Instance.DailyMissionChallenges_InProgress.Exists(challenge => MissionController.Instance.IsChallengeActiveInActiveMatch(challenge, table.Match))
        select table.Holder;

    private void Replace(Node holder, string template)
    {
        holder.DestroyChildren();
        Host.Templates.Open(template, holder);
    }

    /// <returns>True if the table gives packs.</returns>
    private bool PlacePacks(Node holder, RummySitAndGoMatch match)
    {
        var badge = WorldViewManager.Instance.CollectibleTablePrefab.Open<CollectibleTableView>(holder);
        hasCollectibleBadge = badge.UpdateDisplay(match);
        if (hasCollectibleBadge)
            holder.Active = true;
        else
            badge.SetVisualToHideOnTablePopup();
        return hasCollectibleBadge;
    }

    /// <summary>Quests and timed events share their places: whichever data came last replace the other's badges.</summary>
    private void SetBoosts<TBadge>(Template template, Func<TBadge, RummySitAndGoMatch, bool> show) where TBadge : Component
    {
        m_questBoostPlaceholders = Parts("QuestBoostPlaceholder");
        var withBoost = Parts("QuestBoostPanel");
        var withoutBoost = Parts("NoQuestBoostPanel");
        DestroyAllChilds(m_questBoostPlaceholders);
        if (m_questBoostPlaceholders.Count < TableCount || (!IsQuestTemplate && Math.Min(withBoost.Count, withoutBoost.Count) < TableCount))
            return;
        foreach (var (index, match) in m_rummySitAndGoMatch.Index())
        {
            var holder = m_questBoostPlaceholders[index];
            var badge = template.Open<TBadge>(holder);
            activeOnPanel = show(badge, match);
            if (activeOnPanel)
                holder.Active = true;
            else
                badge.Node.Destroy();
            if (index < Math.Min(withBoost.Count, withoutBoost.Count) && !(activeOnPanel && IsQuestTemplate))
            {
                withBoost[index].Active = activeOnPanel;
                withoutBoost[index].Active = !activeOnPanel;
            }
            InvokingUtils.InvokeNextFrame(() => RefreshData(index), this);
        }
    }

    /// <summary>Moves a badge that stands alone to the middle of its row.</summary>
    private void RefreshData(int index)
    {
        if (!activeOnPanel)
            m_collectiblesPlaceholders.ElementAtOrDefault(index)?.X = 0;
        else if (!hasCollectibleBadge || CollectibleTableView.GetDefilter(m_rummySitAndGoMatch[index]) == null)
            m_questBoostPlaceholders.ElementAtOrDefault(index)?.X = 0;
    }
}
