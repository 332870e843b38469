using cardGames;
using Engine;
using rummy.models;

namespace rummy.views;

/// <summary>The badge of a table at which the timed event's points count several times.</summary>
[Element]
public sealed class TopicalLobbyRewardView : Component
{
    public Picture themeImage = null!;
    public Text quantityText = null!;

    /// <returns>True if the event counts this table.</returns>
    public bool UpdateDisplay(RummySitAndGoMatch match)
    {
        var events = NewTopicalsController.instance;
        if (!events.IsActive || events.GetActiveLobbyTableDataForMatch(match) is not { } entry)
            return false;
        themeImage.Art = events.GetLoadedTopicalSprite("HighResolutionIcon") ?? themeImage.Art;
        quantityText.Content = $"{entry.Amount}x";
        return true;
    }
}
