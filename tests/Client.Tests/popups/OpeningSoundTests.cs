using cardGames.views.popups;
using common;
using common.controllers;
using LocalServer;

namespace Client.Tests;

public sealed class OpeningSoundTests
{
    private const double SecondsOfOpening = .5;

    /// <summary>What has an opening of its own is not heard together with the sound of all popups.</summary>
    [Fact]
    public void AFeaturesPopupOpensWithOneSound()
    {
        using var world = new TestWorld(seed: 7);
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        foreach (var (button, sound) in new[] { ("Piggy", "piggy-sign"), ("DailyBonus", "daily-appears"), ("Quests", "grand-opening"), ("Album", "album-open") })
        {
            PopupManager.Instance.RemovePopups();
            world.Run(3);
            game.Press(button);
            var heard = new HashSet<string>();
            for (var seconds = 0.0; seconds < SecondsOfOpening; seconds += TestWorld.Frame)
            {
                world.Step();
                heard.UnionWith(game.Host.Sound.Sounds.Where(playing => playing.Volume > 0).Select(playing => playing.Clip.Name));
            }
            // The click is the button's, and music is none of these.
            Assert.Equal([$"cues/{sound}"], heard.Where(name => name.StartsWith("cues/") && name != "cues/button"));
            if (button is not ("Quests" or "Album"))
                continue;
            // A tune doesn't ring on when the popup has gone.
            PopupManager.Instance.HidePopup();
            world.Run(.5);
            Assert.DoesNotContain(game.Host.Sound.Sounds, playing => playing.Clip.Name == $"cues/{sound}");
        }
    }

    /// <summary>The popup before it is still closing when a prize is ready.</summary>
    [Fact]
    public void APrizeIsHeardWhenItsPopupIsSeen()
    {
        using var world = new TestWorld(seed: 7);
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        PopupManager.Instance.RemovePopups();
        world.Run(3);
        CashierController.Instance.BuyPackage("1", default);
        world.Run(1);
        game.Press("Pay");
        RunUntilHeard("purchase");
        Assert.True(PopupManager.Instance.GetOpenPopup is PurchasePopup { Node.IsActive: true });

        game.Press("OK");
        world.Run(2);
        game.Press("Missions");
        RunUntilHeard("mission-moves-on");
        Assert.True(PopupManager.Instance.GetOpenPopup is DailyMissionPopup { HasEntered: true });

        void RunUntilHeard(string sound) => world.RunUntil(() => game.Host.Sound.Sounds.Any(playing => playing.Clip.Name == "cues/" + sound), gameSeconds: 5);
    }
}
