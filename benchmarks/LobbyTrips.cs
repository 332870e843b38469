using System.Diagnostics;
using cardGames.models;
using common;
using Engine;
using Gallery;
using LocalServer;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using rummy.utils;
using rummy.views;
using rummy.views.popups;

namespace Benchmarks;

/// <summary>A robot goes from the lobby to a table and back, with level-ups, skips, rematches, new games and cuts on the end screen, and closes the popups that come.</summary>
internal sealed class LobbyTrips
{
    private const int Trips = 50;

    /// <summary>The longest step in which a robot's double tap still counts.</summary>
    private const double Step = .05;

    /// <summary>A trip that lasts longer, in seconds of game time, is stuck.</summary>
    private const int LongestTrip = 3600;

    private const int TripsPerLevel = 5;

    /// <summary>The clips of the search popup: the opponent's greeting and the exit.</summary>
    private const double SearchClipSeconds = 1.2 + .45;

    private static readonly string[] WaysOut = ["CloseButton", "OK", "Collect", "Continue", "ClaimChallengeButton"];
    private static readonly string[] WaysOn = ["LobbyButton", "RematchButton", "NewGameButton"];

    private readonly SortedDictionary<string, int> counts = [];
    private readonly List<(double Late, double Stalled)> starts = [];
    private readonly Random random = new(7);
    private readonly TestGame game;
    private readonly RummySitAndGoMatch table;

    private LobbyTrips(TestWorld world)
    {
        game = world.Launch(SamplePlayer.Device).RunToLobby();
        table = game.FetchTable(TestTables.SingleRound);
        new Node(GameController.Instance.Node, "Robot").Add<GinRobot>();
    }

    private static ModularEndGameOverlay? EndScreen => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>();

    private static bool IsInLobby => AsyncSceneLoader.Instance is { CurrentScene: BaseAsyncSceneLoader.ActiveScene.Lobby, IsLoading: false };

    /// <summary>The time to cancel, the server's search, the popup's clips, and the pause in which the curtain opens.</summary>
    private double PlannedWait =>
        GameController.Instance.cancelGraceTime + game.World.Backend.Get<Matchmaking>().OpponentAfterSeconds + SearchClipSeconds + StartRoundCommand.START_SHUFFLE_DELAY;

    public static void Print()
    {
        using var world = new TestWorld(seed: 7);
        var trips = new LobbyTrips(world);
        var watch = Stopwatch.StartNew();
        var leaks = trips.game.Host.FindLeaks(trips.MakeTrip, Trips);
        Console.WriteLine($"{Trips} trips after a first one, in {watch.Elapsed.TotalSeconds:0} s, none stuck. "
            + string.Join(", ", trips.counts.Select(count => $"{count.Key}: {count.Value}")));
        var later = trips.starts.Skip(1).Select(start => start.Stalled).Order().ToList();
        Console.WriteLine($"From the tap to the first card, over the waits of {trips.PlannedWait:0.00} s: at most {trips.starts.Max(start => start.Late):0.00} s of game time. "
            + $"Frames that took longer than 1/60 s add {trips.starts[0].Stalled:0.00} s the first time, and later {later[later.Count / 2]:0.00} s in the median.");
        Console.WriteLine(leaks.Count == 0 ? "Nothing was left behind." : string.Join('\n', leaks));
    }

    private void MakeTrip()
    {
        if (starts.Count % TripsPerLevel == 0)
            game.World.Backend.Get<Rewards>().AlmostLevelUp(ModelManager.Instance.GetUser()!.GetID());
        ClosePopups();
        RunToFirstCard();
        for (var seconds = 0.0; !IsHome(); seconds += Step)
        {
            if (seconds > LongestTrip)
                throw new TimeoutException($"A trip is stuck under {PopupManager.Instance.GetOpenPopup}, and the server has {game.MatchOnServer()}.");
            game.World.Step(Step);
            foreach (var error in game.Host.TakeErrors())
                Count($"error \"{error.Text.Split('\n')[0]}\"");
            if (Chance(seconds: 1))
                Act();
        }
        AssertBalance(ModelManager.Instance.GetUser()!.GetCoins());
        ClosePopups();
    }

    /// <summary>The first cards on the table are those of the shuffle, which starts when the hand has asked for its cards.</summary>
    private void RunToFirstCard()
    {
        var tap = game.Host.Time.Game;
        var stalled = 0.0;
        LobbyController.Instance.ConnectToTable(table);
        while (BaseTableAnimationView.Instance?.ShuffleView?.CardDealtPlayback == null)
        {
            if (game.Host.Time.Game - tap > LongestTrip)
                throw new TimeoutException($"No cards come under {PopupManager.Instance.GetOpenPopup}, and the server has {game.MatchOnServer()}.");
            var begin = Stopwatch.GetTimestamp();
            game.World.Step(TestWorld.Frame);
            stalled += Math.Max(0, Stopwatch.GetElapsedTime(begin).TotalSeconds - TestWorld.Frame);
        }
        starts.Add((game.Host.Time.Game - tap - PlannedWait, stalled));
    }

    /// <summary>Closes what the lobby shows, until it has been quiet for a while.</summary>
    private void ClosePopups()
    {
        for (var tries = 0; ; tries++)
        {
            game.World.Run(3);
            if (!PopupManager.Instance.IsPopupShown)
                return;
            if (tries == 20)
                throw new TimeoutException($"{PopupManager.Instance.GetOpenPopup} can't be closed.");
            ClosePopup();
        }
    }

    private void ClosePopup()
    {
        Count($"tries to close {PopupManager.Instance.GetOpenPopup!.GetType().Name}");
        if (WaysOut.Select(game.Host.FindButton).FirstOrDefault(button => button != null) is { } way)
            game.Host.Click(way.Node);
        else
            game.Host.PressKey(KeyCode.Escape);
    }

    private bool IsHome() => IsInLobby && PopupManager.Instance.GetOpenPopup is not SearchingForPlayerPopup && !GameController.Instance.loadingNewGame
        && game.MatchOnServer()?.State == MatchState.GameOver;

    private void Act()
    {
        if (IsInLobby && !GameController.Instance.SearchingForPlayers && !PopupManager.Instance.IsPopupShown)
        {
            Count("games found running from the lobby");
            LobbyController.Instance.ConnectToTable(table);
        }
        if (PopupManager.Instance.GetOpenPopup is { IsClosing: false } and not SearchingForPlayerPopup && (IsInLobby || EndScreen != null))
        {
            ClosePopup();
            return;
        }
        if (EndScreen == null)
            return;
        if (EndScreen.LevelUpSubPopup.Node.Active)
            Count("seconds of level-ups");
        // The robot seldom acts while the phases run, so that most of them are seen.
        if (!EndScreen.EndGameUserControls.Node.Active && random.Next(10) != 0)
            return;
        if (random.Next(10) == 0)
        {
            Count("cuts");
            RummyGameServerManager.Instance.SimulateDisconnectEditor();
        }
        else if (PopupManager.Instance.GetOpenPopup is OverlayTableUnlocked unlocked)
        {
            Count("overlays of unlocked tables");
            unlocked.ButtonClicked();
        }
        else if (game.Host.ReachableButtons().Where(IsWorthPressing).ToList() is [_, ..] buttons)
        {
            var button = buttons[random.Next(buttons.Count)];
            Count(button.Node.Name);
            game.Host.Click(button.Node);
        }
    }

    /// <summary>"Continue" refuses the video that a level-up offers.</summary>
    private static bool IsWorthPressing(Button button) => button.Node.Name is "SkipButton" or "Continue" || WaysOn.Contains(button.Node.Name);

    private void AssertBalance(long shown)
    {
        var kept = game.World.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Coins);
        if (shown != kept)
            throw new InvalidOperationException($"The player sees {shown} coins, but the server has {kept}.");
    }

    private bool Chance(double seconds) => random.NextDouble() < Step / seconds;

    private void Count(string what) => counts[what] = counts.GetValueOrDefault(what) + 1;
}
