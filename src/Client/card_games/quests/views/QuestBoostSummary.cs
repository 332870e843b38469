using cardGames.quests;
using cardGames.quests.models;
using Engine;

namespace cardGames.views;

/// <summary>The number of bags that a match has brought for the quest, which counts up and down one by one.</summary>
[Element]
public class QuestBoostSummary : Component
{
    private PulsingCount? counter;

    public Picture questIcon = null!;
    public Picture bagLevel = null!;
    public Text quantity_text = null!;

    private PulsingCount Counter => counter ??= new(this, questIcon, count => quantity_text.Content = count == null ? "" : $"{count}x");

    public virtual void Show(QuestBoostAward award)
    {
        ShowArt(award);
        quantity_text.Content = $"{Counter.Count}x";
        ChangeCount(BagsOf(award), playPulseAnime: true);
        Node.Get<Animator>()?.SetTrigger("Show");
    }

    /// <summary>Called by the template's clip.</summary>
    public void PlayPop() => CardGamesSoundsController.Instance.PlayPopSounds();

    public void ChangeCount(int count, bool playPulseAnime) => Counter.ChangeCount(count, playPulseAnime);

    /// <summary>Only whole factors multiply the bags.</summary>
    public static int BagsOf(QuestBoostAward award) => award.BagsCount * (int)award.Momentum;

    /// <summary>A bag of an unknown rank looks like the highest one.</summary>
    protected void ShowArt(QuestBoostAward award)
    {
        var quests = QuestsController.Instance;
        questIcon.Art = quests.GetQuestBoostIcon_Lobby(award.QuestId);
        bagLevel.Art = quests.QuestBoostLevelImages.ElementAtOrDefault(award.BagId) ?? quests.QuestBoostLevelImages[^1];
    }
}
