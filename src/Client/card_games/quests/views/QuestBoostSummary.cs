using System.Collections;
using cardGames.quests;
using cardGames.quests.models;
using Engine;

namespace cardGames.views;

/// <summary>The number of bags that a match has brought for the quest, which counts up and down one by one.</summary>
[Element]
public class QuestBoostSummary : Component
{
    private const double CountSeconds = 2;
    private const double LongestPulse = .18;
    private const float PulseSize = 1.15f;

    private Routine? counting;

    public Picture questIcon = null!;
    public Picture bagLevel = null!;
    public Text quantity_text = null!;

    protected int count { get; private set; }

    public virtual void Show(QuestBoostAward award)
    {
        ShowArt(award);
        Write();
        ChangeCount(BagsOf(award), playPulseAnime: true);
        Node.Get<Animator>()?.SetTrigger("Show");
    }

    public void ChangeCount(int _count, bool playPulseAnime)
    {
        counting?.Stop();
        if (Node.IsActive && playPulseAnime)
        {
            counting = Run(CountTo(_count));
            return;
        }
        count = _count;
        Write();
    }

    /// <summary>Only whole factors multiply the bags.</summary>
    public static int BagsOf(QuestBoostAward award) => award.BagsCount * (int)award.Momentum;

    /// <summary>A bag of an unknown rank looks like the highest one.</summary>
    protected void ShowArt(QuestBoostAward award)
    {
        var quests = QuestsController.Instance;
        questIcon.Art = quests.GetQuestBoostIcon_Lobby(award.QuestId);
        bagLevel.Art = quests.QuestBoostLevelImages.ElementAtOrDefault(award.BagId) ?? quests.QuestBoostLevelImages[^1];
    }

    protected void Write() => quantity_text.Content = $"{count}x";

    private IEnumerator CountTo(int target)
    {
        var isDown = target < count;
        if (target == count)
            yield break;
        var step = CountSeconds / Math.Abs(target - count);
        var pulse = Math.Min(step, LongestPulse);
        while (count != target)
        {
            yield return Wait.Seconds(step);
            questIcon.Node.Scale = new(PulseSize);
            questIcon.Node.ScaleTo(1, pulse);
            count += isDown ? -1 : 1;
            Write();
        }
        yield return Wait.Seconds(step);
        if (isDown)
            quantity_text.Content = "";
    }
}
