/*
 * Hands over the final count without a pulse, then fades in icon, bag and number together, and
 * leaves the base's animator trigger unused.
 */
using cardGames.quests.models;
using Engine;

namespace cardGames.views;

/// <summary>The same summary, which fades in instead of counting.</summary>
public sealed class QuestBoostSummaryFaded : QuestBoostSummary
{
    private const double FadeSeconds = .8;

    public override void Show(QuestBoostAward award)
    {
        ShowArt(award);
        ChangeCount(BagsOf(award), playPulseAnime: false);
        // Activated first, since an inactive part would stay hidden.
        foreach (var part in new Visual[] { questIcon, bagLevel, quantity_text })
        {
            part.Node.Active = true;
            part.FadeTo(1, FadeSeconds);
        }
    }
}
