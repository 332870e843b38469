using common;
using Engine;
using rummy.controllers;
using rummy.utils;
using static common.BaseAsyncSceneLoader;

namespace Gallery;

/// <summary>
/// Plays without sense for a while: a monkey has the pointer and the keys, and the window is resized, minimised and restored. Then he comes
/// to his senses, and must get back to the lobby by the buttons that are there. He notes what is wrong, and goes on.
/// </summary>
public sealed class MonkeyPlayer(TestWorld world, string device, string brand, Random random)
{
    /// <summary>The longest step in which a double tap still counts.</summary>
    private const double Step = .05;

    /// <summary>In seconds of game time, on average.</summary>
    private const double BetweenSizes = 20;
    private const double BetweenAbsences = 40;

    private const int LongestAbsence = 8;

    /// <summary>Seconds of game time between two presses of somebody who looks at what he presses.</summary>
    private const double Pause = 1;

    /// <summary>Seconds of game time after which a way back counts as missing.</summary>
    private const double LongestWayBack = 240;

    /// <summary>Seconds of game time in a quiet lobby after which all answers are there.</summary>
    private const double LongestAnswer = 30;

    private static readonly (int Width, int Height)[] sizes = [(1920, 1080), (1280, 720), (1024, 768), (2560, 1080), (480, 320), (700, 1000), (1600, 900)];

    /// <summary>Parts of the names of the buttons that lead on or away, the best first.</summary>
    private static readonly string[] waysBack =
        ["Skip", "Collect", "Claim", "Continue", "Close", "OK", "Back", "Cancel", "Later", "Decline", "Quit", "Leave", "Lobby", "Yes", "No", "Menu"];

    /// <summary>What a player does is logged as an error too.</summary>
    private static readonly string[] expectedErrors = ["somehow cancelling match making happened after cancelling period", "Google sign-in canceled"];

    private readonly List<string> findings = [];
    private readonly Queue<string> latest = [];

    public TestGame Game { get; private set; } = world.Launch(device, brand);

    public int Gestures { get; private set; }

    public int Restarts { get; private set; }

    /// <summary>Where he came to his senses, and how often.</summary>
    public SortedDictionary<string, int> Places { get; } = [];

    private static ActiveScene Scene => AsyncSceneLoader.Instance.CurrentScene;

    private static bool IsInLobby => Scene == ActiveScene.Lobby && !AsyncSceneLoader.Instance.IsLoading && LobbyController.Instance is { Lobby_view: not null, IsLoggingIn: false }
        && !PopupManager.Instance.IsPopupShown && !OverlaysManager.Instance.IsOverlayShown;

    private double Now => Game.Host.Time.Game;

    /// <summary>Lets the monkey play.</summary>
    public void Romp(double gameSeconds)
    {
        FreeMonkey? monkey = null;
        var awayUntil = double.NaN;
        for (var left = gameSeconds; left > 0; left -= Step)
        {
            if (!monkey.IsAlive())
                monkey = Game.Do(FreeMonkey.Add);
            var gestures = monkey.Gestures;
            Go();
            Gestures += monkey.Gestures - gestures;
            if (Now >= awayUntil || Game.Host.IsInBackground != !double.IsNaN(awayUntil))
            {
                Game.Host.SetMinimised(false);
                awayUntil = double.NaN;
            }
            else if (double.IsNaN(awayUntil) && random.NextDouble() < Step / BetweenAbsences)
            {
                Game.Host.SetMinimised(true);
                awayUntil = Now + (random.NextDouble() * LongestAbsence);
            }
            if (random.NextDouble() < Step / BetweenSizes)
            {
                var (width, height) = sizes[random.Next(sizes.Length)];
                Game.Host.SetSize(width, height);
            }
        }
        if (monkey.IsAlive())
            Game.Do(monkey.Stop);
        Game.Host.SetMinimised(false);
    }

    /// <summary>Goes back to the lobby as a calm player does, and holds what it shows against the server.</summary>
    public void ComeBack()
    {
        var place = Game.Do(DescribePlace);
        Places[place] = Places.GetValueOrDefault(place) + 1;
        latest.Clear();
        var presses = new Dictionary<string, int>();
        var pressedAt = Now;
        var since = Now;
        while (!Game.Do(() => IsInLobby))
        {
            if (Now - since > LongestWayBack)
            {
                findings.Add($"There is no way back to the lobby from {place}: {this}. These can be pressed: "
                    + $"{string.Join(", ", Game.Host.ReachableButtons().Select(button => button.Node.Name))}. Pressed: {string.Join(", ", latest)}.");
                Restart();
                return;
            }
            var game = Game;
            Go();
            if (Game != game)
                since = pressedAt = Now;
            if (Now - pressedAt < Pause)
                continue;
            pressedAt = Now;
            Game.Do(() => PressWayBack(presses));
        }
        Compare();
    }

    /// <summary>Returns what was wrong since the last call: errors in the log, screens without a way back, and differences between client and server.</summary>
    public IReadOnlyList<string> TakeFindings()
    {
        string[] taken = [.. findings];
        findings.Clear();
        return taken;
    }

    public override string ToString() => Game.Do(() => $"{device} of {brand} at {Now:0} s is in {DescribePlace()}");

    private static string DescribePlace() => $"{Scene}{(AsyncSceneLoader.Instance.IsLoading ? " (loading)" : "")}/"
        + $"{PopupManager.Instance.GetOpenPopup?.GetType().Name ?? (OverlaysManager.Instance.IsOverlayShown ? "overlay" : GameController.Instance.IsInTutorial ? "lesson" : "free")}";

    private void Go()
    {
        world.Step(Step);
        NoteErrors();
        if (Game.Host.IsEnding)
            Restart();
    }

    private void Restart()
    {
        Restarts++;
        var size = Game.Host.Root.Size;
        try { Game.Dispose(); }
        catch (AggregateException e) { findings.Add($"At the end of the program: {e}"); }
        Game = world.Launch(device, brand);
    }

    private void NoteErrors()
    {
        var errors = Game.Host.TakeErrors().Select(error => $"{error}").Concat(world.Backend.Errors.Take().Select(error => $"Server: {error}"));
        findings.AddRange(errors.Where(error => !expectedErrors.Any(error.Contains)).Select(error => $"{this}: {error}"));
    }

    /// <summary>Presses what he has pressed least, so that he never turns in a circle.</summary>
    private void PressWayBack(Dictionary<string, int> presses)
    {
        var buttons = Game.Host.ReachableButtons().ToList();
        var ways = buttons.Where(button => RankOf(button) < waysBack.Length).ToList();
        // A screen without such a button may go on after a press anywhere.
        var way = (ways.Count > 0 ? ways : buttons).Append(null).MinBy(button => (presses.GetValueOrDefault(NameOf(button)), button == null, button == null ? 0 : RankOf(button)));
        presses[NameOf(way)] = presses.GetValueOrDefault(NameOf(way)) + 1;
        latest.Enqueue(NameOf(way));
        if (latest.Count > 16)
            latest.Dequeue();
        if (way != null)
            Game.Host.Click(way.Node);
        else
            Game.Host.Click(new System.Numerics.Vector2(random.NextSingle(), random.NextSingle()) * Game.Host.Root.Size);

        static string NameOf(Button? button) => button?.Node.Name ?? "anywhere";
    }

    private static int RankOf(Button button)
    {
        var rank = Array.FindIndex(waysBack, way => button.Node.Name.Contains(way, StringComparison.OrdinalIgnoreCase));
        return rank < 0 ? waysBack.Length : rank;
    }

    private void Compare()
    {
        var since = Now;
        while (Now - since < LongestAnswer && Game.DifferenceInBalances() != null)
            Go();
        if (Game.DifferenceInBalances() is { } difference)
            findings.Add($"{this}: {difference}.");
    }
}
