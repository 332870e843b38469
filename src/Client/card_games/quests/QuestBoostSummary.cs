using cardGames.quests;
using cardGames.quests.models;
using common;
using Engine;

namespace cardGames.views;

/// <summary>The number of boosts that a match has brought for the quest.</summary>
[Element]
public class QuestBoostSummary : Component
{
    public Picture questIcon = null!;
    public Picture bagLevel = null!;
    public Text quantity_text = null!;

    public virtual void Show(QuestBoostAward award)
    {
        var quests = QuestsController.Instance;
        questIcon.Art = quests.GetQuestBoostIcon_Lobby(award.QuestId);
        bagLevel.Art = quests.QuestBoostLevelImages.ElementAtOrDefault(award.BagId) ?? bagLevel.Art;
        ChangeCount(award.BagsCount * (int)award.Momentum, playPulseAnime: true);
    }

    public void ChangeCount(int count, bool playPulseAnime)
    {
        quantity_text.Content = count + "x";
        if (playPulseAnime)
            CountTo(count);
    }

    private static void CountTo(int target) => NotBuilt.Yet();
}
