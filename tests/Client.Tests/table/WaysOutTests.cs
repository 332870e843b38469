/*
 * Breaks off a match in many ways and at several moments, and checks that the player gets back to
 * the lobby and can play at another table. RunTo brings a match to a Moment, Leave breaks it off,
 * ReachLobby answers whatever the screen offers, and Play proves that the next table works. A
 * robot makes the player's moves, and the count of his turns shows whether a match is really going
 * on. The other tests cover late and lost answers to a quit, and the felt of a match after a
 * reload.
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

namespace Client.Tests;

/// <summary>However a match ends or breaks off, its notices lead on, and the player can sit down at another table and play there.</summary>
public sealed class WaysOutTests : IDisposable
{
    /// <summary>
    /// The points at which a match is broken off: waiting for an opponent, opponent found, scene
    /// loading, the player's turn, and after the opponent has quit.
    /// </summary>
    public enum Moment { Search, Greeting, Loading, Turn, End }

    /// <summary>
    /// The limit in game seconds for the longer waits.
    /// </summary>
    private const double LongestWay = 90;

    private readonly TestWorld world = new(seed: 5);
    private readonly TestGame game;

    /// <summary>How often the turn has come to the player.</summary>
    private int turns;

    public WaysOutTests()
    {
        world.Backend.Get<Tables>().OpponentChats = false;
        // There he begins, so the turn comes back to him only after a move of his own.
        world.Backend.Get<Matchmaking>().PlayerSeat = "N";
        game = world.Launch(SamplePlayer.Device).RunToLobby();
        TableRobot.Add<GinRobot>();
        Match.OnTurnPassed += _ => turns++;
    }

    private static GameController Match => GameController.Instance;

    private static RummyModelManager Store => RummyModelManager.Instance;

    private static PopupBase? Popup => PopupManager.Instance.GetOpenPopup;

    private static bool IsAtTable => AsyncSceneLoader.Instance is { CurrentScene: BaseAsyncSceneLoader.ActiveScene.Game, IsLoading: false };

    private static bool IsInLobby => AsyncSceneLoader.Instance is { CurrentScene: BaseAsyncSceneLoader.ActiveScene.Lobby, IsLoading: false };

    private static int PlayerId => Store.GetUser()!.GetID();

    /// <summary>
    /// The pattern is also false when the server has no match for the player.
    /// </summary>
    private bool IsSeated => game.MatchOnServer() is { State: not MatchState.GameOver };

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Names that Leave doesn't know, such as E1 or RH{1}, are messages that the server sends to
    /// the client as they stand.
    /// </summary>
    [Theory]
    [InlineData("E1")]
    [InlineData("E5")]
    [InlineData("E9")]
    [InlineData("login elsewhere")]
    [InlineData("login forgotten")]
    [InlineData("RH{1}")]
    [InlineData("CF{0}")]
    [InlineData("cut")]
    [InlineData("cut for longer")]
    [InlineData("long absence")]
    [InlineData("nobody comes")]
    [InlineData("out:C2")]
    [InlineData("out:C3")]
    [InlineData("quit")]
    [InlineData("quit without a line")]
    [InlineData("opponent quits")]
    [InlineData("lobby")]
    public void EveryWayOutLeadsToTheNextTable(string way)
    {
        // All moments use the same world and game, so whatever one way out leaves behind meets the
        // next match.
        foreach (var moment in Enum.GetValues<Moment>().Where(moment => IsPossible(way, moment)))
        {
            RunTo(moment, Store.GetSingleRummyMatch("101")!);
            Leave(way);
            ReachLobby($"{way} during {moment}");
            // The next table is another one than the match that broke off, so a leftover of table
            // 101 is noticed.
            Play(Store.GetSingleRummyMatch("102")!, $"after {way} during {moment}");
            Match.SendQuitGameCommand();
            ReachLobby("a quit");
        }
        game.Host.TakeErrors();
    }

    [Fact]
    public void AQuitWhoseAnswerIsLateShowsThatItIsUnderWay()
    {
        RunTo(Moment.Turn, Store.GetSingleRummyMatch("101")!);
        world.Faults.Add(Fault.Delay(Target.ToClient(), 3));
        Match.SendQuitGameCommand();
        // Half of the three seconds have passed, so the quit is sent but its answer can't be there
        // yet.
        world.Run(1.5);
        Assert.True(CardGamesPopupManager.Instance.IsWaitingIndicationOn());
        world.RunUntil(() => Match.EndedAs != null);
        world.Run(.1);
        Assert.False(CardGamesPopupManager.Instance.IsWaitingIndicationOn());
    }

    /// <summary>The server's refusal of the quit is lost.</summary>
    [Fact]
    public void AQuitThatCrossesTheLastRoundLeavesItInSight()
    {
        world.Backend.Get<Tables>().Prepare("gin");
        RunTo(Moment.Turn, game.FetchTable(TestTables.SingleRound));
        world.Faults.Add(Fault.Delay(Target.ToClient(), 1));
        world.Faults.Add(Fault.Silence(Target.ToClient("C7")));
        // The server has ended the match, but its messages take a second to arrive. The quit below
        // is sent in that gap, when the client still believes the match is running.
        world.RunUntil(() => !IsSeated, LongestWay);
        Match.SendQuitGameCommand();
        world.RunUntil(() => Match.IsSettled);
        world.Run(1.5);
        // The match must not count as ended by the quit, and the waiting sign must go although no
        // answer ever comes.
        Assert.Equal((null, false), (Match.EndedAs, CardGamesPopupManager.Instance.IsWaitingIndicationOn()));
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(true, true)]
    [InlineData(false, true)]
    public void AMatchKeepsTheFeltOfItsRequest(bool isOfEvent, bool logsInAnew)
    {
        const string Felt = "RummyBrisko/tableGraphics/Dynamic/event-orchard.jpg";
        // An event offers the lobby's tables, and its message leaves them in the store.
        var offered = game.FetchTable(Rooms.Tables.First(table => table.Id == 101));
        offered.OverideTableGraphic = Felt;
        Store.Cached_single_matches["101"] = offered;
        // The store now holds an object with the event's felt under the id 101. A request from the
        // lobby must still end with an empty override.
        RunTo(Moment.Turn, isOfEvent ? offered : Store.GetSingleRummyMatch("101")!);
        var ground = TableGraphicsLoader.Instance.Loaded_table;
        if (logsInAnew)
            LobbyController.Instance.LoginAfterSessionTimeoutFromGameScene();
        else
            Match.ReconnectForRefresh(fullRefresh: true);
        // Gives the reload time to begin. Without it the wait below could be satisfied by the
        // table that is still open.
        world.Run(1);
        world.RunUntil(() => IsAtTable && !Match.IsInReconnect && !Match.GameEnded, LongestWay);
        world.Run(1);
        Assert.Equal((ground, isOfEvent ? Felt : ""), (TableGraphicsLoader.Instance.Loaded_table, Store.ActiveRummyMatch!.OverideTableGraphic));
        // Makes sure the event's felt was really loaded in the first place; two equal wrong
        // pictures would pass the comparison above.
        Assert.Equal(isOfEvent, ground!.Contains(Path.GetFileNameWithoutExtension(Felt), StringComparison.Ordinal));
    }

    /// <summary>
    /// Some ways need a certain moment, such as a quit at the player's turn. The rest, such as
    /// cuts, logins and messages from the server, are tried at every moment.
    /// </summary>
    private static bool IsPossible(string way, Moment moment) => way switch
    {
        "quit" or "quit without a line" or "opponent quits" => moment == Moment.Turn,
        "lobby" => moment == Moment.End,
        "nobody comes" or "out:C2" or "out:C3" => moment == Moment.Search,
        _ => true,
    };

    private void RunTo(Moment moment, RummySitAndGoMatch table)
    {
        // The negative time keeps the search going without an opponent.
        world.Backend.Get<Matchmaking>().OpponentAfterSeconds = moment == Moment.Search ? -1 : 1.5;
        // Holds the table's scene until a key is pressed, so that the match can be broken off
        // during loading. Leave presses the key.
        AsyncSceneLoader.Instance.pressToProceed = moment == Moment.Loading;
        LobbyController.Instance.ConnectToTable(table);
        switch (moment)
        {
            case Moment.Search:
                world.RunUntil(() => GameServerManager.Instance.IsConnected);
                // Leaves time for the request for a table to go out after the connection is made.
                world.Run(.5);
                break;
            case Moment.Greeting:
                world.RunUntil(() => Match.SearchingForPlayers);
                break;
            case Moment.Loading:
                world.RunUntil(() => AsyncSceneLoader.Instance.IsLoading);
                world.Run(1);
                break;
            // Turn and End both come here, since the opponent can quit only once a match is
            // running.
            default:
                world.RunUntil(() => IsAtTable && Match.currentTable is { IsPlayerTurn: true } && !Match.GameEnded, LongestWay);
                break;
        }
        if (moment != Moment.End)
            return;
        world.Backend.Get<TableEvents>().OpponentQuits(PlayerId);
        world.RunUntil(() => Match.EndedAs != null);
        world.Run(1);
    }

    private void Leave(string way)
    {
        switch (way)
        {
            case "login elsewhere" or "login forgotten":
                // The server keeps the last few logins of a player.
                for (var left = way == "login elsewhere" ? 1 : 20; left > 0; left--)
                    world.Backend.Get<Accounts>().LogIn(game.Device);
                // The client learns that its login is no longer valid only from the answer to a
                // request.
                RummyCommManager.Instance.RequestUserStats(null, 0);
                break;
            case "cut" or "cut for longer":
                // The fault must be in place before the cut, so that it meets the client's first
                // attempt to connect again.
                if (way == "cut for longer")
                    world.Faults.Add(Fault.Missing(Target.Connect, GameServerManager.NUM_CONNECT_ATTEMPS));
                world.Server.Game.CutAll();
                break;
            case "long absence":
                game.Host.SetMinimised(true);
                // One frame passes while the game is minimised, before the clock jumps ahead by
                // 301 seconds.
                world.Step();
                world.Skip(TimeSpan.FromSeconds(301));
                game.Host.SetMinimised(false);
                break;
            case "nobody comes":
                world.RunUntil(() => Popup is DisconnectPopup, gameSeconds: 31);
                break;
            case "out:C2" or "out:C3":
                // An opponent is found, but the game or its deal is never announced.
                world.Faults.Add(Fault.Silence(way, times: 1));
                // The opponent is let in only after the message is set to be lost, so it can't
                // slip through.
                world.Backend.Get<Matchmaking>().OpponentAfterSeconds = 0;
                break;
            case "quit":
                Match.SendQuitGameCommand();
                break;
            case "quit without a line":
                // The line is closed first, so the quit finds no connection to go out on.
                GameServerManager.Instance.Disconnect();
                Match.SendQuitGameCommand();
                break;
            case "opponent quits":
                world.Backend.Get<TableEvents>().OpponentQuits(PlayerId);
                break;
            case "lobby":
                EndGameController.Instance.ReturnToLobby();
                break;
            default:
                // The last peer is the newest connection.
                world.Backend.Peers[^1].Send(SocketMessage.Parse(way)!);
                break;
        }
        if (!AsyncSceneLoader.Instance.pressToProceed)
            return;
        // The table's scene is held back until the loss of a line has been noticed.
        world.Run(10);
        // Lets the held scene go on. Then the hold is taken off, or the next table would wait for
        // a key as well.
        game.Host.PressKey(KeyCode.Space);
        AsyncSceneLoader.Instance.pressToProceed = false;
    }

    /// <summary>Does what the screen offers. A match that is still running is found again, played on and quit.</summary>
    private void ReachLobby(string way)
    {
        // The lobby must stay undisturbed for three seconds, since a late popup or a match found
        // again would start the wait anew.
        var quietSince = world.Now;
        // A match that is found again is quit only after another turn has come to the player,
        // which proves that it was really played on.
        var lastTurns = turns;
        // The loop ends only when the lobby has been quiet long enough. The time limit works
        // through the assertion, which names the place where the player is stuck.
        for (var end = world.Now.AddSeconds(LongestWay); (world.Now - quietSince).TotalSeconds < 3;)
        {
            var place = $"{AsyncSceneLoader.Instance.CurrentScene} under {Popup?.GetType().Name ?? "no popup"}";
            Assert.True(world.Now < end, $"{way}: the player is stuck in {place}; the server has {game.MatchOnServer()}.");
            world.Run(.5);
            if (IsInLobby && !IsSeated && Popup == null && !LobbyController.Instance.IsLoggingIn)
                continue;
            quietSince = world.Now;
            // Only a button inside the open popup is pressed, and only one that the player could
            // reach.
            if (Popup is { } popup && game.Host.ReachableButtons().FirstOrDefault(button => button.Node.IsWithin(popup.Node)) is { } button)
                game.Host.Click(button.Node);
            else if (IsAtTable && Match.EndedAs != null)
                EndGameController.Instance.ReturnToLobby();
            else if (IsAtTable && IsSeated && turns > lastTurns)
                Match.SendQuitGameCommand();
        }
    }

    private void Play(RummySitAndGoMatch table, string when)
    {
        // Faults that the way out has not used up would otherwise spoil the next table.
        world.Faults.Clear();
        world.Backend.Get<Matchmaking>().OpponentAfterSeconds = 1.5;
        LobbyController.Instance.ConnectToTable(table);
        var before = turns;
        // The player has the first move, so a new turn shows that his own move and the opponent's
        // answer both went through.
        world.RunUntil(() => turns > before, LongestWay, $"a turn {when}");
        // The table on screen and the one in the store must both be the requested object, not the
        // one from the match that broke off.
        Assert.Equal((table, table), (Match.currentTable!.RummyMatch, Store.ActiveRummyMatch));
    }
}
