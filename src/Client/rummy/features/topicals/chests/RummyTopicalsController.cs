using cardGames;
using common.ims;

namespace rummy.controllers;

/// <summary>Adds the tables of rummy to the event of chests.</summary>
public sealed class RummyTopicalsController : TopicalsController
{
    /// <summary>True for the events that kavrels bring.</summary>
    public static bool IsStartsEvent(int gameEventId) => NewTopicalsController.IsKavrelsEvent(gameEventId);

    /// <summary>Sits down at a table that the event's message offers.</summary>
    public void OpenTableFromTopicalPopup(int index)
    {
        if (IMSController.Instance.GetTopicalZone() is not { } zone)
            return;
        zone.QuestTableGraphic = GetActiveTopical()?.TopicalTableTheme ?? "";
        IMSController.Instance.ExecuteAction(zone, index);
    }
}
