using common;
using Engine;
using rummy.models;

namespace Client.Tests;

public sealed class LoggerTests : IDisposable
{
    private readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    private GameRun Start(string types = "")
    {
        var run = new GameRun(folder.Place);
        run.Host.Root.Add<RecordingLogger>();
        run.Settings.Values["ActivateLogFile"] = "true";
        run.Settings.Values["ClientLogTypesToSend"] = types;
        run.Settings.Arrive();
        run.Host.Step(.01);
        LocalDataController.instance.LoadRemoteConfig(null);
        return run;
    }

    private static RecordingLogger Logger => Singles.Get<RecordingLogger>();

    [Fact]
    public void LongTextsComeInPiecesAndTheLatest999LinesAreKept()
    {
        using var run = Start();
        Logger.Log(new string('x', 20_000));
        Assert.Equal([8000, 8000, 4000], Logger.GetListLog().Split('\n')[^4..^1].Select(line => line.Count(c => c == 'x')));
        Logger.Log(LoggerController.Module.TableChat, "hello");
        Assert.DoesNotContain("hello", Logger.GetListLog());
        for (var i = 0; i < 1200; i++)
            Logger.Log($"line {i}");
        var lines = Logger.GetListLog().Split('\n', StringSplitOptions.RemoveEmptyEntries);
        Assert.Equal(999, lines.Length);
        Assert.EndsWith(" - Log - General - line 1199", lines[^1]);
    }

    [Fact]
    public void OtherThreadsMayWriteAndLearnSecretsWhileTheLogIsRead()
    {
        using var run = Start();
        var logger = Logger;
        Parallel.For(0, 500, i =>
        {
            LoggerController.Secrets.Add($"secret-token-{i:000}");
            logger.Log($"line {i} secret-token-{i:000}");
            Assert.Contains($"line {i} secre…\n", logger.GetListLog());
        });
    }

    [Fact]
    public void ATextWithForeignBracesIsLoggedAsItIs()
    {
        using var run = Start();
        Logger.LogFormat("{0} of {1}", 1, 2.5);
        Logger.LogFormat(LoggerController.Module.Comm, "{\"sts\": 1}");
        Assert.Contains("Log - General - 1 of 2.5\n", Logger.GetListLog());
        Assert.Contains("Log - Comm - {\"sts\": 1}", Logger.GetListLog());
    }

    [Fact]
    public void OnlyAskedTypesAreSentAndSecretsNever()
    {
        using var run = Start("Login,CrashReport,No,NoFree");
        var id = StateController.Instance.GetDeviceId();
        Logger.Log($"id {id}");
        Logger.SendLogDataToServer("User", "", false);
        Logger.SendLogDataToServer("LoginFailed", "", false);
        var (type, text) = Assert.Single(Logger.Uploads);
        Assert.Equal("LoginFailed", type);
        Assert.Contains($"id {id[..12]}…", text);
        Assert.DoesNotContain(id, text);
        Logger.SendLogToCrashReporter("NoFreeSpace", "full", "log");
        Assert.Equal(["full", "full"], run.CrashReports.Errors);
    }

    [Fact]
    public void LinesOfTheTableReachTheLogAndTheConsoleInOneForm()
    {
        using var run = Start();
        var console = "";
        run.Host.Log.Written += line => console += line + "\n";
        new RummyTable(2).State = RummyGameState.PlayerTurnDraw;
        new Board(13, 4).IndexToSlot(52);
        run.Host.TakeErrors();
        Assert.Matches(@"^.+ - Log - General - rummy table state changed from \w+ to PlayerTurnDraw\n.+ - Error - General - index 52 is out of bounds\n$", console);
        Assert.EndsWith(console, Logger.GetListLog());
    }

    [Fact]
    public void ASecretReachesNeitherMemoryNorFileNorConsole()
    {
        using var run = Start();
        var console = "";
        run.Host.Log.Written += line => console += line.Text;
        Logger.CheckGameCrashLog();
        Logger.StartGameLogging();
        StateController.Instance.CalcDeviceIdAsync(null);
        var id = StateController.Instance.GetDeviceId();
        Assert.All([Logger.GetListLog(), File.ReadAllText(Path.Combine(run.Host.DataFolder.Data, "datalog.txt")), console], log =>
        {
            Assert.Contains($"Device id found in player prefs: {id[..12]}…", log);
            Assert.DoesNotContain(id, log);
        });
    }

    [Theory]
    [InlineData("crash", 60, true)]
    [InlineData("crash", 150, false)]
    [InlineData("quit", 60, false)]
    [InlineData("second login", 60, false)]
    [InlineData("match ended", 60, false)]
    public void TheLogOfACrashedMatchIsSentAtTheNextStart(string ending, int secondsLater, bool isSent)
    {
        var first = Start();
        first.Host.Root.Add<LastWords>();
        Logger.CheckGameCrashLog();
        Logger.StartGameLogging();
        Logger.Log(LoggerController.Module.Game, "a move");
        Logger.Log(LoggerController.Module.Game, "another move");
        if (ending == "match ended")
            Logger.StopGameLogging();
        if (ending == "second login")
            Logger.CheckGameCrashLog();
        Assert.Empty(Logger.Uploads);
        var log = Path.Combine(first.Host.DataFolder.Data, "datalog.txt");
        var left = File.ReadAllText(log);
        var end = first.Host.Now;
        first.Dispose();
        // All but a quit end in a crash.
        if (ending != "quit")
            File.WriteAllText(log, left);

        using var second = Start();
        second.Host.Now = end.AddSeconds(secondsLater);
        Logger.CheckGameCrashLog();
        Assert.Equal(isSent ? ["CrashReport"] : [], Logger.Uploads.Select(log => log.Type));
        Assert.Equal("", File.ReadAllText(log));
    }

    private sealed class LastWords : Component
    {
        protected override void OnDestroyed() => LoggerController.Write("this comes after the end");
    }

    [Fact]
    public void AMatchWithoutMovesIsReportedOnce()
    {
        using var run = Start();
        Logger.CheckGameCrashLog();
        Logger.StartGameLogging();
        Logger.StartGameLogging();
        run.Host.Run(20);
        Logger.GameLoggingReset();
        run.Host.Time.Scale = 0;
        run.Host.Step(29);
        run.Host.SetMinimised(true);
        run.Host.Step(60);
        run.Host.SetMinimised(false);
        Assert.Empty(Logger.Uploads);
        run.Host.Run(40);
        Assert.Equal("GameStalled", Assert.Single(Logger.Uploads).Type);
    }

    [Fact]
    public void ADiskThatRefusesDoesNotDisturbTheCaller()
    {
        using var run = Start();
        Directory.CreateDirectory(Path.Combine(run.Host.DataFolder.Data, "datalog.txt"));
        Logger.CheckGameCrashLog();
        Logger.StartGameLogging();
        Logger.Log("still here");
        Assert.Contains("still here", Logger.GetListLog());
    }
}
