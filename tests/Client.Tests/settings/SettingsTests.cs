using cardGames.controllers;
using cardGames.models;
using common;
using LocalServer;
using rummy.views;

namespace Client.Tests;

public sealed class SettingsTests : IDisposable
{
    private readonly GameRun run = new();
    private readonly LocalDataController settings;

    public SettingsTests() => settings = LocalDataController.instance;

    public void Dispose() => run.Dispose();

    [Theory]
    [InlineData("late", 5, 2, 2)]
    [InlineData("failed", 5, 5)]
    [InlineData("successful", 2, 2)]
    public void ListenersHearOfEveryReportAndReadsNeverFail(string fetch, params int[] values)
    {
        run.Settings.Values["Some_Key"] = "2.5";
        if (fetch != "late")
            run.Settings.Arrive(fetch == "successful");
        var read = new List<int>();
        settings.AddRemoteSettingsLoadedListener(() => read.Add(settings.GetSettingAsInt("Some_.Ke-y", 5)));
        Assert.Equal(values[..1], read);
        if (fetch == "late")
            run.Settings.Arrive();
        bool? reported = null;
        settings.LoadRemoteConfig(success => reported = success);
        Assert.True(reported);
        Assert.Equal(values, read);
        Assert.Equal("none", settings.GetSetting("Missing", "none"));
    }

    [Theory]
    [InlineData("true", true)]
    [InlineData("false", false)]
    public void SettingsThatArriveInTheirHeadStartReachTheListeners(string backButtonClosing, bool closes)
    {
        run.Dispose();
        using var early = new GameRun(start: false);
        rummy.Game.Start(early.Host, early.Platform);
        early.Host.Scenes.Load(rummy.GameScenes.Lobby);
        var presses = 0;
        AndroidBackButtonListener.Instance.BackButtonClicked += () => presses++;
        void GoBack()
        {
            early.Host.Input.KeyDown(Engine.KeyCode.Escape);
            early.Host.Step(.01);
        }
        early.Host.Run(.5);
        early.Settings.Values["BackButtonClosing"] = backButtonClosing;
        early.Settings.Arrive();
        GoBack();
        Assert.Equal(0, presses);
        Assert.Contains("Back button click detected", LoggerController.Instance.GetListLog());
        early.Host.Run(.6);
        GoBack();
        Assert.Equal(closes, presses == 1);
        // The login has gone on to the avatar files, and there is no server.
        early.Host.TakeErrors();
    }

    [Theory]
    [InlineData(FaultKind.Cut)]
    [InlineData(FaultKind.Delay)]
    public void SettingsThatTheStartHasMissedHoldAllTheSame(FaultKind fault)
    {
        run.Dispose();
        using var world = new TestWorld();
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Backend.Visit(game.Do(() => ModelManager.Instance.GetUser()!.GetID()), visit => visit.Player.Level = 4);
        game.Dispose();
        world.Faults.Add(new(Target.Web("/settings/*"), fault) { Times = 1, Seconds = 9 });
        game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(8);
        // Missions open at level 3, and by the client's own default at level 6.
        Assert.False(game.Host.Root.GetBelow<LobbyFooterView>()!.MissionsHolder.Get<LobbyButtonFace>()!.lockedImage.Active);
        Assert.Contains("My code", SocialController.Instance.InviteBody);
        Assert.True(LocalDataController.instance.IsSettingsLoaded);
    }

    [Fact]
    public void ValuesAreReadAsWhatIsAskedFor()
    {
        run.Settings.Arrive();
        (run.Settings.Values["a"], run.Settings.Values["b"], run.Settings.Values["c"]) = ("3.5", "true", """{"Weight": 4}""");
        Assert.Equal((4, 3.5, true), (settings.GetSettingAsInt("a", 0), settings.GetDouble("a", 0), settings.GetSettingAsBool("b", false)));
        Assert.Equal(4, settings.GetSerializedObject("c", new Weights(1)).Weight);
        Assert.Equal(1, settings.GetSerializedObject("b", new Weights(1)).Weight);
    }

    private sealed record Weights(int Weight);
}
