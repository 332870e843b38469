using System.Numerics;
using System.Text.RegularExpressions;
using cardGames;
using cardGames.models;
using common;
using common.ims.views;
using Engine;
using Gallery;
using Gallery.quests;
using LocalServer;
using rummy.controllers;
using rummy.views;

namespace Benchmarks;

/// <summary>
/// Loses each request of a start with its login, and of the lobby's screens, one at a time, or lets it be late. A while later the lobby and its screens must show
/// the same as after an undisturbed start. Prints what differs, and presses that open nothing and say nothing.
/// </summary>
internal static partial class LostAnswers
{
    /// <param name="Number">Which of several requests for the same.</param>
    private sealed record Request(string Target, int Number);

    /// <param name="Screen">The one that is being opened; null at the start.</param>
    private sealed record Trouble(string Kind, Request Request, string? Screen)
    {
        public override string ToString() => $"{Kind}: {Request.Target} #{Request.Number}{(Screen == null ? "" : $", with {Screen}")}";
    }

    /// <summary>Stands for a screen: a match that is won, from the search to the return.</summary>
    private const string Match = "a match";

    private const int Workers = 4;

    /// <summary>In seconds. By then the longest silence has been noticed, and what was lost has been asked for again.</summary>
    private const int LongestWait = 75;

    private const double SecondsOfScreen = 6;
    private const int MostSeconds = 200;
    private const int LongestNote = 300;

    private static readonly Dictionary<string, Func<string, Fault>> kinds = new()
    {
        ["lost"] = target => Fault.Cut(target, times: 1),
        ["unanswered"] = target => Fault.CutAfter(target, times: 1),
        ["twice"] = target => Fault.Cut(target, times: 2),
        ["silent"] = target => Fault.Silence(target, times: 1),
        ["late"] = target => Fault.Delay(target, seconds: 12, times: 1),
    };

    /// <summary>The buttons that lead there. A prize that waits among the contests is collected, so they come last.</summary>
    private static readonly string[] screens =
    [
        "Missions", "Quests", "Album", "Challenge", "SlotOfGameRoom", "JokersButton", "SlotOfInvite", "SlotOfAvatar", "AvatarButton", "AvatarButton DeckButton",
        "AvatarButton AlbumArchiveButton", "Piggy", "DefaultStore", "DailyBonus", "InviteFriends", "BannerStarter", "Contests",
    ];

    /// <summary>Nobody waits for an answer to these.</summary>
    private static readonly string[] reports = ["web:/funnel", "web:/events", "web:/messages/impression", "web:/messages/click", "web:/push", "in:", "out:"];

    /// <param name="brand">Null for all.</param>
    /// <param name="player">"rich", "event" for the same player during a timed event, or a new device.</param>
    /// <param name="chosen">Kinds of trouble, with commas between; null for all.</param>
    /// <param name="part">Of a trouble's description, such as "getAlbum" or "with Quests"; null for all.</param>
    public static void Print(string? brand, string? player, string? chosen, string? part)
    {
        foreach (var each in brand == null ? ["kavrels", "brisko", "tessora"] : new[] { brand })
        {
            foreach (var name in player == null ? ["rich", "event", "newcomer"] : new[] { player })
                Print(each, name, chosen?.Split(',') ?? [.. kinds.Keys], part ?? "");
        }
    }

    private static void Print(string brand, string player, string[] chosen, string part)
    {
        var troubles = new List<Trouble>();
        Dictionary<string, string> usual;
        using (var visit = new LobbyVisit(brand, player, trouble: null))
        {
            Add(visit, screen: null);
            usual = visit.Look();
        }
        foreach (var screen in screens.Where(screen => usual[screen] != usual[""]))
        {
            using var visit = new LobbyVisit(brand, player, trouble: null);
            visit.TakeRequests();
            visit.Open(screen);
            Add(visit, screen);
        }
        var usualAfterMatch = usual;
        // The others count in other ways, but ask for the same.
        if (brand == "kavrels")
        {
            using var visit = new LobbyVisit(brand, player, trouble: null);
            visit.TakeRequests();
            visit.PlayMatch();
            Add(visit, Match);
            usualAfterMatch = visit.Look();
        }
        troubles.RemoveAll(trouble => !$"{trouble}".Contains(part));
        Console.WriteLine($"{brand}, {player}: {troubles.Count} troubles at the start and with {usual.Count} screens.");
        troubles.AsParallel().WithDegreeOfParallelism(Workers).ForAll(trouble =>
        {
            var found = Suffer(brand, player, trouble, trouble.Screen == Match ? usualAfterMatch : usual);
            if (found.Count > 0)
                Console.WriteLine($"{trouble}\n  {string.Join("\n  ", found)}");
        });

        void Add(LobbyVisit visit, string? screen) =>
            troubles.AddRange(from request in visit.TakeRequests() from kind in chosen select new Trouble(kind, request, screen));
    }

    private static List<string> Suffer(string brand, string player, Trouble trouble, Dictionary<string, string> usual)
    {
        try
        {
            using var visit = new LobbyVisit(brand, player, trouble);
            if (trouble.Screen == Match)
                visit.PlayMatch();
            var now = trouble.Screen is { } screen and not Match ? visit.OpenTwice(screen) : visit.Look();
            var differences = now.Where(part => usual[part.Key] != part.Value).Select(part => $"{part.Key}: {Difference(usual[part.Key], part.Value)}").ToList();
            return [.. visit.Notes, .. differences];
        }
        catch (TimeoutException e)
        {
            return [e.Message];
        }
    }

    private static string Difference(string usual, string now) => $"no longer {Clip(Only(usual, now))}, but {Clip(Only(now, usual))}";

    /// <summary>Returns the texts that the other place doesn't have, or has less often.</summary>
    private static string Only(string texts, string others)
    {
        var left = texts.Split('|').ToList();
        foreach (var text in others.Split('|'))
            left.Remove(text);
        return string.Join('|', left);
    }

    private static string Clip(string text) => text.Length > LongestNote ? text[..LongestNote] + "…" : text;

    [GeneratedRegex(@"\d+:\d\d(:\d\d)?|\d+[hms]\b")]
    private static partial Regex Clock();

    private sealed class LobbyVisit : IDisposable
    {
        private readonly TestWorld world = new(seed: 7);
        private readonly List<string> passed = [];
        private readonly TestGame game;
        private readonly Trouble? trouble;
        private bool isArmed;

        public LobbyVisit(string brand, string player, Trouble? trouble)
        {
            this.trouble = trouble;
            isArmed = trouble?.Screen == null;
            world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
            var device = player is "rich" or "event" ? SamplePlayer.Device : player;
            if (player == "event")
            {
                using var earlier = world.Launch(device, brand).RunToLobby();
                // A visit that came to no lobby has left its host on this thread.
                var id = earlier.Do(() => ModelManager.Instance.GetUser()!.GetID());
                world.Backend.Visit(id, visit => world.Backend.Get<Turns>().Begin(visit, TurnKind.TimedEvent));
                earlier.Host.TakeErrors();
            }
            world.Faults.Passing = Pass;
            game = world.Launch(device, brand).RunToLobby(LongestWait);
            world.Run(isArmed && trouble != null ? LongestWait : SecondsOfScreen);
            Close();
        }

        /// <summary>Presses that have led nowhere.</summary>
        public List<string> Notes { get; } = [];

        private static bool IsNothingOpen =>
            !PopupManager.Instance.IsPopupShown && !OverlaysManager.Instance.IsOverlayShown && !CardGamesPopupManager.Instance.IsWaitingIndicationOn();

        public List<Request> TakeRequests()
        {
            lock (passed)
            {
                var requests = passed.Where(target => !reports.Any(target.StartsWith)).GroupBy(target => target)
                    .SelectMany(same => same.Select((target, index) => new Request(target, index + 1))).ToList();
                passed.Clear();
                return requests;
            }
        }

        /// <summary>Reads the lobby, which has no name, and its screens.</summary>
        public Dictionary<string, string> Look()
        {
            var seen = new Dictionary<string, string> { [""] = Read() };
            foreach (var screen in screens)
            {
                Open(screen);
                seen[screen] = Read();
                Close();
            }
            return seen;
        }

        /// <summary>Has its trouble from the search on.</summary>
        public void PlayMatch()
        {
            TakeRequests();
            isArmed = true;
            game.PlayToEndScreen(Rooms.Tables.First(table => table is { Game: "G", World: 3, Rounds: 1 }), SampleQuests.Win);
            game.ReturnToLobby();
            world.Run(LongestWait);
            Close();
        }

        /// <summary>Has its trouble with the first opening, and reads the second.</summary>
        public Dictionary<string, string> OpenTwice(string screen)
        {
            TakeRequests();
            isArmed = true;
            Open(screen);
            if (game.Do(() => IsNothingOpen))
                Notes.Add("The press opens nothing and says nothing.");
            world.Run(LongestWait);
            Close();
            var lobby = Read();
            Open(screen);
            return new() { [""] = lobby, [screen] = Read() };
        }

        public void Open(string screen)
        {
            foreach (var name in screen.Split(' '))
            {
                if (game.Host.FindButton(name) is not { } button)
                    return;
                game.Host.Click(button.Node);
                world.Run(SecondsOfScreen);
            }
        }

        public void Dispose()
        {
            // Each loss is logged, and what the player sees of it is compared.
            game.Host.TakeErrors();
            world.Backend.Errors.Take();
            world.Dispose();
        }

        private void Close()
        {
            for (int calm = 0, left = MostSeconds; calm < 2; left--)
            {
                if (left == 0)
                    throw new TimeoutException($"The lobby never comes to rest: {Clip(Read())}.");
                world.Run(1);
                calm = game.Do(() => IsNothingOpen && PopupTiming.Instance.IsLobbyAtRest) ? calm + 1 : 0;
                if (calm == 0 && game.Host.FindButton("Collect") is { } collect)
                    game.Host.Click(collect.Node);
                else if (calm == 0 && left % 2 == 0)
                    game.Host.PressKey(KeyCode.Escape);
                // Some prizes go on after a press anywhere.
                else if (game.Do(() => PopupManager.Instance.IsPopupShown))
                    game.Host.Click(new Vector2(5, 5));
            }
        }

        /// <summary>It runs on the server's threads.</summary>
        private void Pass(string target)
        {
            lock (passed)
            {
                passed.Add(target);
                if (isArmed && trouble is { Request: var (aim, number) } && target == aim && passed.Count(each => each == aim) == number)
                    world.Faults.Add(kinds[trouble.Kind](aim));
            }
        }

        /// <summary>Reads the texts of what is open, or of the lobby, but no clocks, no jackpots and no pages that turn by themselves.</summary>
        private string Read() => game.Do(() =>
        {
            var popup = PopupManager.Instance.GetOpenPopup;
            var texts = (popup?.Node ?? game.Host.Root).AllBelow<Text>(onlyActive: true).Where(text =>
                text.Node.GetAbove<IMSRotatingBannerView>() == null && text.Node.GetAbove<LobbyMenuView>() == null && !text.Node.Name.Contains("Jackpot") && !text.Node.Name.Contains("Time"));
            return string.Join('|', texts.Select(text => Clock().Replace(text.Content, "")).Prepend(popup?.GetType().Name ?? "lobby"));
        });
    }
}
