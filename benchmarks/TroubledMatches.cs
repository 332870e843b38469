using System.Diagnostics;
using cardGames.models;
using common;
using Gallery;
using LocalServer;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using rummy.utils;
using EndAs = cardGames.EndAs;

namespace Benchmarks;

/// <summary>Two robots play matches against each other, with cuts, delays, absences and quits at random moments.</summary>
internal static class TroubledMatches
{
    private const int MatchesPerReport = 10;

    /// <summary>The longest step in which a robot's double tap still counts.</summary>
    private const double Step = .05;

    /// <summary>On average, for each robot.</summary>
    private const double SecondsBetweenTroubles = 25;

    /// <summary>Seconds from the restored connection until the snapshot is on the table. A further trouble can hold the snapshot back.</summary>
    private const double QuickReturn = .3;

    /// <summary>A match that lasts longer, in seconds of game time, is stuck.</summary>
    private const int LongestMatch = 1800;

    public static void PrintGin() => Print(matches: 1000, "kavrels", TestTables.SingleRound, GinRobot.SitDown);

    public static void PrintContract() => Print(matches: 500, "brisko", TestTables.Rummy30SingleRound, ContractRobot.SitDown);

    public static void PrintTiles() => Print(matches: 200, "tessora", TestTables.TilesSingleRound, TileRobot.SitDown);

    private static void Print(int matches, string brand, TableOffer offer, Func<TestGame, IRummyMatch, TableRobot> sitDown)
    {
        using var world = new TestWorld(seed: 7);
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        var counts = new SortedDictionary<string, int>();
        var random = new Random(7);
        Entrant Enter(string device) => new(SampleLesson.PutBehind(world.Launch(device, brand).RunToLobby()), offer, sitDown, random, counts);
        Entrant[] entrants = [Enter("ann"), Enter("bob")];
        var watch = Stopwatch.StartNew();
        for (var match = 1; match <= matches; match++)
        {
            Array.ForEach(entrants, entrant => entrant.Begin());
            for (var seconds = 0.0; !entrants.All(entrant => entrant.IsDone); seconds += Step)
            {
                if (seconds > LongestMatch)
                    throw new TimeoutException($"Match {match} is stuck: {string.Join("; ", entrants.AsEnumerable())}.");
                world.Step(Step);
                Array.ForEach(entrants, entrant => entrant.Game.Do(entrant.Act));
            }
            if (match % MatchesPerReport == 0)
                Console.WriteLine($"{match} matches in {watch.Elapsed.TotalSeconds:0} s, none stuck. "
                    + string.Join(", ", counts.Select(count => $"{count.Key}: {count.Value}")));
        }
    }

    private sealed class Entrant
    {
        private readonly Random random;
        private readonly SortedDictionary<string, int> counts;
        private readonly RummySitAndGoMatch table;
        private readonly Func<TestGame, IRummyMatch, TableRobot> sitDown;
        private TableRobot? robot;
        private bool hasArrived;
        private double? awayUntil;
        private double? reconnectedAt;

        public Entrant(TestGame game, TableOffer offer, Func<TestGame, IRummyMatch, TableRobot> sitDown, Random random, SortedDictionary<string, int> counts)
        {
            Game = game;
            this.random = random;
            this.counts = counts;
            table = game.FetchTable(offer);
            this.sitDown = sitDown;
            game.Do(() => RummyGameServerManager.Instance.Socket_Reconnected_Event += () => reconnectedAt = Now);
        }

        public TestGame Game { get; }

        public bool IsDone { get; private set; }

        private static GameController Controller => GameController.Instance;

        private static bool IsInLobby => AsyncSceneLoader.Instance is { CurrentScene: BaseAsyncSceneLoader.ActiveScene.Lobby, IsLoading: false };

        private static int PlayerId => ModelManager.Instance.GetUser()!.GetID();

        private double Now => Game.Host.Time.Real;

        public void Begin() => Game.Do(() =>
        {
            Game.World.Backend.Visit(PlayerId, visit => visit.Player.Coins = Math.Max(visit.Player.Coins, 10 * table.Buy_in));
            IsDone = false;
            SitDown();
        });

        public void Act()
        {
            // Refused moves and the like are what the troubles lead to, so they are counted.
            foreach (var error in Game.Host.TakeErrors())
                Count($"error \"{error.Text.Split('\n')[0]}\"");
            if (reconnectedAt is { } since && !Controller.IsInReconnect)
            {
                Count(Now - since <= QuickReturn ? $"returns within {QuickReturn} s" : "slower returns");
                reconnectedAt = null;
            }
            if (Now >= awayUntil)
            {
                awayUntil = null;
                Game.Host.SetMinimised(false);
            }
            if (IsDone || awayUntil != null || AsyncSceneLoader.Instance.IsLoading)
                return;
            if (IsInLobby)
                ActInLobby();
            else
                ActAtTable();
        }

        public override string ToString() => Game.Do(() =>
            $"{Game.Device} is in {AsyncSceneLoader.Instance.CurrentScene} at {Controller.currentTable?.State}, and the server has {Game.MatchOnServer()}");

        private void SitDown()
        {
            hasArrived = false;
            PopupManager.Instance.RemoveAllPopups();
            robot?.Node.DestroyNow();
            robot = sitDown(Game, table);
        }

        private void ActInLobby()
        {
            if (!hasArrived)
                return;
            if (Game.MatchOnServer()?.State == MatchState.GameOver)
                IsDone = true;
            else
                SitDown();
        }

        private void ActAtTable()
        {
            hasArrived = true;
            if (Controller.EndedAs is { } end && Controller.IsSettled)
                Leave(end);
            else if (!Controller.GameEnded && random.NextDouble() < Step / SecondsBetweenTroubles)
                MakeTrouble();
        }

        private void Leave(EndAs end)
        {
            var shown = ModelManager.Instance.GetUser()!.GetCoins();
            var kept = Game.World.Backend.Visit(PlayerId, visit => visit.Player.Coins);
            if (shown != kept)
                throw new InvalidOperationException($"{Game.Device} sees {shown} coins, but the server has {kept}.");
            var match = Game.MatchOnServer()!;
            if (Controller.currentTable!.Score != (match.Score, match.OpponentScore))
                throw new InvalidOperationException($"{Game.Device} sees the score {Controller.currentTable.Score}, but the server has {match}.");
            Count($"{end}");
            Controller.RemtachDeclined();
            AsyncSceneLoader.Instance.LoadLobbyScene(null, isReconnectFromGame: false);
        }

        private void MakeTrouble()
        {
            switch (random.Next(10))
            {
                case < 3:
                    Count("cuts");
                    RummyGameServerManager.Instance.SimulateDisconnectEditor();
                    break;
                case < 5:
                    Count("delays");
                    Game.World.Faults.Add(Fault.Delay(Target.ToClient("C4"), 5, times: 1));
                    break;
                case < 7:
                    Count("absences");
                    awayUntil = Now + random.Next(1, 10);
                    Game.Host.SetMinimised(true);
                    break;
                case < 9:
                    Count("refreshes");
                    Controller.ReconnectForRefresh(fullRefresh: random.Next(2) == 0);
                    break;
                default:
                    Count("quits");
                    Controller.SendQuitGameCommand();
                    break;
            }
        }

        private void Count(string what) => counts[what] = counts.GetValueOrDefault(what) + 1;
    }
}
