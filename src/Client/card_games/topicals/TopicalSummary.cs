using Engine;

namespace cardGames.views;

/// <summary>The points that a match has brought for the timed event.</summary>
[Element]
public class TopicalSummary : Component
{
    private const double FadeSeconds = .5;

    private PulsingCount? counter;

    public Picture m_topicalIcon = null!;
    public Text m_quantityText = null!;

    private PulsingCount Counter => counter ??= new(this, m_topicalIcon, count => m_quantityText.Content = $"{count}");

    public virtual void Show(int awardQuantity)
    {
        var events = NewTopicalsController.instance;
        m_topicalIcon.Art = events.GetLoadedTopicalSprite(NewTopicalsController.Topical_Theme_Small) ?? m_topicalIcon.Art;
        m_quantityText.Content = $"{Counter.Count}";
        ChangeCount(awardQuantity, playPulseAnime: true);
        foreach (var part in new Visual[] { m_topicalIcon, m_quantityText })
        {
            part.Opacity = 0;
            part.FadeTo(1, FadeSeconds);
        }
        events.TriggerKavrelsEvent();
    }

    public void ChangeCount(int count, bool playPulseAnime) => Counter.ChangeCount(count, playPulseAnime);
}
