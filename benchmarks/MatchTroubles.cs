using System.Globalization;
using System.Text.Json;
using System.Text.RegularExpressions;
using cardGames;
using cardGames.models;
using common;
using common.comm;
using Engine;
using Gallery;
using Gallery.quests;
using LocalServer;
using rummy.controllers;
using rummy.utils;
using rummy.views;
using static common.BaseAsyncSceneLoader;

namespace Benchmarks;

/// <summary>
/// Plays the same two matches again and again, each time with one trouble at another message or request. Prints where the player gets stuck, and where the table,
/// the end screens, the lobby and what the server has booked differ from an undisturbed run. Some differences are right: a new login brings a contest's
/// prize, and after a restart or a lost deal the end screen knows no packs.
/// </summary>
internal static partial class MatchTroubles
{
    private sealed record Trouble(string Kind, string Target, int Number)
    {
        public override string ToString() => $"{Kind}: {Target} #{Number}";
    }

    private const int Workers = 4;

    private static readonly string[] onSocket = ["late", "cut", "unanswered", "outage", "restart", "sleep"];
    private static readonly string[] onWeb = ["late", "cut", "unanswered", "silent"];

    /// <summary>Nobody waits for an answer to these.</summary>
    private static readonly string[] reports = ["web:", "in:XX", "out:XX"];

    /// <param name="part">A regular expression for the troubles to try, such as "^late: out:C4"; null for all, which takes an hour.</param>
    public static void Print(string brand, string? part)
    {
        var (usual, passed) = OnOwnThread(() =>
        {
            using var run = new Run(brand, trouble: null);
            return (run.Play(), run.Passed);
        });
        var troubles = passed.Where(target => !reports.Any(target.StartsWith)).GroupBy(target => target).SelectMany(same => same.Index())
            .SelectMany(each => (IsMessage(each.Item) ? onSocket : onWeb).Select(kind => new Trouble(kind, each.Item, each.Index + 1)))
            .Where(trouble => part == null || Regex.IsMatch($"{trouble}", part)).ToList();
        Console.WriteLine($"{brand}: {troubles.Count} troubles.");
        troubles.AsParallel().WithDegreeOfParallelism(Workers).ForAll(trouble =>
        {
            var now = OnOwnThread(() =>
            {
                using var run = new Run(brand, trouble);
                return run.Play();
            });
            var differences = now.Where(seen => usual.GetValueOrDefault(seen.Key) != seen.Value)
                .Select(seen => $"\n  {seen.Key}: no longer {Only(usual.GetValueOrDefault(seen.Key), seen.Value)}, but {Only(seen.Value, usual.GetValueOrDefault(seen.Key))}");
            if (string.Concat(differences) is { Length: > 0 } text)
                Console.WriteLine($"{trouble}{text}");
        });
    }

    private static bool IsMessage(string target) => target == Target.Connect || target.StartsWith("in:", StringComparison.Ordinal) || target.StartsWith("out:", StringComparison.Ordinal);

    /// <summary>Games find their host by the thread, and a run may end while its game is still there.</summary>
    private static T OnOwnThread<T>(Func<T> action) => Task.Factory.StartNew(action, TaskCreationOptions.LongRunning).GetAwaiter().GetResult();

    private static string Only(string? texts, string? others)
    {
        var left = (texts ?? "").Split('|').ToList();
        foreach (var text in (others ?? "").Split('|'))
            left.Remove(text);
        return $"[{string.Join('|', left)}]";
    }

    [GeneratedRegex(@"\d+:\d\d(:\d\d)?|\d+[dhms]\b|<sprite=1> [\d.]+K")]
    private static partial Regex Changing();

    private sealed class Run : IDisposable
    {
        private const double OutageSeconds = 12;

        /// <summary>In seconds of game time, before a popup is answered and before the next seat is asked for.</summary>
        private const double Look = 3;
        private const double LongestStay = 10;

        /// <summary>Seconds of game time for which the table may differ from the server's while nothing moves.</summary>
        private const double LongestDifference = 8;

        private readonly SortedDictionary<string, string> seen = [];
        private readonly TestWorld world = new(seed: 7);
        private readonly TableOffer table;
        private readonly string brand;
        private readonly Trouble? trouble;
        private readonly int playerId;
        private TestGame game;
        private TableRobot? robot;
        private JsonElement before;
        private double now;
        private double freeSince;
        private double stillSince;
        private double outageEnds;
        private bool isDue;
        private int left;

        public Run(string brand, Trouble? trouble)
        {
            (this.brand, this.trouble, left) = (brand, trouble, trouble?.Number ?? 0);
            table = brand switch { "kavrels" => TestTables.ThreeRounds, "brisko" => TestTables.ClassicForContest, _ => TestTables.TilesForContest };
            world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
            game = world.Launch(SamplePlayer.Device, brand).RunToLobby();
            playerId = game.Do(() => ModelManager.Instance.GetUser()!.GetID());
            world.Run(6);
            Close();
            game.BeginQuest(QuestKind.Boost);
            game.CountEveryTableForQuest();
            game.LeadToEndOfStage(1);
            var tables = world.Backend.Get<Tables>();
            tables.OpponentsRematchAnswer = LocalServer.RematchAnswer.Never;
            tables.Prepare(brand == "kavrels" ? ["knock", "gin", "knock", "gin", "knock", "gin"] : ["contract-hunt", "contract-going-out", "contract-hunt", "contract-hunt"]);
            world.Faults.Passing = Pass;
        }

        public List<string> Passed { get; } = [];

        private static bool IsFree => !AsyncSceneLoader.Instance.IsLoading && LobbyController.Instance is { IsLoggingIn: false };

        private static ActiveScene Scene => AsyncSceneLoader.Instance.CurrentScene;

        private static ModularEndGameOverlay? EndScreen => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>();

        private LocalServer.MatchView? Match => world.Backend.Get<Tables>().Look(playerId);

        /// <summary>Returns what there was to see and what was booked, by place.</summary>
        public IReadOnlyDictionary<string, string> Play()
        {
            try
            {
                before = ReadPlayer();
                game.Do(SitDown);
                PlayMatch("first", "NewGameButton");
                PlayMatch("second", "LobbyButton");
                Until(() => Scene == ActiveScene.Lobby && IsFree, 60);
                // What was lost is asked for again.
                GoOn(60);
                Close();
                GoOn(Look);
                seen["lobby"] = game.Do(() => Read(game.Host.Root));
                seen["balances"] = game.DifferenceInBalances() ?? "";
            }
            catch (TimeoutException e)
            {
                seen["stuck"] = e.Message;
            }
            return seen;
        }

        public void Dispose()
        {
            game.Host.TakeErrors();
            world.Backend.Errors.Take();
            world.Dispose();
        }

        private void PlayMatch(string name, string next)
        {
            var previous = name == "first" ? null : Match?.GameId;
            Until(() => Match is { } match && match.GameId != previous, 150);
            Until(() => Match!.State == MatchState.GameOver && (EndGameController.Instance.HasShownAll || (Scene == ActiveScene.Lobby && now - freeSince > LongestStay)), 400);
            GoOn(LongestStay);
            NoteBooked(name);
            if (game.Do(() => EndScreen) is not { } screen)
                return;
            var opponent = game.Do(() => GameController.Instance.currentTable!.GetUser(GameController.OPPONENT)!.Nickname!);
            seen[$"{name} end screen"] = game.Do(() => Read(screen.Node)).Replace(opponent, "~", StringComparison.Ordinal);
            game.Press(next);
        }

        private void SitDown() => LobbyController.Instance.ConnectToTable(game.FetchTable(table));

        private void Close() => game.Do(() =>
        {
            PopupManager.Instance.RemoveAllPopups();
            OverlaysManager.Instance.HideAllOverlays();
            OverlaysManager.Instance.EndScene();
        });

        private void Pass(string target)
        {
            lock (Passed)
                Passed.Add(target);
            if (now < outageEnds)
                world.Faults.Add(target == Target.Connect ? Fault.Missing(target, times: 1) : IsMessage(target) ? Fault.Silence(target, times: 1) : Fault.Cut(target, times: 1));
            if (target != trouble?.Target || --left != 0)
                return;
            switch (trouble.Kind)
            {
                case "late": world.Faults.Add(Fault.Delay(target, OutageSeconds, times: 1)); break;
                case "cut": world.Faults.Add(Fault.Cut(target, times: 1)); break;
                case "unanswered": world.Faults.Add(Fault.CutAfter(target, times: 1)); break;
                case "silent": world.Faults.Add(Fault.Silence(target, times: 1)); break;
                default: isDue = true; break;
            }
        }

        /// <summary>What can't be done while a message passes.</summary>
        private void Strike()
        {
            isDue = false;
            if (trouble!.Kind == "sleep")
                world.Sleep(TimeSpan.FromMinutes(10));
            else if (trouble.Kind == "outage")
            {
                outageEnds = now + OutageSeconds;
                world.Server.Game.CutAll();
            }
            else
            {
                game.Host.TakeErrors();
                game.Dispose();
                game = world.Launch(SamplePlayer.Device, brand);
            }
        }

        private void Until(Func<bool> condition, double seconds)
        {
            for (var end = now + seconds; !game.Do(condition); Step())
            {
                if (now > end)
                    throw new TimeoutException(game.Do(() => $"{Scene}, {GameController.Instance.currentTable?.State}, {PopupManager.Instance.GetOpenPopup?.GetType().Name ?? "no popup"}. The server has {Match?.State}."));
            }
        }

        private void GoOn(double seconds)
        {
            for (var end = now + seconds; now < end;)
                Step();
        }

        private void Step()
        {
            world.Step(WatchedPlayer.Step);
            now += WatchedPlayer.Step;
            if (isDue)
                Strike();
            game.Do(Act);
        }

        private void Act()
        {
            if (!IsFree || PopupManager.Instance.GetOpenPopup is SearchingForPlayerPopup)
            {
                freeSince = now;
            }
            else if (PopupManager.Instance.GetOpenPopup is { } popup)
            {
                if (now - freeSince > Look && game.Host.ReachableButtons().FirstOrDefault(button => button.Node.IsWithin(popup.Node)) is { } button)
                {
                    game.Host.Click(button.Node);
                    freeSince = now;
                }
            }
            else if (Scene == ActiveScene.Game && EndScreen == null && BaseTableAnimationView.Instance != null)
            {
                freeSince = now;
                robot = TableRobot.ForTable(robot);
                Compare(robot);
            }
            else if (Scene == ActiveScene.Lobby && now - freeSince > 2 * LongestStay && !seen.ContainsKey("second booked"))
            {
                freeSince = now;
                SitDown();
            }
        }

        /// <summary>The robot waits while the table differs from the server's.</summary>
        private void Compare(TableRobot robot)
        {
            var isStill = GameController.Instance is { IsInReconnect: false, GameEnded: false, currentTable.IsPlayerTurn: true } && BaseTableAnimationView.Instance!.IsAtRest
                && !robot.IsMoving && !GameServerManager.Instance.Commands_manager.IsHeld(CommandsManager.QueueTypes.Game);
            if (!isStill)
                stillSince = now;
            if (now - stillSince < .4)
                return;
            var difference = game.DifferenceFromServer();
            robot.ThinkingTime = difference == null ? .6 : 2 * LongestDifference;
            if (difference != null && now - stillSince > LongestDifference)
                seen["table"] = difference;
        }

        private JsonElement ReadPlayer() => world.Backend.Run(() => JsonElement.Parse(world.Backend.Store.Disk.Read($"player-{playerId}")!));

        private void NoteBooked(string match)
        {
            var after = ReadPlayer();
            seen[$"{match} booked"] = string.Join('|', Changes("", before, after));
            before = after;
        }

        private static IEnumerable<string> Changes(string path, JsonElement old, JsonElement now) => now.ValueKind switch
        {
            JsonValueKind.Object => now.EnumerateObject().SelectMany(member =>
                Changes($"{path}.{member.Name}", old.ValueKind == JsonValueKind.Object && old.TryGetProperty(member.Name, out var was) ? was : default, member.Value)),
            JsonValueKind.Array => now.EnumerateArray().Index().SelectMany(each =>
                Changes($"{path}.{each.Index}", old.ValueKind == JsonValueKind.Array ? old.EnumerateArray().ElementAtOrDefault(each.Index) : default, each.Item)),
            JsonValueKind.Number when old.ValueKind != JsonValueKind.Number || old.GetRawText() != now.GetRawText() =>
                [string.Create(CultureInfo.InvariantCulture, $"{path} {now.GetDouble() - (old.ValueKind == JsonValueKind.Number ? old.GetDouble() : 0):+0;-0}")],
            _ => [],
        };

        private static string Read(Node root) => Changing().Replace(string.Join('|', root.AllBelow<Text>().Where(text => text.IsRunning).Select(text => text.Content)), "~");
    }
}
