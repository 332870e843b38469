/*
 * Lets a tester choose a mission, a challenge and a progress, and sends them through SetMission.
 * Each choice fills the next: ShowMission stores the mission and fills the challenges, which leads
 * to ShowChallenge, and that offers the progress as a list or a text field. OnEnabled starts this
 * chain again whenever the tab is enabled. The client counts challenges from 0 but SetMission from
 * 1, so indexes are shifted before they are sent.
 */
using cardGames.models;
using Engine;

namespace cardGames.views.popups;

/// <summary>Moves missions on.</summary>
public sealed class QAAdminPanelPopup_Missions : QAAdminPanelTab
{
    /// <summary>From here on the progress is written, not chosen.</summary>
    private const int LongProgress = 5;

    /// <summary>
    /// Ties the start of an option to a type of mission. ShowMission cuts the first three
    /// characters from "PWF 12" to find the type again, so a prefix must have exactly three letters
    /// and differ from the others.
    /// </summary>
    private static readonly (string Prefix, Mission.MissionTypes Type)[] kinds = [("PWF", Mission.MissionTypes.PWF), ("STD", Mission.MissionTypes.Standard)];

    private Mission? mission;

    public DropDown missionSelectDropDown = null!;
    public DropDown challengeSelectDropDown = null!;
    public DropDown progressSelectDropDown = null!;
    public TextField progressSelectInputField = null!;

    public void Button_SetMissionClicked()
    {
        if (mission == null)
            return;
        // Text that is no whole number becomes -1 and is then turned away together with negative
        // numbers, with the panel still open.
        var written = int.TryParse(progressSelectInputField.Text, out var number) ? number : -1;
        // Whichever control ShowChallenge left active counts. The index in the list is the
        // progress itself, because the options run 0, 1, 2 and so on.
        var progress = progressSelectDropDown.Node.Active ? progressSelectDropDown.Chosen : written;
        if (progress >= 0)
            CloseAndSet(challengeSelectDropDown.Chosen + 1, progress);
    }

    public void Button_CompleteMissionClicked()
    {
        // Matches only a mission with at least one challenge. With 3 challenges, the last of which
        // needs 10 steps, it sends challenge 3 with progress 10.
        if (mission is { GetChallenges: [.., var last] })
            CloseAndSet(mission.GetNumChallenges(), last.TotalProgress);
    }

    /// <summary>Begins the next challenge, or completes the last one.</summary>
    public void Button_CompleteCurrentChallengeClicked()
    {
        if (mission?.GetActiveChallenge() is not { } active)
            return;
        var count = mission.GetNumChallenges();
        // With 3 challenges, index 2 is the last one and is sent as challenge 3 with its full
        // progress. Index 0 is followed by index 1, which SetMission counts as 2, hence the + 2,
        // and it begins with progress 0.
        if (mission.Active_challenge_index == count - 1)
            CloseAndSet(count, active.TotalProgress);
        else
            CloseAndSet(mission.Active_challenge_index + 2, 0);
    }

    public void Button_ResetDailyMissionFTUE()
    {
        Close();
        Admin.ResetFlagAndLogIn("DailyMission_FTUE_Shown");
    }

    protected override void OnCreated()
    {
        // The handlers are added once, here, while the lists are filled in OnEnabled; added there,
        // they would pile up each time the tab is enabled.
        missionSelectDropDown.Changed += ShowMission;
        challengeSelectDropDown.Changed += ShowChallenge;
    }

    protected override void OnEnabled()
    {
        challengeSelectDropDown.Reacts = progressSelectDropDown.Reacts = false;
        // A type for which the model has no mission gets no option. If none has one, ShowMission
        // is not called and the other two lists stay switched off.
        var missions = kinds.Select(kind => (kind.Prefix, Mission: ModelManager.Instance.GetMission(kind.Type)));
        Fill(missionSelectDropDown, [.. missions.Where(found => found.Mission != null).Select(found => $"{found.Prefix} {found.Mission!.Mission_id}")], ShowMission);
    }

    private void CloseAndSet(int challenge, int progress)
    {
        // The mission must not be null here, which each caller has checked. Its Number is sent,
        // not the Mission_id that the list shows.
        var id = mission!.Number;
        Close();
        Admin.SetMission(id, challenge, progress);
    }

    private void ShowMission(int option)
    {
        var prefix = missionSelectDropDown.Options[option][..3];
        mission = ModelManager.Instance.GetMission(Array.Find(kinds, kind => kind.Prefix == prefix).Type);
        var titles = mission?.GetChallenges.Select((challenge, index) => $"{index} - {MissionController.Instance.GetTitleFromChallenge(challenge)}");
        Fill(challengeSelectDropDown, [.. titles ?? []], ShowChallenge);
    }

    private void ShowChallenge(int option)
    {
        // A goal of 3 gives the options 0, 1 and 2; a goal of 5 shows the text field with the hint
        // "0 - 4". The goal itself is not offered, as the buttons for completing send it. Without
        // a challenge the goal is 0 and the list stays empty and switched off.
        var goal = mission?.GetChallenge(option)?.TotalProgress ?? 0;
        var isLong = goal >= LongProgress;
        progressSelectDropDown.Node.Active = !isLong;
        progressSelectInputField.Node.Active = isLong;
        if (isLong)
            progressSelectInputField.Placeholder = $"0 - {goal - 1}";
        else
            Fill(progressSelectDropDown, [.. Enumerable.Range(0, goal).Select(progress => $"{progress}")]);
    }
}
