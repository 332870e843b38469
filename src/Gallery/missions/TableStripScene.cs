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
        game.ChangeMissions(mission => mission.Challenges.ForEach(challenge => challenge.Bet = 500));
    }

    public override void Build(Stage stage)
    {
        var game = stage.Game;
        var table = new SampleTable(stage.Root);
        table.Refresh(GameState.Play, RummyGameState.PlayerTurnDiscard);
        game.GiveSample("");
        var strip = TableBannerView.Instance!;
        strip.Init(isFromLoseFocus: false);
        stage.IsComplete = () => strip.Node.GetBelow<AdHocMissionInGameBannerView>() != null;
        stage.Step("Open the panel", () =>
        {
            strip.dailyMissionInGameView.Button_OnClick();
            strip.HandleMissionPanel(show: true);
        });
        stage.Step("Open the banner", () =>
        {
            strip.Node.GetBelow<AdHocMissionInGameBannerController>()?.ShowTooltip();
            strip.HandleMissionPanel(show: false);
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
            strip.Init(isFromLoseFocus: false);
        }
    }
}
