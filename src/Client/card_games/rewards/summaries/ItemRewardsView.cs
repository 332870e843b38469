using cardGames.collectibles.controllers;
using cardGames.collectibles.models;
using cardGames.models;
using cardGames.quests;
using cardGames.quests.models;
using Engine;

namespace cardGames.views;

/// <summary>What a match has brought beside coins and experience.</summary>
/// <param name="Packs">The best first.</param>
/// <param name="Boost">All boosts of the match as one, or null.</param>
public sealed record MatchItems(IReadOnlyList<StartGameData> Packs, QuestBoostAward? Boost = null, int TopicalPoints = 0)
{
    public static MatchItems OfThisMatch() => new(
        [.. (CardGamesCollectiblesController.Instance.m_startGameDatas ?? []).OrderByDescending(pack => pack.maxRarity)],
        QuestsController.Sum(QuestsController.Instance.questBoostAwardsList),
        CountTopicalPoints());

    private static int CountTopicalPoints()
    {
        var topicals = NewTopicalsController.instance;
        var counts = TopicalsController.IsAlive && topicals.IsActive
            && ModelManager.Instance.GetActiveMatch()?.Match is { } match && topicals.GetActiveLobbyTableDataForMatch(match) != null;
        return counts ? topicals.TopicalInGameAwardsList.Sum(award => award.AwardedTopicalPoints) : 0;
    }
}

/// <summary>The sections of an awarding summary for packs, quest boosts and the points of a timed event.</summary>
[Element]
public sealed class ItemRewardsView : Component
{
    private const int NoRarity = -1;

    private MatchItems items = new([]);
    private bool isRevealed;

    public Node collectibleSection = null!;

    /// <summary>For the best packs; the others are only counted. Each plays its own entrance when it is shown.</summary>
    public CollectibleCardView[] collectibleCardViews = null!;
    public Node collectibleNotificationContainer = null!;
    public Text collectibleNotificationText = null!;

    /// <summary>The room that two packs need beyond that of one.</summary>
    public Node secondPackPlace = null!;

    public Text packCount = null!;
    public Text packWord = null!;
    public Node questBoostHolder = null!;
    public QuestBoostSummary questBoostSummaryView = null!;
    public Node topicalHolder = null!;
    public TopicalSummary topicalSummaryView = null!;

    /// <summary>Makes room for the items, so that the summary keeps its width when they appear.</summary>
    public void Prepare(MatchItems matchItems)
    {
        items = matchItems;
        collectibleSection.Active = items.Packs.Count > 0;
        secondPackPlace.Active = items.Packs.Count > 1;
        packCount.Content = $"{items.Packs.Count}";
        packWord.Content = items.Packs.Count == 1 ? "Pack" : "Packs";
        questBoostHolder.Active = items.Boost != null;
        topicalHolder.Active = items.TopicalPoints > 0;
        Node.Active = collectibleSection.Active || questBoostHolder.Active || topicalHolder.Active;
    }

    /// <summary>The summary must be on screen. Only the first call counts, since a skip may follow the play.</summary>
    public void Reveal()
    {
        if (isRevealed)
            return;
        isRevealed = true;
        HandleCollectibles();
        if (items.Boost is { } boost)
            questBoostSummaryView.Show(boost);
        if (items.TopicalPoints > 0)
            topicalSummaryView.Show(items.TopicalPoints);
    }

    private void HandleCollectibles()
    {
        foreach (var (pack, view) in items.Packs.Zip(collectibleCardViews))
        {
            if (pack.maxRarity != NoRarity)
                view.Init(pack.maxRarity + pack.rarityMania, pack.cardBoom, hasRarityMania: pack.rarityMania > 0);
        }
        var others = items.Packs.Count - collectibleCardViews.Length;
        collectibleNotificationContainer.Active = others > 0;
        collectibleNotificationText.Content = "+" + others;
    }
}
