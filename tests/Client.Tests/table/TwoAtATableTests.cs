/*
 * Lets the player meet bob, a second player whose messages the test sends itself, and breaks the
 * line at awkward moments. The constructor brings both to one match and stops when bob has his C2,
 * before the table is on screen. The rematch tests then use AskForRematch, lose messages or
 * connections around bob's yes, and end with AssertRematchIsFound. Faults stay in force until they
 * are cleared or used up.
 */
using cardGames;
using common;
using common.comm;
using Engine;
using LocalServer;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using rummy.utils;
using rummy.views;

namespace Client.Tests;

/// <summary>A player's game against another person, whose messages are written by hand.</summary>
public sealed class TwoAtATableTests : IDisposable
{
    private readonly TestWorld world = new(seed: 5);
    private readonly TestGame game;
    private readonly WirePlayer bob;

    public TwoAtATableTests()
    {
        // A negative time keeps the server from providing an opponent, so only bob can join the
        // player.
        world.Backend.Get<Matchmaking>().OpponentAfterSeconds = -1;
        game = world.Launch(SamplePlayer.Device).RunToLobby();
        PopupManager.Instance.RemoveAllPopups();
        bob = new(world, "bob");
        Controller.StartConnectToTableFlow(game.FetchTable(TestTables.SingleRound), searchingForPlayerPopup: null);
        bob.AskFor(TestTables.SingleRound.Id);
        bob.Await("C2");
    }

    private static GameController Controller => GameController.Instance;

    private static bool IsAtTable => AsyncSceneLoader.Instance is { CurrentScene: BaseAsyncSceneLoader.ActiveScene.Game, IsLoading: false };

    public void Dispose() => world.Dispose();

    [Fact]
    public void AnOpponentWhoGoesBeforeTheTableIsOnScreenIsShownAsGone()
    {
        // The cut comes while the player's table is still being loaded, so the client has to show
        // it on a screen that opens later.
        bob.Cut();

        world.RunUntil(() => IsAtTable && !Controller.GameEnded);

        Assert.Equal(PlayerState.Auto_Play_Disconnect, Controller.currentTable!.GetPlayer(GameController.OPPONENT)!.PlayerState);
    }

    /// <summary>Both have paid, and the server believes that the player is there.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ARematchThatBeginsBehindADeadLineIsFound(bool leavesAtOnce)
    {
        AskForRematch();
        // Only messages to the client are lost. What the client sends still arrives, so the server
        // sees no reason to doubt the player.
        world.Faults.Add(Fault.Silence(Target.ToClient()));
        bob.AnswerRematch(isYes: true);
        world.Run(1);
        // In one case the player is on his way to the lobby when the line returns, and the match
        // must be found from there too.
        if (leavesAtOnce)
            EndGameController.Instance.ReturnToLobby();
        world.Run(3);
        world.Faults.Clear();

        AssertRematchIsFound();
    }

    /// <summary>All attempts to restore the connection fail before the line is back.</summary>
    [Fact]
    public void ARematchThatBeginsBeforeALongOutageIsFound()
    {
        AskForRematch();
        var answers = new List<(int Seat, bool IsYes)>();
        EndGameController.Instance.OnRematchAnswer += (seat, isYes) => answers.Add((seat, isYes));
        world.Faults.Add(Fault.Silence(Target.ToClient()));
        bob.AnswerRematch(isYes: true);
        world.Faults.Add(Fault.Missing(Target.Connect));
        world.Run(20);
        // Bob said yes, but the client gives up on the connection and reports a no for him.
        Assert.Equal([(GameController.OPPONENT, false)], answers);
        // The server has already begun a new match that the client knows nothing of, which makes
        // the search below a real one.
        Assert.NotEqual(game.MatchOnServer()!.GameId, Controller.currentTable!.Game_id);
        world.Faults.Clear();

        AssertRematchIsFound();
    }

    [Fact]
    public void ARematchWhoseDealIsLostIsFound()
    {
        AskForRematch();
        // The first two C3 messages are lost, so the client has to ask again before it can show
        // the rematch.
        world.Faults.Add(Fault.Silence(Target.ToClient("C3"), times: 2));
        bob.AnswerRematch(isYes: true);

        AssertRematchIsFound();
    }

    /// <summary>Otherwise the server wouldn't hear his request for a rematch, and he would wait for an answer in vain.</summary>
    [Fact]
    public void WhoIsBackOnlyWhenTheEndScreenIsOpenIsToldThatThereIsNoRematch()
    {
        world.RunUntil(() => IsAtTable && !Controller.GameEnded);
        // The line counts as lost just after the opponent's quit has come.
        world.Faults.Add(Fault.Silence(Target.ToClient(CommandsBuilder.ECHO_CODE)));
        world.Faults.Add(Fault.Missing(Target.Connect, times: 2));
        // One second before the silence counts as a lost line, bob's quit can still come through.
        // The end screen then opens while the client is offline.
        world.Run(GameServerManager.DEFAULT_DISCONNECT_THRESH - 1);
        bob.Quit();
        world.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>() != null);
        Assert.False(RummyGameServerManager.Instance.IsConnected);
        world.Faults.Clear();

        // The wait goes on until everything is shown, and presses the skip button whenever there
        // is one.
        world.RunUntil(() => EndGameController.Instance.HasShownAll || PressSkip());
        world.RunUntil(() => RummyGameServerManager.Instance.IsConnected);
        world.Run(2);

        Assert.Null(game.Host.FindButton("RematchButton"));
    }

    /// <summary>
    /// Bob's quit ends the first match. Waiting for CE makes sure that the player's request has
    /// reached him before a test goes on.
    /// </summary>
    private void AskForRematch()
    {
        world.RunUntil(() => IsAtTable && !Controller.GameEnded);
        bob.Quit();
        world.RunUntil(() => EndGameController.Instance.HasShownAll || PressSkip(), gameSeconds: 60);
        game.Press("RematchButton");
        bob.Await("CE");
    }

    /// <summary>
    /// The table of the old match has ended and so doesn't satisfy the wait. The id then shows that
    /// the client sits in the match the server is running.
    /// </summary>
    private void AssertRematchIsFound()
    {
        world.RunUntil(() => IsAtTable && Controller is { GameEnded: false, IsInReconnect: false }, gameSeconds: 60);
        Assert.Equal(game.MatchOnServer()!.GameId, Controller.currentTable!.Game_id);
    }

    /// <summary>
    /// Returns false even after a click, so that a RunUntil with this in its condition keeps
    /// waiting for the other half.
    /// </summary>
    private bool PressSkip()
    {
        if (game.Host.FindButton("SkipButton") is { } skip)
            game.Host.Click(skip.Node);
        return false;
    }
}
