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

    private Group Group => Node.GetOrAdd<Group>();

    public virtual void Show(int awardQuantity)
    {
        var events = NewTopicalsController.instance;
        m_topicalIcon.Art = events.GetLoadedTopicalSprite(NewTopicalsController.Topical_Theme_Small) ?? m_topicalIcon.Art;
        m_quantityText.Content = $"{Counter.Count}";
        ChangeCount(awardQuantity, playPulseAnime: true);
        Group.FadeTo(1, FadeSeconds);
        events.TriggerKavrelsEvent();
    }

    public void ChangeCount(int count, bool playPulseAnime) => Counter.ChangeCount(count, playPulseAnime);

    /// <summary>The section has its room from the beginning, and is seen once its points are counted.</summary>
    protected override void OnCreated() => Group.Opacity = 0;
}
