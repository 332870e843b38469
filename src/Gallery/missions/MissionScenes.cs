/*
 * Shows the missions' popups, messages and banners with data that the local server holds.
 * MissionScene gives the common course: Prepare logs in, Build opens the lobby and then calls
 * AddSteps, where a scene shows its first state and adds the later ones. The scenes change
 * missions through SampleMissions, which fetches them again after each change, and only then open
 * the popup or message, so that it shows the new state. The banners replace that Build by one
 * without a lobby, and the hats over the open tables need no mission at all.
 */
using cardGames;
using cardGames.models;
using cardGames.views;
using common;
using common.ims.views;
using Engine;
using Gallery.contests;
using Gallery.popups;
using LocalServer;

namespace Gallery.missions;

/// <summary>Something of the missions above the sample player's lobby.</summary>
public abstract class MissionScene : GalleryScene
{
    public override string? Player => SamplePlayer.Device;

    protected static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    public override void Prepare(TestGame game)
    {
        game.LoadWardrobe();
        game.LogIn();
    }

    public override void Build(Stage stage)
    {
        SampleLobby.OpenOnStore(stage.Root);
        // The method itself is handed over, not its result, so loading is judged anew whenever the
        // stage asks.
        stage.IsComplete = stage.Host.Root.HasLoadedMessages;
        AddSteps(stage, stage.Game);
    }

    protected abstract void AddSteps(Stage stage, TestGame game);
}

public sealed class DailyMissionPopupScene : MissionScene
{
    public override void Prepare(TestGame game)
    {
        base.Prepare(game);
        // Orders count from 1: this finishes the first two challenges and leaves the third at a
        // progress of 1.
        game.SetProgress(MissionKind.Daily, order: 3, progress: 1);
        // The change runs over all running missions, so the comparison marks the first challenge
        // as paid for the daily mission and as unpaid for the others. The second daily challenge
        // is finished but not marked here, which leaves a prize for the step "Collect".
        game.ChangeMissions(mission => mission.Challenges[0].IsPaid = mission.Kind == MissionKind.Daily);
    }

    protected override void AddSteps(Stage stage, TestGame game)
    {
        Open();
        stage.Step("Collect", () =>
        {
            stage.Host.Run(1);
            game.Press("Collect");
            stage.Host.Run(1);
        });
        stage.Step("The tutorial", () =>
        {
            // This logs in anew, so the state set below has to come after it.
            game.BeginMission(MissionKind.Daily);
            ServerPlayerStateController.Instance.Set("DailyMission_FTUE_Shown", 1);
            Open();
        });
        stage.Step("Next", () => (Popups.GetOpenPopup as cardGames.views.popups.DailyMissionPopup)?.NextButton());
        stage.Step("The super challenge opens", () =>
        {
            // Without a progress the highest number is sent, which finishes the fourth challenge
            // too and leaves the fifth.
            game.SetProgress(MissionKind.Daily, order: 4);
            // The mark is taken back before the popup opens. The next step opens the popup without
            // this call, and so shows it as on a later visit.
            MissionController.ResetSuperMissionSeen();
            Open();
        });
        stage.Step("With the super challenge", Open);
        stage.Step("All collected", () =>
        {
            game.SetProgress(MissionKind.Daily, order: 5);
            // All five challenges are finished by now, and marking them as paid leaves nothing to
            // collect. As above, those of the other missions become unpaid.
            game.ChangeMissions(mission => mission.Challenges.ForEach(challenge => challenge.IsPaid = mission.Kind == MissionKind.Daily));
            Open();
        });

        static void Open()
        {
            // The old popup has to go first, since the steps call this again and again while one
            // may still be open.
            Popups.RemovePopups();
            Popups.ShowDailyMissionsPopup(AddMode.ShowAndRemove, close_delegate: null);
        }
    }
}

/// <summary>The server's popups for ad-hoc missions, and the challenge of the day.</summary>
public sealed class MissionMessagesScene : MissionScene
{
    public override void Prepare(TestGame game)
    {
        base.Prepare(game);
        game.SetProgress(MissionKind.PlayOnly, order: 2, progress: 1);
    }

    protected override void AddSteps(Stage stage, TestGame game)
    {
        game.OpenSample("mission-play");
        stage.Step("After the replay", () => stage.Host.Run(10));
        stage.Step("Five stamps", () => Show(MissionKind.PurchaseOnly, "mission-purchase", stages: 5, done: 2));
        stage.Step("One stage, done", () => Show(MissionKind.PlayOnly, "mission-play", stages: 1, done: 1));
        stage.Step("Purchases and matches", () =>
        {
            // Set before Show, because the login and the message fetched there should already find
            // the promise.
            game.World.Backend.Get<Missions>().PromiseAdditionalCoins = true;
            Show(MissionKind.PurchaseAndPlay, "mission-mixed", stages: 4, done: 1);
        });
        stage.Step("Expired", () =>
        {
            // Only the play mission gets a new end, two seconds from now, and the others are
            // assigned the one they have. The message opens before that moment, and the three
            // seconds below carry it past the end.
            game.ChangeMissions(mission => mission.Ends = mission.Kind == MissionKind.PlayOnly ? game.World.Now.AddSeconds(2) : mission.Ends);
            game.OpenSample("mission-play");
            stage.Host.Run(3);
        });
        stage.Step("The challenge of the day", () => game.OpenSample("challenge-of-the-day"));

        void Show(MissionKind kind, string sample, int stages, int done)
        {
            // The mission must exist before its progress is set, since Held throws without one,
            // and the message is fetched last so that it tells of that progress. With five stages
            // and two done, the first two are finished and the third is next.
            game.BeginMission(kind, stages);
            game.SetProgress(kind, order: done);
            game.OpenSample(sample);
            stage.Host.Run(7);
        }
    }
}

public sealed class AdHocMissionClaimPopupScene : MissionScene
{
    protected override void AddSteps(Stage stage, TestGame game)
    {
        // Delivers messages without triggering the login event, unlike OpenSample. The popups here
        // are asked for directly.
        game.GiveSample("");
        Show(Mission.MissionTypes.Standard, order: 2);
        stage.Step("A stage, with the server's heading", () => Show(Mission.MissionTypes.PlayOnly, order: 1));
        stage.Step("A whole mission, with additional coins", () =>
        {
            game.World.Backend.Get<Missions>().PromiseAdditionalCoins = true;
            // Begun with the usual three stages, so order 3 below finishes the whole mission. The
            // winnings are changed in between, as they belong to the mission that this call
            // creates.
            game.BeginMission(MissionKind.PurchaseAndPlay);
            game.ChangeMissions(mission => mission.Challenges[0].Winnings = 42_000);
            game.SetProgress(MissionKind.PurchaseAndPlay, order: 3);
            Popups.RemovePopups();
            // Here the controller finds the finished mission itself, while Show below hands the
            // popup its values.
            MissionController.Instance.HandleAdHocMissionCollectFromLogin();
            stage.Host.Run(1);
        });

        static void Show(Mission.MissionTypes type, int order)
        {
            // Mission number, count of challenges and goods are fixed samples, so this needs no
            // finished mission on the server.
            Popups.RemovePopups();
            Popups.ShowMissionsCollectPopup(type, missionID: 1, order, numChallenges: 3, SampleGoods.Some(), AddMode.ShowAndRemove, close_delegate: null);
        }
    }
}

/// <summary>The server's banners side by side: on the carousel's page, and with stages and with stamps on the end screen.</summary>
public sealed class MissionBannersScene : MissionScene
{
    public override void Prepare(TestGame game)
    {
        base.Prepare(game);
        // The purchase mission has to be begun before its progress can be set. The play mission is
        // not begun here: it has to come with the login, or Held throws.
        game.BeginMission(MissionKind.PurchaseOnly, stages: 5);
        game.SetProgress(MissionKind.PurchaseOnly, order: 2);
        game.SetProgress(MissionKind.PlayOnly, order: 1);
    }

    /// <summary>
    /// The base's Build is not called, so the banners stand without a lobby behind them.
    /// </summary>
    public override void Build(Stage stage)
    {
        AddSteps(stage, stage.Game);
        // One banner for each Place in AddSteps. The count has to match exactly, so a further
        // Place needs a higher number here.
        stage.IsComplete = () => stage.Root.AllBelow<AdHocMissionEndGameBannerView>().Count() == 3;
    }

    protected override void AddSteps(Stage stage, TestGame game)
    {
        // The carousel's view is added but switched off, so the page stands still beside the other
        // two.
        Place("play-page", x: -520).Add<IMSRotatingBannerView>(carousel => carousel.Enabled = false);
        Place("play-end", x: 380);
        Place("purchase-end", x: -60);
        stage.Step("Replay", () =>
        {
            MissionController.Instance.RaiseShowAdHocBanner();
            stage.Host.Run(5);
        });
        stage.Step("The next stage", () => stage.Host.Run(2));

        Node Place(string name, float x)
        {
            var place = new Node(stage.Root, name) { X = x };
            var bundle = new MessageBundle($"Messages/missions/{name}.bundle");
            // The place owns the bundle: it is released when the node ends, not after loading, as
            // the banner lives on what was loaded.
            place.AtEnd(bundle.Dispose);
            // Without a template nothing opens, and the scene then stays incomplete, because its
            // third banner is missing.
            bundle.Load((template, _) => template?.Open(new Node(place, "Slide")));
            return place;
        }
    }
}

/// <summary>What the base of the open-table popups can do for them: hats over one to three tables.</summary>
public sealed class OpenTableHatsScene : GalleryScene
{
    public override string? Player => SamplePlayer.Device;

    public override void Build(Stage stage)
    {
        // The two inactive nodes are the places for the hats. Plates of 340 with gaps of 40 stand
        // 380 apart, at -380, 0 and 380, so the node for tables 1 and 2 lies halfway between them
        // at -190, and that for table 3 at 380.
        var popup = stage.OpenText("OpenTableHats", """
            <Popup title="Pick a table" size="1240 720" view="IMSOpenTablePopup">
              <Row name="Content" y="100" gap="40">
                <Plate size="340 380"><Text style="points">500</Text></Plate>
                <Plate size="340 380"><Text style="points">1K</Text></Plate>
                <Plate size="340 380"><Text style="points">5K</Text></Plate>
              </Row>
              <Node name="1-2" x="-190" y="-170" active="false"/>
              <Node name="3" x="380" y="-170" active="false"/>
            </Popup>
            """).Get<IMSOpenTablePopup>()!;
        // The index counts from 0 while the nodes' names count from 1: index 0 with length 2
        // covers tables 1 and 2, and index 2 with length 1 covers table 3.
        popup.PutCorrectHat(index: 0, contestLength: 2, SampleContests.Live());
        popup.PutCorrectHat(index: 2, contestLength: 1, SampleContests.Live(id: 413, rank: 3, pool: 1_264_000));
    }
}
