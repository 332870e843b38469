using System.Collections;
using System.Text.Json;
using cardGames.comm;
using cardGames.models;
using cardGames.views;
using common;

namespace cardGames;

// What the player has seen of his progress. It is kept on the device, for all of its accounts together.
public abstract partial class MissionController
{
    private const float DailyBarsPerSecond = .2f;

    /// <summary>Raised with the viewed mission when it is saved with notice.</summary>
    public event Action<Mission>? OnLastViewedAdHocMissionChanged;

    private static CardGamesStateController Device => CardGamesStateController.Instance;

    /// <summary>Returns a copy of the held mission of this type, as far as it was when the player last looked.</summary>
    public static Mission GetLastViewedAdHocMission(Mission.MissionTypes missionType)
    {
        var mission = Store.GetMission(missionType)
            ?? throw new InvalidOperationException($"No mission of the type {missionType} is held, so none can have been viewed.");
        var progress = ReadViewedState(mission) ?? AdHocMissionProgress.Fresh(mission.GetNumChallenges());
        return CardGamesCommManager.Parser.CreateMissionWithProgress(mission, progress);
    }

    public static void SetLastViewedAdHocMission(Mission viewedMission, bool shouldInvokeLastViewedMissionChanged)
    {
        Device.SetAdHocMissionProgress(viewedMission.Mission_id, JsonSerializer.Serialize(AdHocMissionProgress.Of(viewedMission)));
        if (shouldInvokeLastViewedMissionChanged)
            Instance.Host.Raise(Instance.OnLastViewedAdHocMissionChanged, viewedMission);
    }

    /// <summary>Fills the bar from the progress that was shown last, and remembers the new one. The view runs it, so that it ends with the view.</summary>
    public static IEnumerator FillFromLastShown(Mission mission, Challenge challenge, ChallengeBar bar, Func<bool>? isSeen = null)
    {
        var key = $"{mission.Mission_id}_{challenge.Order}";
        var goal = challenge.TotalProgress;
        var shown = int.TryParse(Device.GetAdHocMissionProgress(key), out var kept) ? kept : 0;
        // With a goal of one there is nothing to count.
        bar.Text.Node.Active = goal != 1;
        return bar.Fill(shown, challenge.Progress, goal, DailyBarsPerSecond, () =>
        {
            bar.Text.Node.Active = true;
            Device.SetAdHocMissionProgress(key, $"{Math.Min(challenge.Progress, goal)}");
        }, isSeen);
    }

    private static AdHocMissionProgress? ReadViewedState(Mission mission)
    {
        if (Device.GetAdHocMissionProgress(mission.Mission_id) is not { Length: > 0 } text)
            return null;
        try
        {
            var progress = JsonSerializer.Deserialize<AdHocMissionProgress>(text);
            if (progress?.Covers(mission.GetNumChallenges()) == false)
                throw new JsonException($"{text} doesn't fit a mission of {mission.GetNumChallenges()} challenges.");
            return progress;
        }
        catch (JsonException e)
        {
            LoggerController.Error("Couldn't parse mission progress data received from player prefs\n" + e.Message);
            return null;
        }
    }
}
