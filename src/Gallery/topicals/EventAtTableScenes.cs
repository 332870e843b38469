/*
 * Shows how the timed event appears at a table. The scenes derived from EventAtTableScene play a
 * real match: Prepare begins an event with 14 points, and the steps have the server award more or
 * finish the match. GameTopicalPanelViewScene instead puts the panel beside a sample table and
 * calls its methods directly, so its points are made up on the spot and never pass through the
 * server.
 */
using cardGames;
using cardGames.models;
using Gallery.quests;
using Gallery.table;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Gallery.topicals;

/// <summary>A real match that counts for the timed event. Its panel explains itself, and a key brings the points of each award.</summary>
public abstract class EventAtTableScene(TableOffer offer) : PlayedTableScene(offer)
{
    public override void Prepare(TestGame game)
    {
        // The base prepares the game first, because beginning an event needs a player who is
        // logged in.
        base.Prepare(game);
        game.BeginEvent(points: 14);
    }

    public override void Build(Stage stage)
    {
        base.Build(stage);
        stage.Step("The opponent picks up", () => Earn(MomentKind.OpponentPickedUp));
        stage.Step("A gin or hunt", () => Earn(MomentKind.GinOrHunt));
        stage.Step("Wait", () => stage.Host.Run(4));
        stage.Step("What earns points", () =>
        {
            TableBannerView.Instance?.topicalsInGameView.Button_OnClick();
            stage.Host.Run(.5);
        });
        stage.Step("After the match", () =>
        {
            // Ends the match by a win, then runs long enough for what follows it to play out.
            SampleQuests.Win(stage.Game);
            stage.Host.Run(14);
        });

        // Rewards the current player directly on the server, so the moment needn't happen in the
        // match. The client then learns of the points as it would from real play.
        void Earn(MomentKind kind) => stage.Game.World.Backend.Get<TableEvents>().Reward(new(ModelManager.Instance.GetUser()!.GetID(), kind));
    }
}

public sealed class EventAtGinScene() : EventAtTableScene(TestTables.Regular);

public sealed class EventAtContractScene() : EventAtTableScene(TestTables.Rummy51)
{
    public override string Brand => "brisko";
}

public sealed class EventAtTilesScene() : EventAtTableScene(TestTables.Tiles)
{
    public override string Brand => "tessora";
}

/// <summary>The panel for tables that have a place of their own for it, at a sample table whose match counts.</summary>
public sealed class GameTopicalPanelViewScene : SampleTableScene
{
    public override void Prepare(TestGame game)
    {
        base.Prepare(game);
        game.BeginEvent(points: 14);
    }

    public override void Build(Stage stage)
    {
        var events = NewTopicalsController.instance;
        new SampleTable(stage.Root).Refresh(GameState.Play, RummyGameState.PlayerTurnDiscard);
        // Turns the table's own banner off, so that only the panel opened below shows the event.
        TableBannerView.Instance!.TurnOff();
        var panel = stage.Open<GameTopicalPanelView>();
        panel.Node.Position = new(560, -190);
        Begin();
        // Hands the panel a ready balance, 30 points towards a threshold of 36, so the stage isn't
        // yet full.
        stage.Step("Points", () => panel.AddTopicalPoints(new() { GameEventId = 3, TopicalPointsBalance = 30, StageThreshold = 36 }));
        stage.Step("Open or close", panel.ButtonPanelClicked);
        stage.Step("After the match", () =>
        {
            panel.PlayEndGameFlow(events.CurrentlyActiveTopical, skipping: false);
            stage.Host.Run(4);
        });
        stage.Step("Begin again", Begin);

        // Used both at the start and by the last step. It passes newGame as true each time, so the
        // panel can be set up again after the end of a match.
        void Begin() => panel.InitPanel(events.CurrentlyActiveTopical, missionPanelPresent: false, newGame: true);
    }
}
