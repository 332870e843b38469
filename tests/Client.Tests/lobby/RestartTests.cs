using cardGames.models;
using cardGames.views.popups;
using common;
using common.comm;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;
using static Client.Tests.LiveMatch;

namespace Client.Tests;

/// <summary>The program is closed and started again. The player makes no choice: the login alone leads him to where the server has him.</summary>
public sealed class RestartTests : IDisposable
{
    /// <summary>Its lobby doesn't know the table of the match, and must ask for it.</summary>
    private const string AnotherBrand = "brisko";

    private readonly TestWorld world = new(seed: 5);
    private TestGame game = null!;
    private int searches;

    public RestartTests()
    {
        world.Backend.Get<Matchmaking>().PlayerSeat = "W";
        world.Backend.Get<Tables>().OpponentChats = false;
        // A newcomer is still led to his first table, but is dealt these cards in place of a lesson.
        world.Backend.Get<Settings>().Set("FtueKillSwitch", true);
        world.Backend.Get<Tables>().Prepare("short-deck", "passes");
    }

    private static RummySitAndGoMatch FirstTable => RummyModelManager.Instance.GetSingleRummyMatch("111")!;

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData("newcomer")]
    [InlineData(SamplePlayer.Device)]
    public void EveryStateOfAMatchSurvivesARestart(string device)
    {
        var isFirstMatch = device == "newcomer";
        var matchmaking = world.Backend.Get<Matchmaking>();
        matchmaking.OpponentAfterSeconds = -1;
        Start(device);
        var coins = CoinsOnServer();
        SearchUnless(isFirstMatch);
        world.Run(3);
        Assert.True(GameServerManager.Instance.IsConnected);

        // A search ends with its connection, and has cost nothing.
        matchmaking.OpponentAfterSeconds = 1;
        Start(device);
        Assert.Equal((null, coins, isFirstMatch ? 1 : 0), (game.MatchOnServer(), CoinsOnServer(), searches));
        SearchUnless(isFirstMatch);
        world.RunUntil(() => game.MatchOnServer() != null);
        var gameId = game.MatchOnServer()!.GameId;
        coins = CoinsOnServer();

        // The first of these restarts comes while the search still greets the opponent, and the second at the table.
        foreach (var state in (MatchState[])[MatchState.Pass, MatchState.Pass, MatchState.Play, MatchState.BetweenRounds])
        {
            world.RunUntil(() => game.MatchOnServer()!.State == state, gameSeconds: 120, $"the state {state}");
            Start(device);
            AssertBackAtTable(gameId);
            Assert.Equal((state, 0, coins), (state, searches, ModelManager.Instance.GetUser()!.GetCoins()));
            TableRobot.Add<GinRobot>();
        }

        Controller.SendQuitGameCommand();
        world.RunUntil(() => game.MatchOnServer()!.State == MatchState.GameOver);
        Start(device);
        world.Run(3);
        Assert.Equal((true, 0, CoinsOnServer()), (IsInLobby, searches, ModelManager.Instance.GetUser()!.GetCoins()));
    }

    [Theory]
    [InlineData("newcomer")]
    [InlineData(SamplePlayer.Device)]
    public void WithoutItsTableTheMatchIsFoundByTheNextTapOnATile(string device)
    {
        Start(device);
        SearchUnless(device == "newcomer");
        world.RunUntil(() => Surface != null);
        var gameId = game.MatchOnServer()!.GameId;
        var coins = CoinsOnServer();
        world.Faults.Add(Fault.Error(Target.Command("getTable"), 1, times: 1));

        Start(device, AnotherBrand);
        world.RunUntil(() => Message != null && IsInLobby);
        Assert.Equal(("Cannot reconnect to running game", 0), (Message, searches));
        game.Host.TakeErrors();

        game.Press("OK");
        LobbyController.Instance.ConnectToTable(RummyModelManager.Instance.GetSingleRummyMatch("1101"));
        AssertBackAtTable(gameId);
        Assert.Equal(coins, CoinsOnServer());
    }

    [Theory]
    [InlineData("command:getTable", "Cannot reconnect to running game")]
    [InlineData(Target.Connect, "Cannot connect to server")]
    public void AMatchThatCannotBeReachedIsFoundAgainWithoutAPress(string unreachable, string message)
    {
        Start("newcomer");
        world.RunUntil(() => Surface != null);
        var gameId = game.MatchOnServer()!.GameId;
        world.Faults.Add(unreachable == Target.Connect ? Fault.Missing(unreachable) : Fault.Error(unreachable, 1));

        Start("newcomer", AnotherBrand);
        world.RunUntil(() => Message == message && IsInLobby, gameSeconds: 120);
        game.Host.TakeErrors();
        world.Faults.Clear();
        game.Press("OK");
        AssertBackAtTable(gameId);
    }

    /// <summary>The table's scene may take a weak machine several seconds. The way back neither ends there nor speaks of a lost connection.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AMachineThatIsSlowToShowTheTableLeadsToItAllTheSame(bool isMinimised)
    {
        Start(SamplePlayer.Device);
        SearchUnless(false);
        world.RunUntil(() => Surface != null);
        Start(SamplePlayer.Device);
        world.RunUntil(() => Surface != null);

        game.Host.SetMinimised(isMinimised);
        world.Skip(TimeSpan.FromSeconds(4));
        game.Host.SetMinimised(false);

        world.RunUntil(() => Surface!.HandView.NumOfCardsInHand > 0, gameSeconds: .5);
        Assert.IsNotType<DisconnectedPopup>(PopupManager.Instance.GetOpenPopup);
    }

    private static void SearchUnless(bool isSearchingAlready)
    {
        if (!isSearchingAlready)
            LobbyController.Instance.ConnectToTable(FirstTable);
    }

    private long CoinsOnServer() => world.Backend.Visit(PlayerId, visit => visit.Player.Coins);

    /// <summary>Closes the program if it runs, and steps a new one to the end of its login.</summary>
    private void Start(string device, string brand = "kavrels")
    {
        game?.Dispose();
        game = world.Launch(device, brand);
        searches = 0;
        SearchingForPlayerPopup? last = null;
        game.Host.Root.Add<Watcher>().EachStep = () =>
        {
            if (PopupManager.Instance.GetOpenPopup is not SearchingForPlayerPopup search || search == last)
                return;
            last = search;
            searches++;
        };
        world.RunUntil(() => ModelManager.Instance.GetUser() != null && !LobbyController.Instance.IsLoggingIn);
        world.Step(TestWorld.Frame);
    }

    private void AssertBackAtTable(string gameId)
    {
        world.RunUntil(() => Surface != null && Model?.Game_id == gameId && !Controller.IsInReconnect && !PopupManager.Instance.IsPopupShown, what: "the table");
        world.RunUntil(() => game.MatchOnServer()!.State != MatchState.BetweenRounds && game.DifferenceFromServer() == null, what: "the server's cards");
    }

    private sealed class Watcher : Engine.Component
    {
        public Action EachStep { get; set; } = null!;

        protected override void OnUpdate() => EachStep();
    }
}
