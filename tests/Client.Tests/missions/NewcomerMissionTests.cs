using cardGames.models;
using cardGames.views;
using common;
using common.ims.views;
using Engine;
using Gallery.missions;
using LocalServer;
using rummy.controllers;
using rummy.utils;
using rummy.views;
using rummy.views.popups;

namespace Client.Tests;

public sealed class NewcomerMissionTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;

    public NewcomerMissionTests()
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        game = world.Launch("newcomer").RunToLobby();
        TableRobot.Add<GinRobot>().ThinkingTime = 0;
    }

    private static PopupManager Popups => PopupManager.Instance;

    private static int Level => ModelManager.Instance.GetUser()!.GetLevel();

    private static int? StagesInPopup => Popups.Node.GetBelow<ChallengesContainerView>(onlyActive: true)?.challengesContainer.Length;

    private static bool HasMarkedTables => LobbyMainPanelView.Instance!.MatchViews.Any(tile => tile.dailyMissionIcon.IsActive);

    private DailyMissionLobbyFTUE_Overlay? Pointer => game.Host.Root.GetBelow<DailyMissionLobbyFTUE_Overlay>();

    public void Dispose() => world.Dispose();

    [Fact]
    public void LevelThreeOpensTheDailyMissionsAndLevelFiveBringsStages()
    {
        PlayUntilBackInLobby();
        while (Level < 3)
        {
            Assert.Equal((null, false), (Pointer, HasMarkedTables));
            game.Host.Click(LobbyFooterView.Instance!.MissionsHolder);
            Assert.StartsWith("CONTENT LOCKED", Assert.IsType<MessagePopup>(Popups.GetOpenPopup).Message);
            ClosePopups();
            LobbyController.Instance.ConnectToTable(game.FetchTable(TestTables.SingleRound));
            PlayUntilBackInLobby();
        }
        Assert.Equal((0, true), (SampleMissions.Held(MissionKind.Daily).GetChallenges[0].Progress, HasMarkedTables));
        var button = LobbyFooterView.Instance!.MissionsHolder;
        Assert.Equal(button.CanvasBounds.MidX, Pointer!.m_mask.CanvasBounds.MidX, tolerance: 1);
        Assert.Equal(button.CanvasBounds.MidY, Pointer.m_mask.CanvasBounds.MidY, tolerance: 1);

        game.Press("Show me");
        world.Run(1);
        Assert.True(Assert.IsType<RummyDailyMissionPopup>(Popups.GetOpenPopup).m_ftueOverlay.Active);
        game.Press("Next");
        world.Run(1);
        game.Press("Play");
        world.Run(1);
        Assert.Equal((null, false), (Pointer, Popups.IsPopupShown));

        LogInAgain();
        ClosePopups();
        Assert.Null(Pointer);
        game.Host.Click(LobbyFooterView.Instance!.MissionsHolder);
        world.Run(1);
        Assert.False(Assert.IsType<RummyDailyMissionPopup>(Popups.GetOpenPopup).m_ftueOverlay.Active);
        ClosePopups();

        world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit =>
        {
            visit.Player.Level = Missions.AdHocLevel - 1;
            visit.Player.Experience = Levels.Threshold(visit.Player.Level) - 1;
        });
        LobbyController.Instance.ConnectToTable(game.FetchTable(TestTables.SingleRound));
        PlayUntilBackInLobby();
        Assert.Equal(1, SampleMissions.Held(MissionKind.Daily).GetChallenges[0].Progress);

        // The server sends no popup after a level-up that opens something, so the offer comes with the next login.
        LogInAgain();
        world.Run(2);
        Assert.Equal(3, StagesInPopup);
        ClosePopups();

        var carousel = game.Host.Root.GetBelow<IMSRotatingBannerView>(onlyActive: true)!;
        world.RunUntil(() => carousel.m_curr.GetBelow<AdHocMissionEndGameBannerView>() != null);
        Assert.Equal("1/3", carousel.m_curr.GetBelow<AdHocMissionEndGameBannerView>()!.stagesProgress.Content);
        game.Host.Click(carousel.Node);
        world.Run(2);
        Assert.Equal(3, StagesInPopup);
    }

    private void LogInAgain()
    {
        LobbyController.Instance.ShowWelcomeOverlay();
        game.RunToLobby();
    }

    private void PlayUntilBackInLobby()
    {
        world.RunUntil(() => AsyncSceneLoader.Instance.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Game);
        for (var second = 0; AsyncSceneLoader.Instance is not { CurrentScene: BaseAsyncSceneLoader.ActiveScene.Lobby, IsLoading: false }; second++)
        {
            Assert.True(second < 900, $"The match is stuck under {Popups.GetOpenPopup}, and the server has {game.MatchOnServer()}.");
            for (var step = 0; step < 20; step++)
                world.Step(.05);
            if (Popups.GetOpenPopup is OverlayTableUnlocked unlocked)
                unlocked.ButtonClicked();
            else if (game.Host.Root.GetBelow<KavrelsEndGameFTUE>() is { } lesson)
                lesson.OnBackButtonClicked();
            else if (game.Host.FindButton("LobbyButton") is { } lobby)
            {
                Assert.Equal(Level >= 3, TableBannerView.Instance!.m_missionParent.IsActive);
                game.Host.Click(lobby.Node);
            }
            else if (game.Host.FindButton("SkipButton") is { } skip)
                game.Host.Click(skip.Node);
        }
        ClosePopups();
    }

    private void ClosePopups()
    {
        for (world.Run(2); Popups.IsPopupShown; world.Run(1))
            Popups.HidePopup();
    }
}
