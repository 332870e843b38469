using cardGames;
using cardGames.models;
using common;
using Engine;

namespace rummy.views;

/// <summary>
/// Brings the points of an award to the table's panel. Its clip calls the steps. However it ends, the award is credited then, and the
/// next one can begin.
/// </summary>
[Element]
public sealed class TopicalKey : Component
{
    private int endValue;
    private bool isPlaying;

    /// <summary>Shown with the points, and hidden with them.</summary>
    public Node[] textObjects = null!;
    public Animator animator = null!;
    public Text eventText = null!;
    public Text topicalText = null!;
    public Picture keyImage = null!;

    private static NewTopicalsController Events => NewTopicalsController.instance;

    private static RummySoundsController Sounds => RummySoundsController.Instance;

    public void EventEntrance()
    {
        if (Events.TopicalAward is not { } award)
            return;
        Sounds.PlayTopicalInGameEventBloop1();
        var earnings = Events.GetActiveLobbyTableDataForMatch(ModelManager.Instance.GetActiveMatch()?.Match)?.TopicalEvents ?? [];
        var earning = earnings.FirstOrDefault(earning => earning.EventId == award.GameEventId);
        animator.SetNumber("EventID", award.GameEventId);
        endValue = NewTopicalsController.IsKavrelsEvent(award.GameEventId) ? award.AwardedTopicalPoints : earning.ItemsReward;
        keyImage.Art = Events.GetLoadedTopicalSprite(NewTopicalsController.Topical_Theme_Large) ?? keyImage.Art;
        eventText.Content = (earning with { EventId = award.GameEventId }).ToEvent().ToString();
        topicalText.Content = $"{endValue}";
        textObjects.Each(part => part.Active = true);
    }

    public void EventMulti() => topicalText.Content = $"{endValue}";

    public void EventEntranceSound2() => Sounds.PlayTopicalInGameEventBloop2();

    public void EventMultiSound1() => Sounds.PlayTopicalInGameEventBloop1();

    public void EventMultiSound2() => Sounds.PlayTopicalInGameEventSparkles2();

    public void EventMultiSound3() => Sounds.PlayTopicalInGameEventBloop2();

    public void EventExitSound() => Sounds.PlayTopicalInGameEventSparkles1();

    public void EventExit() => Node.Active = false;

    protected override void OnEnabled() => isPlaying = true;

    protected override void OnDisabled()
    {
        if (!isPlaying)
            return;
        isPlaying = false;
        textObjects.Each(part => part.Active = false);
        // Switched off with the whole strip, it must not begin again when the strip is back.
        Node.Active = false;
        Singles.Find<NewTopicalsController>()?.EndOfRewardAnimations();
    }
}
