using cardGames;
using cardGames.controllers;
using cardGames.models;
using cardGames.views.popups;
using common;
using Engine;
using Gallery.quests;
using Gallery.topicals;
using LocalServer;
using rummy.controllers;

namespace Client.Tests;

/// <summary>The testers' panel of the sample player, on the real server.</summary>
public sealed class QAAdminPanelTests : IDisposable
{
    // Tab, field = text, button. Each changes what the server keeps of the player.
    private static readonly string[] changes =
    [
        "General, Level = 31, Set level", "General, Coins = 77.9, Set coins", "General, Games = 6, Set games", "General, GamesAndLevel = 7, Games and level",
        "General, Gps = 5, Set GPS", "General, Uvs = 4, Set UVS", "Ads, , Remove adverts",
        "Avatar, itemID_input = 4105, Add item", "Avatar, itemID_input = 4102, Remove item",
        "Albums, , Set empty", "Albums, , Set nearly full", "Albums, , Set full", "Albums, , Album nearly full", "Albums, , Album full", "Albums, , Album awarded", "Albums, , Album empty",
        "Albums, numOfPacksInput = 2, Give packs", "Albums, numOfPacksInput = 1, Give wild cards", "Albums, , Take packs",
        "Albums, numOfKavrelsInput = 9, Give kavrels", "Albums, , Set gifts",
        "Missions, , Complete the challenge", "Missions, , Complete the mission", "Missions, , Set", "Quests, , Go to this stage", "Quests, , Reset all quests",
    ];

    private TestWorld world = new();
    private TestGame game = null!;
    private int logins;

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    private static string? ShownMessage => (Popups.GetOpenPopup as AutoMessagePopup)?.Node.GetBelow<Text>()!.Content;

    private static int PlayerId => ModelManager.Instance.GetUser()!.GetID();

    private string StateOnServer => File.ReadAllText(Path.Combine(world.Backend.Folder, "state", $"player-{PlayerId}.json"));

    public void Dispose() => world.Dispose();

    [Fact]
    public void EveryButtonChangesThePlayerOnTheServerAndLogsInAgain()
    {
        Join();
        foreach (var change in changes)
        {
            var (state, before) = (StateOnServer, logins);
            Press(change);
            world.Run(.2);
            Assert.True(StateOnServer != state, $"'{change}' has changed nothing.");
            Assert.True(logins == before + 1 || change.StartsWith("Ads"), $"'{change}' has logged in {logins - before} times.");
        }
        Assert.Equal((4, 7), world.Backend.Visit(PlayerId, visit => (visit.Player.Of<Profiles.State>().Uvs, visit.Player.Of<Profiles.State>().Games["G"])));
    }

    [Fact]
    public void WithoutTestModeEveryChangeIsRefused()
    {
        world.Dispose();
        world = new(configure: options => options with { IsTestMode = false });
        Join();
        var state = StateOnServer;
        foreach (var change in changes)
        {
            Press(change);
            world.Run(.2);
            Assert.True(StateOnServer == state, $"'{change}' was obeyed.");
        }
        Assert.Equal(0, logins);
        Assert.Equal(changes.Length, game.Host.TakeErrors().Count(line => line.Text.Contains("failed to", StringComparison.OrdinalIgnoreCase)));
    }

    [Fact]
    public void TheTimedEventThatRunsIsChangedAndWithoutOneNothingIsSent()
    {
        Join();
        var state = StateOnServer;
        foreach (var change in new[] { "Events, Given = 5, Give points", "Events, , Points to 0", "Events, , Begin anew", "Events, , First-time help" })
            Press(change);
        world.Run(.2);
        Assert.Equal((state, 0), (StateOnServer, logins));

        game.BeginEvent(points: 10);
        var points = new List<long>();
        foreach (var change in new[] { "Given = 5, Give points", "Balance = 40, Set points", "Balance = 4x, Set points", ", Points to 0", "Given = 5, Give points", ", Begin anew" })
        {
            Press("Events, " + change);
            world.Run(.2);
            points.Add(game.Change(_ => { }).Points);
        }
        Assert.Equal([15, 40, 40, 0, 5, 0], points);

        world.Faults.Add(Fault.Error(Target.Command("admin/topicalactivity/*"), 9, times: 1));
        ServerPlayerStateController.Instance.Set("Topical_FTUE_Shown", 1);
        Press("Events, , First-time help");
        world.Run(.2);
        Assert.Equal(0, ServerPlayerStateController.Instance.GetInt("Topical_FTUE_Shown", -1));
        Assert.Contains("error number: 9", Assert.Single(game.Host.TakeErrors()).Text);
    }

    [Fact]
    public void AnEventOfChestsIsChangedToo()
    {
        Join();
        game.BeginChestEvent(keys: 10, hearts: 50);
        var keys = new List<long>();
        foreach (var change in new[] { "Given = 5, Give points", "Balance = 40, Set points", ", Points to 0", "Given = 5, Give points", ", Begin anew" })
        {
            Press("Events, " + change);
            world.Run(.2);
            keys.Add(game.FetchChestEvent().TopicalPoints);
        }
        Assert.Equal([15, 40, 0, 5, 0], keys);
    }

    [Fact]
    public void OddInputIsSentAfterAWarningOrRefusedAsItsFieldSays()
    {
        Join();
        var lines = new List<string>();
        game.Host.Log.Written += line => lines.Add(line.Text);
        Press("General, Coins = 0, Set coins");
        Press("Albums, numOfPacksInput = 0, Give packs");
        world.Run(.5);
        Assert.Equal("number of packs needs to be at least 1\n", ShownMessage);
        game.Do(() => QAAdminPanelController.Instance.ProgressStageForQuest(7, -1));
        world.Run(.2);
        Assert.Equal(0, world.Backend.Visit(PlayerId, visit => visit.Player.Coins));
        Assert.Contains(lines, line => line.Contains("attempting to set balance to 0 which is probably a mistake"));
        Assert.Contains("id 7 to negative stage -1", Assert.Single(game.Host.TakeErrors()).Text);

        // No whole number: the panel stays open, and nothing is sent.
        Press("General, Level = 4x, Set level");
        Assert.IsType<QAAdminPanelPopup>(Popups.GetOpenPopup);
        world.Skip(TimeSpan.FromDays(1));
        Press("Missions, , Set");
        world.Run(.7);
        Assert.StartsWith("Current mission just finished", ShownMessage);
    }

    [Fact]
    public void AdvertsReportTheirEndInUtc()
    {
        Join();
        var panel = OpenTab("Ads").Get<QAAdminPanelPopup_Ads>()!;
        panel.GetAdsRemovalData();
        world.Run(.2);
        Assert.Equal("Status: Ads disabled till 01/01/1970 00:00:00 GMT", panel.m_message.Content);
        panel.RemoveAds();
        world.Run(.2);
        panel.GetAdsRemovalData();
        world.Run(.2);
        Assert.Equal("Status: Ads disabled for forever", panel.m_message.Content);
        panel.m_testMode = true;
        panel.GetAdsRemovalData();
        Assert.Equal("Status: Ads disabled till 02/02/2022 18:33:00 GMT", panel.m_message.Content);
    }

    [Fact]
    public void PlayersFindNeitherPanelNorPicker()
    {
        game = world.Join(SamplePlayer.Device);
        game.LogIn();
        game.Do(Popups.ShowQA_AdminPanel);
        Assert.Null(Popups.GetOpenPopup);
        var tools = game.Do(() => game.Host.Templates.Open<DevModePanel>(game.Host.Root));
        tools.Toggle();
        world.Step();
        Assert.False(tools.m_environments.Node.IsActive);
    }

    [Fact]
    public void AnotherEnvironmentAndASuccessfulChangeRunTheLobbysWholeLogin()
    {
        game = world.Launch(SamplePlayer.Device, configure: platform => platform with { IsTester = true }).RunToLobby();
        var tools = game.Do(() => game.Host.Templates.Open<DevModePanel>(game.Host.Root));
        game.Do(tools.Toggle);
        world.Step();
        Assert.Equal("Current Env: Staging", tools.m_environments.m_currentEnvText.Content);
        game.Do(tools.m_environments.btn_Env3Click);
        Assert.False(LobbyController.Instance.IsLoggingIn);
        foreach (var choose in new Action[] { tools.m_environments.btn_Env4Click, tools.m_environments.btn_Env3Click })
        {
            game.Do(choose);
            Assert.True(LobbyController.Instance.IsLoggingIn);
            game.RunToLobby();
        }
        game.Do(tools.ShowAdminPanel);
        world.Run(.5);
        Press("General, Level = 44, Set level", opens: false);
        world.RunUntil(() => LobbyController.Instance.IsLoggingIn);
        game.RunToLobby();
        Assert.Equal(44, ModelManager.Instance.GetUser()!.GetLevel());
    }

    [Theory]
    [InlineData("Games = 5, Set games", 0)]
    [InlineData("GamesAndLevel = 6, Games and level", 1)]
    public void FewGamesBringTheRulesBack(string change, int shown)
    {
        Join();
        ServerPlayerStateController.Instance.Set("FTUEMaxRounds", 1);
        Press("General, " + change);
        Assert.Equal(shown, ServerPlayerStateController.Instance.GetInt("FTUEMaxRounds", -1));
    }

    [Fact]
    public void WithoutAppleTokensTheirButtonSaysSo()
    {
        Join();
        var tab = OpenTab("General").Get<QAAdminPanelPopup_General>()!;
        tab.DisplayIOSAuthTokens();
        world.Run(.5);
        Assert.Equal("Nobody has signed in with Apple on this device.", (Popups.GetOpenPopup as MessagePopup)?.Message);
    }

    private void Join()
    {
        game = world.Join(SamplePlayer.Device, configure: platform => platform with { IsTester = true });
        game.LogInWithAlbums();
        game.BeginQuest(QuestKind.Original);
        QAAdminPanelController.Instance.LoginOnSuccess = () => logins++;
    }

    private Node OpenTab(string name)
    {
        Popups.RemovePopups();
        game.Do(Popups.ShowQA_AdminPanel);
        return ChooseTab(name);
    }

    private Node ChooseTab(string name)
    {
        var panel = (QAAdminPanelPopup)Popups.GetOpenPopup!;
        game.Do(() => panel.Node.Find("Tabs")!.AllBelow<Toggle>().First(tab => tab.Caption == name).Click());
        return panel.panels[panel.openPanelIndex];
    }

    /// <param name="change">The tab, a field with its text, and the button.</param>
    private void Press(string change, bool opens = true)
    {
        var parts = change.Split(", ");
        var tab = opens ? OpenTab(parts[0]) : ChooseTab(parts[0]);
        // The sets of an album come from the server.
        world.Run(.1);
        if (parts[1].Split(" = ") is [var field, var text])
            tab.Find(field)!.GetBelow<TextField>()!.Text = text;
        game.Do(() => tab.AllBelow<Button>().First(button => button.GetType() == typeof(Button) && button.Caption == parts[2]).Click());
    }
}
