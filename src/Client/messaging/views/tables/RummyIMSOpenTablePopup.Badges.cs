using cardGames.quests.models;
using cardGames.topicals.models;
using common;
using common.utils;
using rummy.controllers;

namespace rummy.views.popups;

// What the features put on the offered tables.
public partial class RummyIMSOpenTablePopup
{
    private TableBadges badges = null!;

    /// <summary>Whether the last table has a boost. It decides how all rows are aligned.</summary>
    private bool hasBoost;

    /// <summary>Whether the last table gives packs.</summary>
    private bool givesPacks;

    private bool IsQuestTemplate => Zone.TemplateId is "QU" or "QT";

    public void SetContestsIcons() => badges.ShowContests(static table => RummyContestsController.Instance.GetContestForMatch(table) != null);

    public void SetDailyMissionIcon() => badges.ShowMissions();

    public void DisableDailyMissionIcon() => badges.HideMissions();

    public void SetCollectibles()
    {
        if (Math.Min(Parts("CollectiblesPlaceholder").Count, Parts("KavrelLogo").Count) >= badges.PlacesForPacks)
            givesPacks = badges.ShowPacks();
    }

    public void SetCollectiblesQT() => givesPacks = badges.ShowPacks();

    public void SetQuestBoost(QuestsList? quests) => Align(badges.ShowQuestBoosts());

    public void SetTopicalBoost(TopicalModel? topical) => Align(badges.ShowEventBoosts());

    private void ShowAndFollowBadges()
    {
        badges = new(m_openTableContainer, m_rummySitAndGoMatch, IsQuestTemplate);
        AtEnd(badges.Follow(SetContestsIcons, IsQuestTemplate ? SetCollectiblesQT : SetCollectibles, SetQuestBoost, SetTopicalBoost));
    }

    private void Align(bool hasBoosts)
    {
        hasBoost = hasBoosts;
        InvokingUtils.InvokeNextFrame(() => m_rummySitAndGoMatch.Each((_, index) => RefreshData(index)), this);
    }

    /// <summary>Moves a badge that stands alone to the middle of its row.</summary>
    private void RefreshData(int index)
    {
        if (!hasBoost)
            Parts("CollectiblesPlaceholder").ElementAtOrDefault(index)?.X = 0;
        else if (!givesPacks || CollectibleTableView.GetDefilter(m_rummySitAndGoMatch[index]) == null)
            Parts("QuestBoostPlaceholder").ElementAtOrDefault(index)?.X = 0;
    }
}
