using System.Collections;
using cardGames.models;
using common;
using common.utils;
using Engine;

namespace cardGames.views.popups;

/// <summary>Routines for messages that last as long as a mission. The popup runs them, so that they end with it.</summary>
public static class MissionTimers
{
    /// <summary>Writes the remaining time once a second, and leaves the last text standing.</summary>
    public static IEnumerator RunTimer(TimeSpan remaining, Text text)
    {
        var time = text.Host.Time;
        var end = time.Now + remaining;
        while (time.Now <= end)
        {
            text.Content = DateUtils.TimespanToDateMission(end - time.Now);
            yield return Wait.Seconds(1, Clock.Real);
        }
    }

    /// <summary>Closes the popup at the mission's end, and in the next step if that has passed.</summary>
    public static IEnumerator CountToMissionExpire(this PopupBase popup, Mission mission)
    {
        yield return mission.WaitForEnd();
        popup.CloseButtonClicked();
    }
}
