/*
 * Shows the mission strip on a sample table and in the first round of real matches.
 * TableStripScene builds the table first, then delivers messages and starts the strip, and its
 * steps start it again through SetUp for other mission types and sides. The match scenes differ
 * only in their table and brand. All of them lower the missions' bets in Prepare, so that the
 * table counts whatever its stake.
 */
using cardGames;
using cardGames.models;
using cardGames.views;
using Gallery.rewards;
using Gallery.table;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Gallery.missions;

/// <summary>The strip at a Gin table, with the daily challenge and the banner of an ad-hoc mission.</summary>
public sealed class TableStripScene : SampleTableScene
{
    public override void Prepare(TestGame game)
    {
        base.Prepare(game);
        // Comes after the base's preparation, since it changes missions that the player must
        // already hold.
        game.CountEveryTable();
    }

    public override void Build(Stage stage)
    {
        var game = stage.Game;
        var table = new SampleTable(stage.Root);
        table.Refresh(GameState.Play, RummyGameState.PlayerTurnDiscard);
        game.GiveSample("");
        var strip = TableBannerView.Instance!;
        strip.Init(isFromLoseFocus: false);
        // The banner arrives with the messages, so the scene is complete only once it lies below
        // the strip.
        stage.IsComplete = () => strip.Node.GetBelow<AdHocMissionInGameBannerView>() != null;
        stage.Step("Open the panel", strip.dailyMissionInGameView.Button_OnClick);
        stage.Step("Open the banner", () =>
        {
            strip.Node.GetBelow<AdHocMissionInGameBannerController>()?.ShowTooltip();
            strip.dailyMissionInGameView.CloseIfOpen();
        });
        stage.Step("With friends", () => SetUp(Mission.MissionTypes.PWF, isTopBanner: true));
        stage.Step("At the left side", () =>
        {
            SetUp(Mission.MissionTypes.Standard, isTopBanner: false);
            strip.EndGame();
        });
        stage.Step("After the match", () =>
        {
            SetUp(Mission.MissionTypes.Standard, isTopBanner: true);
            // Finishes the first daily challenge and brings the play mission's first to a progress
            // of 1. Both are fetched after the strip was set up and before the match ends, so the
            // strip goes from old to new progress.
            game.SetProgress(MissionKind.Daily, order: 1);
            game.SetProgress(MissionKind.PlayOnly, order: 1, progress: 1);
            table.Refresh(GameState.GameOver, RummyGameState.EndGame);
            new SampleEnd(EndAs.Win).Show(table.Model);
            stage.Host.Run(16);
        });

        void SetUp(Mission.MissionTypes type, bool isTopBanner)
        {
            MissionController.Instance.SetCurrMissionType(type);
            strip.isTopBanner = isTopBanner;
            // Type and side are set before this call, so that the strip starts with both.
            strip.Init(isFromLoseFocus: false);
        }
    }
}

/// <summary>The first round of a real match that counts for the missions, in which the panel opens by itself.</summary>
public abstract class StripInMatchScene(TableOffer offer) : PlayedTableScene(offer)
{
    public override void Prepare(TestGame game)
    {
        base.Prepare(game);
        game.CountEveryTable();
    }
}

public sealed class StripAtContractScene() : StripInMatchScene(TestTables.Rummy51)
{
    public override string Brand => "brisko";
}

public sealed class StripAtTilesScene() : StripInMatchScene(TestTables.Tiles)
{
    public override string Brand => "tessora";
}
