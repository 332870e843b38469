using cardGames;
using Engine;
using rummy.models;

namespace rummy.views;

/// <summary>One line in a list of the ways to earn a timed event's points.</summary>
[Element]
public sealed class TopicalEventListItem : Component
{
    public Text eventTitle = null!;
    public Text eventAmount = null!;
    public Picture eventImage = null!;
    public Node kavrelsLabel = null!;

    /// <param name="smallTopicalItemIcon">Null for the icon of the running event.</param>
    public void Init(RummyTopicalEvent topicalEvent, string? smallTopicalItemIcon)
    {
        eventTitle.Content = topicalEvent.ToString();
        eventAmount.Content = $"{topicalEvent.Value}";
        eventImage.Art = smallTopicalItemIcon ?? NewTopicalsController.instance.GetLoadedTopicalSprite("LowResolutionIcon") ?? eventImage.Art;
        kavrelsLabel.Active = topicalEvent.IsKavrels;
    }
}
