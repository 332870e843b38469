using cardGames.models;
using cardGames.views.popups;
using common;
using LocalServer;
using rummy.views;

namespace Client.Tests;

/// <summary>The piggy's first appearance, after a real match.</summary>
public sealed class PiggyUnlockTests
{
    [Fact]
    public void TheMatchThatBringsItsLevelAnnouncesThePiggyWhichCanThenBeOpened()
    {
        using var world = new TestWorld(seed: 5);
        var settings = world.Backend.Get<Settings>();
        settings.Set("TransitionSceneActive", false);
        settings.Set("MinPiggyLevel", 21);
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        PopupManager.Instance.RemoveAllPopups();
        game.Press("Piggy");
        Assert.EndsWith("reach Level 21!", Assert.IsType<MessagePopup>(PopupManager.Instance.GetOpenPopup).Message);
        game.Press("OK");

        world.Backend.Get<Rewards>().AlmostLevelUp(ModelManager.Instance.GetUser()!.GetID());
        world.Backend.Get<Tables>().Prepare("knock");
        GinRobot.SitDown(game, game.FetchTable(Rooms.Tables.First(table => table is { Game: "G", World: 1, Rounds: 1 })));
        var announcements = new HashSet<PopupBase>();
        for (var step = 0; step < 2000 && game.Host.Root.GetBelow<EndGameUserControls>() is not { Node.IsActive: true }; step++)
        {
            world.Step(.1);
            if (OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>() == null || PopupManager.Instance.GetOpenPopup is not { IsClosing: false } popup)
                continue;
            if (popup is PiggyUnlockedPopup)
                announcements.Add(popup);
            PopupManager.Instance.HidePopup(popup);
        }

        Assert.Single(announcements);
        game.Press("Piggy");
        Assert.Equal("it's time", Assert.IsType<PiggyPopup>(PopupManager.Instance.GetOpenPopup).title.Content);
    }
}
