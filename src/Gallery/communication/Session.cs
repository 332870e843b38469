/*
 * Runs a test world with its server and a game inside one gallery component. What the player does
 * goes through Await, which runs an action in the game and then moves the world on until hasSpoken
 * is set, either by Say or by a popup that appears. Between such actions OnUpdate keeps the world
 * going frame by frame and lays the game's popups over the scene. Follow turns lines of the game's
 * log into the trace. Begin has to run before anything that uses the game, its popups or its
 * commands, so both OnCreated and Restart call it.
 */
using System.Text.RegularExpressions;
using cardGames;
using cardGames.comm;
using cardGames.models;
using common;
using common.comm;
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
    private const string NoAnswer = "Error response for";

    private readonly List<string> lines = [];
    private CommandsManager commands = null!;
    /// <summary>
    /// Ends the wait in Await: cleared there, set by Say and by a popup that opens.
    /// </summary>
    private bool hasSpoken;
    private bool isLoggedIn;
    /// <summary>
    /// Restart leaves this as it is, so the numbers of the moves go on after a new start.
    /// </summary>
    private int latestMove;
    private TestWorld world = null!;
    private TestGame game = null!;
    private PopupManager popups = null!;

    public Text Notice { get; set; } = null!;
    public Text Trace { get; set; } = null!;
    public Text Coins { get; set; } = null!;
    public Text Remembered { get; set; } = null!;
    public GameView Popups { get; set; } = null!;

    public FaultList Faults => world.Faults;

    public static RummyCommManager Main => RummyCommManager.Instance;
    public static CommManagerJava Services => CommManagerJava.Instance;
    public static ServerPlayerStateController Flags => ServerPlayerStateController.Instance;

    protected override void OnCreated()
    {
        world = new() { IsSeen = true };
        AtEnd(world.Dispose);
        world.Backend.Get<Missions>().LeavePrize = true;
        Begin();
    }

    protected override void OnUpdate()
    {
        world.Step(Host.Time.RealStep);
        // The trace and a popup tell of these.
        foreach (var error in game.Host.TakeErrors().Where(error => !error.Text.StartsWith(NoAnswer, StringComparison.Ordinal)))
            Host.Log.Error(error.Text);
        Popups.Show(popups.IsPopupShown ? game.Host : null);
    }

    /// <summary>Runs code of a guest who is logged in, until the guest has been told how it went. Then the server is well again.</summary>
    /// <param name="quickSeconds">Pass at once: for what nobody wants to wait for.</param>
    public void Play(Action action, double quickSeconds = 0)
    {
        // LogIn waits for its own answer, so the action begins only after the login has been
        // settled.
        if (!isLoggedIn)
            LogIn("Welcome!");
        Await(() =>
        {
            // A popup left by the step before goes away first, inside the game and before the
            // action can open a new one.
            popups.RemoveAllPopups();
            action();
        }, quickSeconds);
        // Cleared only after the wait, so a fault holds for the whole exchange and the next step
        // begins without it.
        Faults.Clear();
    }

    public void LogIn(string welcome) => Await(() => Main.Login(
        new(StateController.Instance.GetDeviceId(), "", StateController.Instance.GetPlatformCode(), 1),
        (success, _) =>
        {
            // The notice waits for GetAll to call back, because Say also shows the flag's value.
            isLoggedIn = success;
            Flags.GetAll(() => Say(success ? welcome : "The server lets nobody in."));
        },
        null));

    /// <summary>Answers the popup that offers to send a request again.</summary>
    public void PressOK() => Await(() =>
    {
        // Without an open message popup and a command to repeat there is nothing to press. The
        // other branch must still speak, or Await would go on waiting.
        if (Main.Rest_Client.HasRetryCommand && popups.GetOpenPopup is MessagePopup popup)
            popup.OkButtonClicked();
        else
            Say("Nothing waits to be sent again.");
    });

    /// <summary>Everything begins anew, but what either side has written down is still there.</summary>
    public void Restart()
    {
        // The old game goes before the server starts anew, and Begin then joins a new one. LogIn
        // comes last, as it needs the fresh game and sets isLoggedIn again.
        game.Dispose();
        world.StartServer();
        Begin();
        Tell("The game and the server start again");
        LogIn("Everything is still there.");
    }

    /// <summary>Another device logs in with the same account.</summary>
    public void LogInElsewhere()
    {
        // This goes straight to the server's accounts, past the game, which hears nothing of it
        // here. Clearing isLoggedIn makes the next Play log in first.
        world.Backend.Get<Accounts>().LogIn(StateController.Instance.GetDeviceId());
        isLoggedIn = false;
    }

    /// <summary>
    /// A flag that isn't there counts as 0, so the first call stores 1. The notice comes only once
    /// Set has called back.
    /// </summary>
    public void Remember() => Flags.Set(Flag, Flags.GetInt(Flag, 0) + 1, () => Say("The server remembers it."));

    /// <summary>Three moves at once, though each takes its time to be shown.</summary>
    public void ReceiveMoves()
    {
        // The number rises before the command is handed over, because Follow names latestMove when
        // the log says that a command waits. From 0 the moves are 1, 2 and 3.
        for (var left = 3; left > 0; left--)
            commands.ExecuteCommand(new("C4", new SimpleParam(++latestMove)));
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
        // The list keeps what has been told, and only its last 14 lines are shown.
        lines.Add(line);
        Trace.Content = string.Join('\n', lines.TakeLast(ShownLines));
    }

    public void Say(string notice)
    {
        // Popups are closed, so a notice takes the place of a popup instead of lying under it.
        popups.RemoveAllPopups();
        Notice.Content = notice;
        Coins.Content = $"{User?.GetCoins() ?? 0:#,0}";
        Remembered.Content = $"{Flags.GetInt(Flag, 0)}";
        hasSpoken = true;
    }

    private static User? User => ModelManager.Instance.GetUser();

    /// <summary>
    /// Listen runs inside the game, so that its handlers hang on the instances found there. After a
    /// restart they must be attached again, which is why they belong here and not in OnCreated.
    /// </summary>
    private void Begin()
    {
        game = world.Join();
        game.Host.Log.Written += Follow;
        game.Do(Listen);
    }

    private void Listen()
    {
        popups = PopupManager.Instance;
        // A popup that closes reports false, which leaves hasSpoken as it was.
        popups.OnPopupShown += isShown => hasSpoken |= isShown;
        Main.Rest_Client.SlowConnectionCallback += isSlow =>
        {
            if (isSlow)
                Tell("The connection is slow");
        };
        commands = new(LocalDataController.instance);
        commands.RegisterCommand("C4", new Move(this));
    }

    private void Await(Action action, double quickSeconds = 0)
    {
        // Cleared before the action, since that may speak at once; RunUntil then finds its
        // condition met already. The quick seconds are run in full first, whether or not something
        // has been said.
        hasSpoken = false;
        game.Do(action);
        world.Run(quickSeconds);
        world.RunUntil(() => hasSpoken);
    }

    /// <summary>Shows of the log what travels, and which messages wait.</summary>
    private void Follow(LogLine line)
    {
        // The first pattern that fits wins. "No answer" is told only for a line at Info level, so
        // the same text at another level adds nothing to the trace.
        if (Sent().Match(line.Text) is { Success: true } sent)
            Tell($"<color=metal-light>→</color> {sent.Groups[1]}{(sent.Groups[2].Value == "True" ? "  <color=time-short>once more</color>" : "")}");
        else if (Received().Match(line.Text) is { Success: true } received)
            Tell($"<color=time-plenty>←</color> {received.Groups[1]}{(received.Groups[2].Success ? $"  <color=time-short>error {received.Groups[2]}</color>" : "")}");
        else if (line.Level == LogLevel.Info && line.Text.StartsWith(NoAnswer, StringComparison.Ordinal))
            Tell("No answer");
        else if (line.Text.EndsWith("enqueded for later process", StringComparison.Ordinal))
            Tell($"Move {latestMove} waits");
    }

    /// <summary>
    /// The first group skips the host and one lower-case part of the path and stops at a question
    /// mark: /web/Login?a=1 gives Login. Singleline lets the middle run across line breaks.
    /// </summary>
    [GeneratedRegex("^Request 'http://[^/]+/[a-z]+/([^'?]+).*isRetry: (True|False)$", RegexOptions.Singleline)]
    private static partial Regex Sent();

    /// <summary>
    /// The error number is optional. An answer that doesn't begin with exactly these two fields
    /// still matches, and is then told without an error.
    /// </summary>
    [GeneratedRegex("^Response '([^']+)' received: (?:{\"sts\":\"F\",\"eNr\":([0-9]+))?", RegexOptions.Singleline)]
    private static partial Regex Received();

    private sealed class Move(Session session) : Command
    {
        /// <summary>
        /// Moves share the queue that EndMove enables and SayWhatWaits counts. Execute doesn't
        /// enable it itself.
        /// </summary>
        public override CommandsManager.QueueTypes QueueType => CommandsManager.QueueTypes.Game;

        public override void Execute(MMessage message) => session.Tell($"Move {message.GetInt(0)} is being shown");
    }
}
