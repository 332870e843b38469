using System.Text.RegularExpressions;
using cardGames;
using cardGames.comm;
using cardGames.models;
using common;
using common.comm;
using common.models;
using Engine;
using LocalServer;
using rummy.comm;

namespace Gallery.communication;

/// <summary>A game of its own with a server of its own, what goes to and fro between them, and what the player hears of it.</summary>
[Element]
public sealed partial class Session : Component
{
    private const int ShownLines = 14;
    private const string Flag = "Table_Unlock";

    private readonly string folder = Directory.CreateTempSubdirectory("rummy-").FullName;
    private readonly List<string> lines = [];
    private CommandsManager commands = null!;
    private bool hasSpoken;
    private HeadlessHost game = null!;
    private PopupManager popups = null!;
    private Server server = null!;

    public Text Notice { get; set; } = null!;
    public Text Trace { get; set; } = null!;
    public Text Coins { get; set; } = null!;
    public Text Remembered { get; set; } = null!;
    public GameView Popups { get; set; } = null!;

    public Switches Switches => server.Backend.Switches;

    public static RummyCommManager Main => RummyCommManager.Instance!;
    public static CommManagerJava Services => CommManagerJava.Instance!;
    public static ServerPlayerStateController Flags => ServerPlayerStateController.Instance!;

    protected override void OnCreated()
    {
        Begin();
        AtEnd(() =>
        {
            End();
            Directory.Delete(folder, true);
        });
    }

    protected override void OnUpdate()
    {
        StageHost.Apart(() => game.Step(Host.Time.RealStep));
        foreach (var error in game.TakeErrors())
            Host.Log.Error(error.Text);
        Popups.Show(popups.IsPopupShown ? game : null);
    }

    /// <summary>Runs code of the game until the player has been told how it went.</summary>
    public void Play(Action action) => Apart(() =>
    {
        hasSpoken = false;
        Begin(action);
        game.RunUntil(() => hasSpoken, "a word to the player", inRealTime: true);
    });

    /// <summary>The same for something that nobody wants to wait for.</summary>
    public void PlayQuickly(Action action, double seconds) => Apart(() =>
    {
        Begin(action);
        game.Run(seconds);
    });

    public void PressOK() => PlayQuickly(() => (popups.GetOpenPopup as MessagePopup)?.OkButtonClicked(), 0);

    /// <summary>Everything begins anew, but what either side has written down is still there.</summary>
    public void Restart() => Apart(() =>
    {
        End();
        Begin();
        Tell("The game and the server start again");
    });

    public void LogIn(string welcome) => Main.Login(
        new(StateController.Instance!.GetDeviceId(), "", StateController.Instance.GetPlatformCode(), 1),
        (success, _) => Flags.GetAll(() => Say(success ? welcome : "The server lets nobody in.")),
        null);

    /// <summary>Another device logs in with the same account.</summary>
    public void LogInElsewhere() => server.Backend.Accounts.LogIn([.. server.Backend.Accounts.KeysOf(User!.GetID())], 1);

    public void Remember() => Flags.Set(Flag, Flags.GetInt(Flag, 0) + 1, () => Say("The server remembers it."));

    /// <summary>Three moves at once, though each takes its time to be shown.</summary>
    public void ReceiveMoves()
    {
        for (var move = 1; move <= 3; move++)
            commands.ExecuteCommand(new("C4", new SimpleParam(move)));
        SayWhatWaits();
    }

    public void EndMove()
    {
        commands.EnableCommandsQueue(CommandsManager.QueueTypes.Game, "the animation");
        SayWhatWaits();
    }

    private void SayWhatWaits() => Say($"Moves that wait: {commands.GetNumberOfEnqueuedCommandsInQueue(CommandsManager.QueueTypes.Game)}");

    public void Tell(string line)
    {
        lines.Add(line);
        Trace.Content = string.Join('\n', lines.TakeLast(ShownLines));
    }

    public void Say(string notice)
    {
        popups.RemoveAllPopups();
        Notice.Content = notice;
        Coins.Content = $"{User?.GetCoins() ?? 0:#,0}";
        Remembered.Content = $"{Flags.GetInt(Flag, 0)}";
        hasSpoken = true;
    }

    private static User? User => ModelManager.Instance?.GetUser();

    private void Begin() => Apart(() =>
    {
        server = Server.Start(new(Path.Combine(folder, "server"))).GetAwaiter().GetResult();
        game = new HeadlessHost();
        game.Services.Set(DataFolder.In(Path.Combine(folder, "game")));
        game.Log.Written += Follow;
        SampleGame.Start(game, server: server.Address);
        popups = PopupManager.Instance!;
        popups.OnPopupShown += isShown => hasSpoken |= isShown;
        Main.Rest_Client.SlowConnectionCallback += isSlow =>
        {
            if (isSlow)
                Tell("The connection is slow");
        };
        commands = new(LocalDataController.instance!);
        commands.RegisterCommand("C4", new Move(this));
        game.Step(.01);
    });

    private void End() => Apart(() =>
    {
        game.Dispose();
        server.DisposeAsync().AsTask().Wait();
    });

    private void Begin(Action action)
    {
        // The step makes the game the present one, whose managers the action finds.
        game.Step(0);
        game.Do(action);
    }

    /// <summary>Outside of the scene's own step, for which nothing here may wait.</summary>
    private static void Apart(Action action) => StageHost.Apart(() =>
    {
        SynchronizationContext.SetSynchronizationContext(null);
        action();
    });

    /// <summary>Shows of the log what travels, and which messages wait.</summary>
    private void Follow(LogLine line)
    {
        if (Sent().Match(line.Text) is { Success: true } sent)
            Tell($"<color=metal-light>→</color> {sent.Groups[1]}{(sent.Groups[2].Value == "True" ? "  <color=time-short>once more</color>" : "")}");
        else if (Received().Match(line.Text) is { Success: true } received)
            Tell($"<color=time-plenty>←</color> {received.Groups[1]}");
        else if (line.Text.EndsWith("enqueded for later process", StringComparison.Ordinal))
            Tell("A move waits");
    }

    [GeneratedRegex("^Request 'http://[^/]+/[a-z]+/([^'?]+).*isRetry: (True|False)$", RegexOptions.Singleline)]
    private static partial Regex Sent();

    [GeneratedRegex("^Response '([^']+)' received", RegexOptions.Singleline)]
    private static partial Regex Received();

    private sealed class Move(Session session) : Command
    {
        public override CommandsManager.QueueTypes QueueType => CommandsManager.QueueTypes.Game;

        public override void Execute(MMessage message) => session.Tell($"Move {message.GetInt(0)} is being shown");
    }
}
