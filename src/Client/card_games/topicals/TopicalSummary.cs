using common;
using Engine;

namespace cardGames.views;

/// <summary>The points that a match has brought for the timed event.</summary>
[Element]
public class TopicalSummary : Component
{
    public Picture m_topicalIcon = null!;
    public Text m_quantityText = null!;

    public virtual void Show(int awardQuantity)
    {
        m_topicalIcon.Art = NewTopicalsController.instance.GetLoadedTopicalSprite("LowResolutionIcon") ?? m_topicalIcon.Art;
        m_quantityText.Content = $"{awardQuantity}";
        CountTo(awardQuantity);
    }

    private static void CountTo(int target) => NotBuilt.Yet();
}
