using common;
using common.ims;
using Engine;
using LocalServer;
using rummy.views;
using sideGames;

namespace Client.Tests;

/// <summary>How a machine comes into the lobby and leaves it.</summary>
public sealed class SideGamesTests : SlotRun
{
    private static string Bundle => Target.Content("sideGamesAssets/*");

    private Node Header => Host.Root.GetBelow<LobbyHeaderView>()!.Node;

    [Fact]
    public void TheFirstStartDownloadsWithABarAndTheSecondOpensAtOnce()
    {
        World.Faults.Add(Fault.Delay(Bundle, 2, times: 1));
        var seen = new List<bool>();
        Launcher.OnSideGameBecameVisible += seen.Add;
        Game.StartMachine(SideGames.Slot3);
        seen.Clear();
        World.Run(1);
        Assert.IsType<LoadingAssetPopup>(Popups.GetOpenPopup);
        // Another popup may have come above the bar.
        Popups.ShowMessagePopup("Above", AddMode.ShowAndKeep);
        World.RunUntil(Launcher.IsMiniGameOpen);
        World.Run(1);
        Assert.Equal(("Above", 1), ((Popups.GetOpenPopup as MessagePopup)?.Message, Popups.ActivePopupCount));
        ClosePopups();
        Assert.Equal((false, true), (Host.CanClick(Header.Find("AvatarButton")!), Host.CanClick(Header.Find("DefaultStore")!)));
        Game.Press("BackButton");
        World.Run(.5);
        Assert.True(Host.CanClick(Header.Find("AvatarButton")!));

        Game.StartMachine(SideGames.Slot3);
        for (var steps = 0; steps < 30; steps++)
        {
            World.Step();
            Assert.Null(Popups.GetOpenPopup);
        }
        Game.Do(() => Launcher.StartMiniGame(SideGames.Slot3));
        Assert.True(Launcher.IsMiniGameOpen());
        Assert.Equal([true, false, false, true], seen);
    }

    [Theory]
    [InlineData(FaultKind.Missing, 0)]
    [InlineData(FaultKind.Damage, 0)]
    [InlineData(FaultKind.Delay, 1)]
    public void AfterAFailedOrCancelledDownloadTheNextPressTriesAgain(FaultKind kind, int cancels)
    {
        World.Faults.Add(kind == FaultKind.Delay ? Fault.Delay(Bundle, 3) : new(Bundle, kind));
        Game.StartMachine(SideGames.Slot3);
        World.Run(.7);
        if (cancels > 0)
            Game.Press("Cancel");
        World.Run(5);
        Assert.Equal((false, 0), (Launcher.IsMiniGameOpen(), Popups.ActivePopupCount));
        Assert.True(Host.CanClick(Header.Find("AvatarButton")!));
        World.Faults.Clear();
        Open();
    }

    [Fact]
    public void ADownloadThatIsDamagedOnceIsFetchedAgain()
    {
        World.Faults.Add(Fault.Damage(Bundle, times: 1));
        Open();
    }

    [Theory]
    [InlineData("a session time-out")]
    [InlineData("a login")]
    [InlineData("another scene")]
    [InlineData("a lost session")]
    [InlineData("a login on another device")]
    public void TheMachineClosesWith(string end)
    {
        Open();
        Game.Spin();
        World.Run(1);
        var balance = Coins;
        switch (end)
        {
            case "a session time-out":
                Game.Do(BackgroundController.Instance.ForceSessionTimeout);
                break;
            case "a login":
                Game.Do(() => Launcher.InitSideGames(_ => { }));
                break;
            case "another scene":
                Host.Scenes.Open("Other", SceneContent.From(_ => { }));
                break;
            default:
                AwaitStop();
                if (end == "a lost session")
                    World.Faults.Add(Fault.Error(Target.Web("/api/spinThreeReelsSlot"), 401, times: 1));
                else
                    World.Backend.Get<Accounts>().LogIn(Game.Device);
                Game.Spin();
                break;
        }
        World.Run(3);
        Assert.Equal((false, null), (Launcher.IsMiniGameOpen(), Game.FindMachine()));
        Assert.Null(ModularClass.Inst.SelectedGame);
        if (end is "a lost session" or "a login on another device")
            Assert.Contains("Another device", (Popups.GetOpenPopup as MessagePopup)?.Message ?? "");
    }

    [Fact]
    public void FromLevelEightTheCarouselLeadsToTheMachine()
    {
        Assert.Null(Ims.FindIZoneById("slot-machine"));
        World.Backend.Visit(PlayerId, visit => visit.Player.Level = Slots.MinLevel);
        Game.LogIn();
        var page = Ims.FindIZoneById("slot-machine")!;
        Assert.Equal(page, IMSController.Instance.BannersByLocations["L1"][0]);
        Game.Do(() => Launcher.InitSideGames(_ => { }));
        Assert.Equal(Slots.MinLevel, Launcher.MinCasinoLevel);
        Game.Do(() => Ims.ExecuteAction(page));
        World.RunUntil(Launcher.IsMiniGameOpen);
    }

    [Fact]
    public void ANewVersionIsDownloadedAndAllVersionsCanBeDeleted()
    {
        Open();
        Game.Dispose();
        World.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        World.Backend.Get<Slots>().HasNewVersion = true;
        var next = World.Launch().RunToLobby();
        Assert.Equal("1", Downloaded());
        next.StartMachine(SideGames.Slot3);
        World.RunUntil(Launcher.IsMiniGameOpen);
        Assert.Equal("1 2", Downloaded());
        next.Do(Launcher.DeleteCachedSlot);
        Assert.Equal("", Downloaded());

        string Downloaded() => string.Join(' ', new[] { 1, 2 }.Where(version => next.Host.Bundles.IsHere($"2_Slots3_0_{version}", version: "")));
    }

    [Fact]
    public void VisitsLeaveNothingBehind()
    {
        var leaks = string.Join("\n", Host.FindLeaks(() =>
        {
            Open();
            SpinToEnd(Win);
            World.Run(1);
            Game.Press("BackButton");
            // The lobby has timers of its own.
            for (var steps = 0; steps < 30; steps++)
                World.Step(.1);
        }));
        Assert.True(leaks == "", leaks);
    }
}
