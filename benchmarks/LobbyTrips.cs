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

/// <summary>A robot goes from the lobby to a table and back, with skips, rematches, new games and cuts on the end screen.</summary>
internal sealed class LobbyTrips
{
    private const int Trips = 50;

    /// <summary>The longest step in which a robot's double tap still counts.</summary>
    private const double Step = .05;

    /// <summary>A trip that lasts longer, in seconds of game time, is stuck.</summary>
    private const int LongestTrip = 3600;

    private static readonly string[] WaysOn = ["LobbyButton", "RematchButton", "NewGameButton"];

    private readonly SortedDictionary<string, int> counts = [];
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

    public static void Print()
    {
        using var world = new TestWorld(seed: 7);
        var trips = new LobbyTrips(world);
        var watch = Stopwatch.StartNew();
        var leaks = trips.game.Host.FindLeaks(trips.MakeTrip, Trips);
        Console.WriteLine($"{Trips} trips after a first one, in {watch.Elapsed.TotalSeconds:0} s, none stuck. "
            + string.Join(", ", trips.counts.Select(count => $"{count.Key}: {count.Value}")));
        Console.WriteLine(leaks.Count == 0 ? "Nothing was left behind." : string.Join('\n', leaks));
    }

    private void MakeTrip()
    {
        PopupManager.Instance.RemoveAllPopups();
        var tap = game.Host.Time.Game;
        LobbyController.Instance.ConnectToTable(table);
        game.World.RunUntil(() => GameController.Instance.currentTable is { State: RummyGameState.Deal } && !IsInLobby && !AsyncSceneLoader.Instance.IsLoading);
        Count($"from the tap to the open table {game.Host.Time.Game - tap:0.0} s");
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
        game.World.Run(3);
        PopupManager.Instance.RemoveAllPopups();
        game.World.Run(3);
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
        if (EndScreen == null)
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

    private static bool IsWorthPressing(Button button) => PopupManager.Instance.IsPopupShown
        ? button.Node.Name == "CloseButton"
        : button.Node.Name == "SkipButton" || WaysOn.Contains(button.Node.Name);

    private void AssertBalance(long shown)
    {
        var kept = game.World.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Coins);
        if (shown != kept)
            throw new InvalidOperationException($"The player sees {shown} coins, but the server has {kept}.");
    }

    private bool Chance(double seconds) => random.NextDouble() < Step / seconds;

    private void Count(string what) => counts[what] = counts.GetValueOrDefault(what) + 1;
}
