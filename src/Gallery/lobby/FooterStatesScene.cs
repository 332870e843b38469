/*
 * Shows footer buttons in two ways. The upper part gives hand-made data straight to one button per
 * state. The lower part is a whole lobby footer fed by sample data, where most steps change the
 * data and then refresh the page. Steps do not undo each other, so what is seen depends on those
 * played before.
 */
using cardGames;
using cardGames.collectibles.controllers;
using cardGames.models;
using common;
using common.utils;
using Gallery.popups;
using LocalServer;
using rummy.views;
using static rummy.views.GenericLobbyButtonView;

namespace Gallery.lobby;

/// <summary>Every state of a footer button, and the features' buttons as their data changes.</summary>
public sealed class FooterStatesScene : GalleryScene
{
    /// <summary>
    /// In seconds, as it is added to Unix timestamps.
    /// </summary>
    private const long Hour = 3600;

    public override string Player => SamplePlayer.Device;

    public override void Build(Stage stage)
    {
        var page = stage.Open("FooterStates");
        foreach (var data in States())
            stage.Host.Templates.Find("FooterSlot").Open<GenericLobbyButtonView>(page.Find("States")!).SetButtonFromData(data);
        var footer = stage.Host.Templates.Find("LobbyFooter").Open<LobbyFooterView>(page.Find("Bar")!);
        var player = ModelManager.Instance.GetUser()!;
        // The lambda below captures this variable, not its value. Steps that assign a changed copy
        // to it are therefore seen the next time ReadEvent is called.
        TimedEventState? timedEvent = new(Points: 45, Target: 100, End: DateUtils.UnixTimestamp() + 20 * Hour, "45/100");
        page.GetBelow<TopicalLobbyButtonDataBuilder>()!.ReadEvent = () => timedEvent;
        SampleFooter.OpenChallengeAndMiniGame();
        SampleFooter.SetQuest(percent: 40, 100 * Hour, momentum: 3);
        SampleFooter.SetAlbum(percent: 70, 200 * Hour, packs: 120);
        MissionController.Instance.ToClaimMissions.Reset([new(1, Mission.MissionTypes.Standard, SampleGoods.Some())]);
        // The first refresh waits a tenth of a second; those of the steps follow their change at
        // once.
        footer.Delay(.1, () => SampleFooter.Refresh(page));

        Step("All ends soon", () =>
        {
            SampleFooter.SetQuest(percent: 80, 7 * Hour);
            SampleFooter.SetAlbum(percent: 70, 52 * Hour);
            // Only End is replaced, so the points stay as the steps before left them.
            timedEvent = timedEvent with { End = DateUtils.UnixTimestamp() + 3 * Hour };
        });
        Step("Prizes wait", () =>
        {
            SampleFooter.SetMission(2, 3, MissionController.ChallengeStatus.Completed, MissionController.ChallengeStatus.InProgress);
            SampleFooter.SetQuest(percent: 10, 100 * Hour, stagesToCollect: 2);
            // Points and ProgressText are separate values and must be changed together to agree.
            timedEvent = timedEvent with { Points = 100, ProgressText = "100/100", ChestsReady = 2 };
        });
        // Goes straight to the stage, without the refresh of the local Step, because SetView gets
        // the event directly. It shows 45/100, or 100/100 once the prizes step has been played.
        stage.Step("The event's own button", () =>
        {
            footer.questsFooterButtonView.Node.Active = false;
            footer.topicalsFooterButtonView.Node.Active = true;
            footer.topicalsFooterButtonView.SetView(timedEvent);
        });
        foreach (var level in new[] { 1, 10, 13, 15 })
        {
            // Each pass of the loop has its own level, so every step keeps the one in its name.
            Step($"Level {level}", () =>
            {
                // The view is not updated here; the event and the refresh after it do that with
                // the new level in place.
                player.SetLevel(level, total_xp_in_level: 100, xp_in_level: 0, updateView: false);
                CardGamesCollectiblesController.Instance.FireLobbyDataArrived();
            });
        }

        void Step(string name, Action change) => stage.Step(name, () =>
        {
            // The change comes first, so that the refresh reads the new data.
            change();
            SampleFooter.Refresh(page);
        });
    }

    /// <summary>
    /// Each entry differs from a running button only in what it sets. The countdown's getter
    /// returns a constant, so its time does not run down.
    /// </summary>
    private static IEnumerable<GenericLobbyButtonData> States() =>
    [
        State("running"),
        State("locked", LobbyButtonState.Locked, data => data.LockText = "LVL 17"),
        State("coming soon", LobbyButtonState.ComingSoon),
        State("closed", LobbyButtonState.Closed),
        State("ended", LobbyButtonState.Ended),
        State("new", change: data => data.ShouldShowNewIcon = true),
        State("bar, counter", change: data =>
        {
            // The fill and its text are set apart: .4 has to go with "40%".
            data.ShouldShowProgressBar = true;
            data.ProgressAmountFill = .4f;
            data.ProgressAmountText = "40%";
            data.CounterIndicatorAmount = "2";
        }),
        State("momentum", change: data => QuestLobbyButtonDataBuilder.SetMomentum(new() { Factor = 3, EndDate = DateUtils.UnixTimestamp() + Hour }, data)),
        State("countdown", change: data => data.TimeLeftGetterFunc = () => 25_965),
        State("to collect", change: data => data.ShouldShowCollect = true),
    ];

    private static GenericLobbyButtonData State(string name, LobbyButtonState state = LobbyButtonState.Running, Action<GenericLobbyButtonData>? change = null)
    {
        var data = new GenericLobbyButtonData { LobbyButtonNewState = state, BottomText = name, ButtonIcon = "icon-event", ButtonIconPosition = new(0, 35) };
        // Runs last, so a change can also replace the defaults above; null leaves them as they
        // are.
        change?.Invoke(data);
        return data;
    }
}
