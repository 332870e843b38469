using common;
using Engine;
using rummy.controllers;
using rummy.utils;

namespace Gallery;

/// <summary>
/// Plays without sense for a while: a monkey has the pointer and the keys, and the window is resized, minimised and restored, and loses the
/// keyboard. Then he comes to his senses, and must get back to the lobby by the buttons that are there. He notes what is wrong, and goes on.
/// </summary>
public sealed class MonkeyPlayer(TestWorld world, string device, string brand, Random random) : WatchedPlayer(world, device, brand)
{
    /// <summary>In seconds of game time, on average.</summary>
    private const double BetweenSizes = 20;
    private const double BetweenAbsences = 40;
    private const double BetweenOtherWindows = 15;

    private const int LongestAbsence = 8;

    /// <summary>Seconds of game time between two presses of somebody who looks at what he presses.</summary>
    private const double Pause = 1;

    /// <summary>Seconds of game time after which a way back counts as missing.</summary>
    private const double LongestWayBack = 240;

    private static readonly (int Width, int Height)[] sizes = [(1920, 1080), (1280, 720), (1024, 768), (2560, 1080), (480, 320), (700, 1000), (1600, 900)];

    /// <summary>Parts of the names of the buttons that lead on or away, the best first.</summary>
    private static readonly string[] waysBack =
        ["Skip", "Collect", "Claim", "Continue", "Close", "OK", "Back", "Cancel", "Later", "Decline", "Quit", "Leave", "Lobby", "Yes", "No", "Menu"];

    public int Gestures { get; private set; }

    /// <summary>Where he came to his senses, and how often.</summary>
    public SortedDictionary<string, int> Places { get; } = [];

    /// <summary>Lets the monkey play.</summary>
    public void Romp(double gameSeconds)
    {
        Note("a romp");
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
            if (random.NextDouble() < Step / BetweenOtherWindows)
                Game.Host.Input.FocusLost();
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
        var presses = new Dictionary<string, int>();
        var pressedAt = Now;
        var since = Now;
        while (!Game.Do(() => IsLobbyFree))
        {
            if (Now - since > LongestWayBack)
            {
                Report($"There is no way back to the lobby from {place}: {this}. These can be pressed: "
                    + $"{string.Join(", ", Game.Host.ReachableButtons().Select(button => button.Node.Name))}. Pressed: {Latest}.");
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

    protected override string DescribePlace()
    {
        var place = PopupManager.Instance.GetOpenPopup?.GetType().Name
            ?? (OverlaysManager.Instance.IsOverlayShown ? "overlay" : GameController.Instance.IsInTutorial ? "lesson" : "free");
        return $"{Scene}{(AsyncSceneLoader.Instance.IsLoading ? " (loading)" : "")}/{place}";
    }

    private void Go()
    {
        World.Step(Step);
        NoteErrors();
        if (Game.Host.IsEnding)
            Restart();
    }

    /// <summary>Presses what he has pressed least, so that he never turns in a circle.</summary>
    private void PressWayBack(Dictionary<string, int> presses)
    {
        var buttons = Game.Host.ReachableButtons().ToList();
        var ways = buttons.Where(button => RankOf(button) < waysBack.Length).ToList();
        // A screen without such a button may go on after a press anywhere.
        var way = (ways.Count > 0 ? ways : buttons).Append(null)
            .MinBy(button => (presses.GetValueOrDefault(NameOf(button)), button == null, button == null ? 0 : RankOf(button)));
        presses[NameOf(way)] = presses.GetValueOrDefault(NameOf(way)) + 1;
        Note(NameOf(way));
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
            Report($"{this}: {difference}.");
    }
}
