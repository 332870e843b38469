using cardGames;
using cardGames.collectibles.controllers;
using cardGames.models;
using cardGames.quests;
using cardGames.quests.models;
using cardGames.topicals.models;
using common;
using Engine;
using rummy.models;

namespace rummy.views;

/// <summary>What the features put on a row of offered tables, in places that are found by name. A kind of badge is left out if the template has too few.</summary>
/// <param name="tables">In the order of their places.</param>
/// <param name="isForQuest">A quest's template has one place for the packs of each table, and no panels with and without a boost.</param>
public sealed class TableBadges(Node row, IReadOnlyList<RummySitAndGoMatch> tables, bool isForQuest = false)
{
    private static ModelManager Store => ModelManager.Instance;

    /// <summary>How many badges of packs the row has: elsewhere than for a quest, a table's two panels have a place each.</summary>
    public int PlacesForPacks => (isForQuest ? 1 : 2) * tables.Count;

    /// <summary>Shows all badges, and those whose data have changed again.</summary>
    /// <returns>Ends that, also when the game ends and the controllers can't be found any more.</returns>
    public Action Follow(Action setContests, Action setPacks, Action<QuestsList?> setQuestBoosts, Action<TopicalModel?> setEventBoosts)
    {
        var contests = Store.ContestsLists;
        var missions = MissionController.Instance;
        var albums = CardGamesCollectiblesController.Instance;
        var quests = QuestsController.Instance;
        var events = NewTopicalsController.instance;

        setContests();
        if (Store.ShowDailyMissionIconOnTables && !Store.HasDailyMissionExpired)
        {
            ShowMissions();
            missions.DailyMissionExpired += HideMissions;
        }
        setPacks();
        if (events.IsActive)
            setEventBoosts(null);
        else
            setQuestBoosts(null);

        contests.OnContestDataChanged += setContests;
        albums.OnCollectibleLobbyDataArrived += setPacks;
        quests.OnQuestsDataReceived += setQuestBoosts;
        events.OnTopicalsDataReceived += setEventBoosts;
        return () =>
        {
            contests.OnContestDataChanged -= setContests;
            missions.DailyMissionExpired -= HideMissions;
            albums.OnCollectibleLobbyDataArrived -= setPacks;
            quests.OnQuestsDataReceived -= setQuestBoosts;
            events.OnTopicalsDataReceived -= setEventBoosts;
        };
    }

    public void ShowContests(Func<RummySitAndGoMatch, bool> hasContest) => ForEachTable("Contest_Icon", (holder, table) =>
    {
        holder.Active = hasContest(table);
        Replace(holder, "TableContestSeal");
    });

    public void ShowMissions() => ForEachMissionTable(holder =>
    {
        holder.Active = true;
        Replace(holder, "TableMissionSeal");
    });

    public void HideMissions() => ForEachMissionTable(holder => holder.Active = false);

    /// <summary>Where a table gives no packs, the game's logo stands in their place.</summary>
    /// <returns>Whether the last table gives packs.</returns>
    public bool ShowPacks()
    {
        var holders = Parts("CollectiblesPlaceholder");
        var logos = Parts("KavrelLogo");
        DestroyChildren(holders);
        var givesPacks = false;
        foreach (var (place, holder) in holders.Take(isForQuest ? PlacesForPacks : Math.Min(PlacesForPacks, logos.Count)).Index())
        {
            var badge = WorldViewManager.Instance.CollectibleTablePrefab.Open<CollectibleTableView>(holder);
            givesPacks = holder.Active = badge.UpdateDisplay(tables[place * tables.Count / PlacesForPacks]);
            logos.ElementAtOrDefault(place)?.Active = !givesPacks;
            if (!givesPacks)
                badge.SetVisualToHideOnTablePopup();
        }
        return givesPacks;
    }

    /// <inheritdoc cref="ShowBoosts"/>
    public bool ShowQuestBoosts()
    {
        var worlds = WorldViewManager.Instance;
        var isVertical = isForQuest || Parts("QuestBoostVerticalFlag").Count > 0;
        var template = isVertical ? worlds.QuestRewardVerticalPrefab : worlds.QuestRewardPrefab;
        return ShowBoosts<QuestLobbyRewardView>(template, static (badge, table) => badge.UpdateDisplay(table));
    }

    /// <inheritdoc cref="ShowBoosts"/>
    public bool ShowEventBoosts() =>
        ShowBoosts<TopicalLobbyRewardView>(WorldViewManager.Instance.TopicalRewardPrefab, static (badge, table) => badge.UpdateDisplay(table));

    /// <summary>Quests and timed events share their places: whichever data came last replace the other's badges.</summary>
    /// <returns>Whether the last table has a boost.</returns>
    private bool ShowBoosts<TBadge>(Template template, Func<TBadge, RummySitAndGoMatch, bool> show) where TBadge : Component
    {
        var holders = Parts("QuestBoostPlaceholder");
        var panels = Parts("QuestBoostPanel").Zip(Parts("NoQuestBoostPanel")).ToList();
        DestroyChildren(holders);
        if (holders.Count < tables.Count || (!isForQuest && panels.Count < tables.Count))
            return false;
        var hasBoost = false;
        foreach (var (index, table) in tables.Index())
        {
            var badge = template.Open<TBadge>(holders[index]);
            hasBoost = holders[index].Active = show(badge, table);
            if (!hasBoost)
                badge.Node.Destroy();
            if (!isForQuest)
                (panels[index].First.Active, panels[index].Second.Active) = (hasBoost, !hasBoost);
        }
        return hasBoost;
    }

    private void ForEachMissionTable(Action<Node> change) => ForEachTable("DailyMission_Icon", (holder, table) =>
    {
        if (Store.DailyMissionChallenges_InProgress.Exists(challenge => MissionController.Instance.IsChallengeActiveInActiveMatch(challenge, table)))
            change(holder);
    });

    private void ForEachTable(string name, Action<Node, RummySitAndGoMatch> change)
    {
        if (Parts(name) is var holders && holders.Count >= tables.Count)
            holders.Zip(tables).Each(place => change(place.First, place.Second));
    }

    /// <summary>Data may come in the moment in which the row goes.</summary>
    private List<Node> Parts(string name) => row.IsAlive() ? row.FindDeepChildren(name) : [];

    private static void DestroyChildren(List<Node> holders) => holders.ForEach(holder => holder.DestroyChildren());

    private static void Replace(Node holder, string template)
    {
        holder.DestroyChildren();
        holder.Host.Templates.Open(template, holder);
    }
}
