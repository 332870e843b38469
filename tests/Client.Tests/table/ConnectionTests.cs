/*
 * Checks how the client keeps, loses and regains its connection to the game server. Connection
 * events and analytics calls go through Note into one list, each stamped with the seconds since
 * the last Run. Run lets time pass, returns the list as one line of text and starts both list and
 * clock afresh, so a whole sequence can be compared at once. Faults added to the world refuse,
 * delay or swallow traffic, and some tests replace the transport itself.
 */
using System.Text.RegularExpressions;
using cardGames;
using cardGames.models;
using common;
using common.comm;
using LocalServer;
using platform;
using Quillnet;
using rummy.comm;

namespace Client.Tests;

/// <summary>The connection to the game server: echo, loss and return.</summary>
public sealed class ConnectionTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly Reports reports = new();
    private readonly List<string> events = [];
    private readonly TestGame game;
    private double start;

    public ConnectionTests()
    {
        // One object serves as crash reporter and as analytics, so a test can read the reported
        // lines and also gets the attempts as events.
        game = world.Join(configure: platform => platform with { CrashReporter = reports, Analytics = reports });
        reports.Tracked += Note;
        Connection.SlowConnection_Event += () => Note("slow");
        Connection.Socket_Disconnected_Event += stillTrying => Note(stillTrying ? "dropped" : "gave up");
        Connection.Socket_Reconnected_Event += () => Note("back");
        // The echo's time is kept in whole seconds, so where a second begins decides when it is overdue.
        world.Step(1.2 - game.Host.Time.Real);
        start = game.Host.Time.Real;
    }

    private static RummyGameServerManager Connection => RummyGameServerManager.Instance;

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Times are rounded to whole seconds, so something at 5.8 is noted as 6s.
    /// </summary>
    private void Note(string what) => events.Add($"{game.Host.Time.Real - start:0}s {what}");

    private void Connect() => Assert.True(game.Ask<bool>(Connection.Connect));

    /// <summary>
    /// Also returns what was noted between the previous call and this one, for instance during
    /// Connect.
    /// </summary>
    private string Run(double seconds)
    {
        world.Run(seconds);
        var trace = string.Join(", ", events);
        events.Clear();
        start = game.Host.Time.Real;
        return trace;
    }

    [Fact]
    public void OneEchoASecondKeepsTheConnectionThroughPausesStallsAndDelays()
    {
        var echoes = 0;
        game.Host.Log.Written += line => echoes += line.Text.Contains("Received:  [Message: code=XX, params=]") ? 1 : 0;
        Connect();
        // Neither stopped game time nor a minimised window may hold up the echo.
        game.Host.Time.Scale = 0;
        game.Host.SetMinimised(true);
        Assert.Equal("", Run(9.5));
        // One echo at the start and one after each of the nine full seconds.
        Assert.Equal(10, echoes);
        // Each of these frames is longer than the time allowed, and finds the answer waiting.
        world.Step(20);
        world.Step(20);
        // A single answer that comes 1.5 seconds late is tolerated: not even a "slow" is noted.
        world.Faults.Add(Fault.Delay(Target.ToClient("XX"), 1.5, times: 1));
        Assert.Equal("", Run(5));
        Assert.True(Connection.IsConnected);
        // Echoes stay out of the crash reporter's lines.
        Assert.DoesNotContain(reports.Lines, line => line.Contains("XX"));
    }

    /// <summary>
    /// In the trace, "lost" carries the number of the attempt that begins, and "restore" the number
    /// of the one that failed, or 0 for success. With two refusals, attempts 1 and 2 fail a second
    /// apart and the third gives "restore 0". A third refusal ends in "gave up".
    /// </summary>
    [Theory]
    [InlineData(0, "6s lost 1, 6s restore 0, 7s back")]
    [InlineData(2, "6s lost 1, 6s restore 1, 7s lost 2, 7s restore 2, 8s lost 3, 8s restore 0, 9s back")]
    [InlineData(3, "6s lost 1, 6s restore 1, 7s lost 2, 7s restore 2, 8s lost 3, 8s restore 3, 8s gave up")]
    public void ASilentServerIsDroppedAndTriedThreeTimes(int refusals, string attempts)
    {
        world.Faults.Add(Fault.Silence(Target.FromClient("XX"), times: 1));
        Connect();
        // Added after connecting, so that the refusals hit the attempts to return and not the
        // first connection.
        if (refusals > 0)
            world.Faults.Add(Fault.Missing(Target.Connect, refusals));
        Assert.Equal("3s slow, 4s slow, 5s slow, 6s dropped, " + attempts, Run(30));
        Assert.Equal((refusals < 3, false), (Connection.IsConnected, Connection.IsAttemptingToReconnect));
    }

    [Fact]
    public void ACutLineCountsAsConnectedUntilTheEchoIsMissed()
    {
        Connect();
        world.Run(.5);
        // The line is cut after the echo at 0 seconds was answered. The one at 1 second is the
        // first to be missed, and six seconds later, at 7, the client drops the connection, just
        // as it does at 6 when the very first echo is lost.
        world.Server.Game.CutAll();
        world.Run(6);
        Assert.True(Connection.IsConnected);
        Assert.EndsWith("7s dropped, 7s lost 1, 7s restore 0, 8s back", Run(10));
    }

    [Fact]
    public void OverRealTcpACutConnectionComesBackAndAStoppedServerIsGivenUp()
    {
        // Without a transport of the test's own the client uses real sockets, which the type of
        // the server's connection confirms below.
        Common.Transport = null;
        var echoes = 0;
        game.Host.Log.Written += line => echoes += line.Text.Contains("Received:  [Message: code=XX") ? 1 : 0;
        Connection.Connect(connected => Note($"connected {connected}"));
        WaitForNetwork(() => echoes == 1);
        Assert.IsNotType<QueueConnection>(Assert.Single(world.Server.Game.Connections));
        Assert.Equal("0s connected True", Run(1.5));
        WaitForNetwork(() => echoes == 2);

        world.Server.Game.CutAll();
        world.RunUntil(() => Connection.IsAttemptingToReconnect);
        WaitForNetwork(() => echoes == 3);
        Assert.EndsWith("dropped, lost 1, restore 0, back", WithoutTimes(Run(1.5)));
        // Waits for one more echo, so that the restored connection is known to work before the
        // server stops.
        WaitForNetwork(() => echoes == 4);

        world.StopServer();
        for (var attempt = 1; attempt <= GameServerManager.NUM_CONNECT_ATTEMPS; attempt++)
        {
            // Time has to pass for the next attempt to begin. Its failure is then awaited with the
            // clock standing still.
            world.RunUntil(() => events.Exists(each => each.EndsWith($"lost {attempt}")));
            WaitForNetwork(() => events.Exists(each => each.Contains($"restore {attempt}")));
        }
        Assert.EndsWith("dropped, lost 1, restore 1, lost 2, restore 2, lost 3, restore 3, gave up", WithoutTimes(Run(5)));
        Assert.False(Connection.IsConnected);
        var refusals = 0;
        // The errors can arrive over several polls, so the counts are added up until each of the
        // three attempts has logged its own.
        WaitForNetwork(() => (refusals += game.Host.TakeErrors().Count(error => error.Text.Contains("failed to connect"))) == 3);

        // The game's clock stands still meanwhile, so that a busy machine can't make an echo overdue.
        void WaitForNetwork(Func<bool> condition) => Assert.True(SpinWait.SpinUntil(() =>
        {
            world.Step(0);
            return condition();
        }, TimeSpan.FromSeconds(30)), $"The network has not answered after {echoes} echoes and: {string.Join(", ", events)}");

        static string WithoutTimes(string trace) => Regex.Replace(trace, @"\d+s ", "");
    }

    [Theory]
    [InlineData(0)]
    [InlineData(.5)]
    public void ADisconnectByTheGameEndsTheAttempts(double secondsLater)
    {
        world.Faults.Add(Fault.Missing(Target.Connect));
        Connection.TryReconnecting();
        world.Run(secondsLater);
        // Drops what the first attempt has noted. After Disconnect nothing more may come, not even
        // "gave up".
        events.Clear();
        Connection.Disconnect();
        Assert.Equal("", Run(20));
        Assert.False(Connection.IsAttemptingToReconnect);
    }

    [Fact]
    public void EveryCallerOfConnectHearsOnceAndMayConnectAgain()
    {
        world.Faults.Add(Fault.Missing(Target.Connect));
        // The next Connect takes this one's place, and its caller must still get an answer, here
        // False.
        Connection.Connect(connected => Note($"replaced {connected}"));
        Connection.Connect(connected =>
        {
            Note($"refused {connected}");
            world.Faults.Clear();
            // Connecting again from within the callback must work, so the client has to be done
            // with the failed attempt before it calls back.
            Connection.Connect(again => Note($"again {again}"));
        });
        Assert.Equal("0s replaced False, 0s refused False, 0s again True", Run(20));

        // The callback runs when the next line replaces this call, and itself connects in the
        // middle of that replacement. Both later callers must still hear True.
        Connection.Connect(_ => Connection.Connect(again => Note($"after being replaced {again}")));
        Connection.Connect(connected => Note($"replacing {connected}"));
        Assert.Equal("0s after being replaced True, 0s replacing True", Run(20));

        // Disconnecting from the callback wins over the connection just made: no event is noted
        // and the server has no peer left.
        Connection.Connect(_ => Connection.Disconnect());
        Assert.Equal("", Run(20));
        Assert.False(Connection.IsConnected);
        Assert.Empty(world.Backend.Peers);
    }

    [Fact]
    public void AnAttemptThatHangsOrCannotStartHasFailed()
    {
        // This connection is forever connecting, so only the time limit of ten seconds can end the
        // attempt.
        Common.Transport = (_, _, _, _) => new Unanswered();
        Connection.Connect(connected => Note($"connected {connected}"));
        Assert.Equal("10s connected False", Run(30));

        // An exception while opening counts as a failed attempt like any other and must not stop
        // the series of three.
        Common.Transport = (_, _, _, _) => throw new InvalidOperationException("No socket is left.");
        Connection.TryReconnecting();
        Assert.Equal("0s lost 1, 0s restore 1, 1s lost 2, 1s restore 2, 2s lost 3, 2s restore 3, 2s gave up", Run(30));
        Assert.Equal(6, game.Host.TakeErrors().Count);
    }

    [Fact]
    public void TheLostConnectionPopupFollowsTheAttemptsAlsoFromUnderAnotherPopup()
    {
        world.Faults.Add(Fault.Missing(Target.Connect));
        var popup = Popups.ShowDisconnectedPopup(Connection.TryReconnecting, null);
        Connection.TryReconnecting();
        world.Run(.7);
        // No button is offered while attempts are still running.
        Assert.Equal(("CONNECTION LOST", null), (popup.m_title_text.Content, game.Host.FindButton("Reconnect")));
        Popups.ShowMessagePopup("In between", AddMode.ShowAndKeep);
        // The attempts end while the other popup is on top. The one below must have changed its
        // title by the time it is seen again.
        world.Run(3);
        game.Press("OK");
        Assert.Equal("NO CONNECTION", popup.m_title_text.Content);

        world.Faults.Clear();
        game.Press("Reconnect");
        Assert.Equal("CONNECTION LOST", popup.m_title_text.Content);
        Popups.ShowMessagePopup("On top", AddMode.ShowAndKeep);
        world.Run(3);
        // After the successful return the popup has closed itself from beneath, and only the
        // message is left.
        Assert.Equal((1, true), (Popups.ActivePopupCount, Popups.IsPopupOfTypeShown<MessagePopup>()));
    }

    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 1)]
    public void TheForcedDisconnectClosesOnlyIfTheConnectionIsStillUp(bool staysUp, int popupsLeft)
    {
        Popups.ShowForceDisconnectedPopup(Command.Reason.SocketDisconnected);
        game.Press("Connect");
        world.RunUntil(() => Connection.IsConnected);
        // Cuts the connection right after it came up. "Back" has been noted by then in both cases,
        // so the popup must look at the connection itself before it closes.
        if (!staysUp)
            Connection.Disconnect();
        Assert.EndsWith("back", Run(3));
        Assert.Equal(popupsLeft, Popups.ActivePopupCount);
    }

    [Theory]
    [InlineData("own", "C1 returned: GameNotFound")]
    [InlineData("other user", "Error received from server: E5")]
    [InlineData("other token", "Error received from server: E5")]
    [InlineData("replaced", "Error received from server: E5")]
    public void ASeatNeedsThePlayersLatestTokenWhichNoLogShows(string login, string answer)
    {
        game.LogIn();
        var user = ModelManager.Instance.GetUser()!.GetID();
        var token = CommManager.Instance.LoginToken!;
        // A second login from the same device makes the token read above out of date.
        if (login == "replaced")
            world.Backend.Get<Accounts>().LogIn(game.Device);
        Connect();
        Connection.Send(CommandsBuilder.Instance.BuildConnectTableCommand(login == "other user" ? user + 1 : user, login == "other token" ? "0" : token, 7, false, new()));
        world.Run(.2);

        var log = LoggerController.Instance.GetListLog();
        Assert.Contains(answer, log);
        // The token may appear neither in the log nor in the reported lines, although the command
        // that carries it is reported once.
        Assert.DoesNotContain(token, log + string.Concat(reports.Lines));
        Assert.Single(reports.Lines, line => line.StartsWith("Sending - [Message: code=C1"));
        game.Host.TakeErrors();
    }

    /// <summary>
    /// A connection that never leaves the connecting state, for the time limit on an attempt.
    /// </summary>
    private sealed class Unanswered : IConnection
    {
        public bool IsConnecting => true;

        public bool IsConnected => false;

        public void Send(byte[] data) { }

        public void End() { }
    }

    private sealed class Reports : ICrashReporter, IAnalytics
    {
        public event Action<string>? Tracked;

        public List<string> Lines { get; } = [];

        public void Log(string text) => Lines.Add(text);

        /// <summary>
        /// Shortens a name such as lost_connection to "lost" and adds the attempt's number. The
        /// parameter "attempt" must be present, or the lookup throws.
        /// </summary>
        public void LogEvent(string name, IReadOnlyDictionary<string, string> parameters) => Tracked?.Invoke($"{name.Replace("_connection", "")} {parameters["attempt"]}");

        public void ReportNonFatal(Exception error) { }

        public void SetMetadata(string key, string value) { }

        public void SetUser(string userId, IReadOnlyDictionary<string, string> properties) { }
    }
}
