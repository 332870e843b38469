using System.Diagnostics;
using cardGames;
using cardGames.models;
using cardGames.views;
using common;
using Gallery;
using Gallery.topicals;
using LocalServer;
using rummy.controllers;
using rummy.utils;
using rummy.views;

namespace Benchmarks;

/// <summary>
/// A robot plays timed events at all three games until it has collected every chest. After each match the table's panel, the summary
/// and the server must agree on the points, and each chest must be paid once.
/// </summary>
internal sealed class EventRuns
{
    private const int Events = 10;
    private const int ChestsInRow = 6;
    private const int MostMatches = 60;

    /// <summary>The longest step in which a robot's double tap still counts.</summary>
    private const double Step = .05;

    private readonly TestWorld world;
    private readonly TestGame game;
    private readonly TableOffer offer;
    private readonly int playerId;
    private readonly List<int> earned = [];

    private EventRuns(TestWorld world, string brand)
    {
        this.world = world;
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        world.Backend.Get<Tables>().SecondsBetweenRounds = 1;
        game = world.Launch(SamplePlayer.Device, brand).RunToLobby();
        playerId = ModelManager.Instance.GetUser()!.GetID();
        // The popup's explanation has been seen.
        ServerPlayerStateController.Instance.Set("Topical_FTUE_Shown", 2);
        offer = Rooms.Tables.First(table => table.Game == GameOf(brand) && table is { World: 2, BuyIn: > 1_000, Kavrels.Count: > 1 });
        TableRobot robot = brand switch
        {
            "kavrels" => TableRobot.Add<GinRobot>(),
            "brisko" => TableRobot.Add<ContractRobot>(),
            _ => TableRobot.Add<TileRobot>(),
        };
        robot.ThinkingTime = 0;
    }

    private static NewTopicalsController Topicals => NewTopicalsController.instance;

    private static PopupManager Popups => PopupManager.Instance;

    private static ModularEndGameOverlay? EndScreen => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>();

    private static bool IsInLobby => AsyncSceneLoader.Instance is { CurrentScene: BaseAsyncSceneLoader.ActiveScene.Lobby, IsLoading: false };

    private long CoinsOnServer => world.Backend.Visit(playerId, visit => visit.Player.Coins);

    public static void Print()
    {
        var watch = Stopwatch.StartNew();
        foreach (var (index, brand) in new[] { "kavrels", "brisko", "tessora" }.Index())
        {
            using var world = new TestWorld(seed: 7 + index);
            var runs = new EventRuns(world, brand);
            // Ten in all: four, three and three.
            var matches = Enumerable.Range(0, (Events + 2 - index) / 3).Select(_ => runs.PlayEvent()).ToList();
            Console.WriteLine($"{brand}: {matches.Count} events with {string.Join(", ", matches)} matches. Panel, summary and server agreed on the points of each, "
                + $"and all {matches.Count * ChestsInRow} chests were paid once. "
                + $"A match has brought {runs.earned.Average():0.0} points, at most {runs.earned.Max()}. {watch.Elapsed.TotalSeconds:0} s so far.");
        }
    }

    private static string GameOf(string brand) => brand switch { "brisko" => "C", "tessora" => "T", _ => "G" };

    /// <returns>The matches that it took.</returns>
    private int PlayEvent()
    {
        game.BeginEvent();
        var collected = CollectChests();
        for (var matches = 1; matches <= MostMatches; matches++)
        {
            PlayMatch();
            collected += CollectChests();
            if (collected == ChestsInRow)
                return matches;
        }
        throw new TimeoutException($"After {MostMatches} matches only {collected} chests are open.");
    }

    private void PlayMatch()
    {
        world.Backend.Visit(playerId, visit => visit.Player.Coins = 100_000);
        var before = game.Change(_ => { }).Points;
        ClearLobby();
        LobbyController.Instance.ConnectToTable(game.FetchTable(offer));
        RunUntil(() => EndScreen?.EndGameUserControls.Node.Active == true);
        // The key for kavrels and the bar behind it take a while.
        world.Run(12);
        Compare(before);
        EndScreen!.EndGameUserControls.ReturnToLobby();
        RunUntil(() => IsInLobby);
        world.Run(1);
        ClearLobby();
    }

    private void RunUntil(Func<bool> condition)
    {
        for (var seconds = 0.0; !condition(); seconds += Step)
        {
            if (seconds > 3600)
                throw new TimeoutException($"A match is stuck under {Popups.GetOpenPopup}, and the server has {game.MatchOnServer()}.");
            world.Step(Step);
            if (EndScreen != null && Popups.IsPopupShown)
                Popups.HidePopup();
        }
    }

    private void Compare(int before)
    {
        var (points, ofMatch) = world.Backend.Visit(playerId, visit =>
        {
            var running = world.Backend.Get<Topicals>().Running(visit)!;
            return (running.Points, $"{running.MatchId}" == game.MatchOnServer()!.GameId ? running.MatchPoints : 0);
        });
        earned.Add(ofMatch);
        Expect("what the match has added", ofMatch, points - before);
        Expect("the controller's sum", ofMatch, Topicals.TopicalAwardSum);
        Expect("the controller's balance", points, Topicals.CurrentlyActiveTopical!.TopicalPoints);
        var summary = EndScreen!.Node.AllBelow<TopicalSummary>().FirstOrDefault(summary => summary.Node.IsActive);
        Expect("the summary", ofMatch, summary == null ? 0 : int.Parse(summary.m_quantityText.Content));
        Expect("the panel", Topicals.GetCurrentProgressionText(formatted: true), TableBannerView.Instance!.topicalsInGameView.progressBarText.Content);

        static void Expect(string what, object expected, object found)
        {
            if ($"{expected}" != $"{found}")
                throw new InvalidOperationException($"{what} is {found}, but the server has {expected}.");
        }
    }

    private int CollectChests()
    {
        var chests = 0;
        while (Topicals.GetCheckpointsWithState(ProgressBarCheckpointState.ReadyToCollect) is { Count: > 0 } ready)
        {
            var before = CoinsOnServer;
            var prizes = ready.ToDictionary(chest => chest.OrderId, chest => Topicals.GetGoodsListForCheckpoint(new() { orderID = chest.OrderId }).CoinsValue);
            ClearLobby();
            Topicals.OpenTopicalPopup(AddMode.ShowAndRemove);
            world.Run(1);
            game.Press("Collect");
            world.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<TopicalRewardOverlay>() != null);
            world.Run(1);
            game.Press("Collect");
            world.RunUntil(() => OverlaysManager.Instance.GetActiveOverlay<TopicalRewardOverlay>() == null);
            world.Run(1);
            chests++;
            var running = game.Change(_ => { });
            // After the last chest there is a new row, in which the free chest is ready again.
            var paid = running.Row > 0 ? prizes.Values.Single() : prizes.Single(chest => running.Paid.Contains(chest.Key)).Value;
            var shown = ModelManager.Instance.GetUser()!.GetCoins();
            if (CoinsOnServer - before != paid || shown != CoinsOnServer)
                throw new InvalidOperationException($"A chest of {paid} coins has brought {CoinsOnServer - before}, and the player sees {shown} coins.");
            if (running.Row > 0)
                break;
        }
        ClearLobby();
        return chests;
    }

    private void ClearLobby()
    {
        world.Run(1);
        Popups.RemovePopups();
        OverlaysManager.Instance.EndScene();
        world.Run(1);
    }
}
