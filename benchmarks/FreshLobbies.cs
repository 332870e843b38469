using System.Text.RegularExpressions;
using common;
using common.ims.views;
using Engine;
using Gallery;
using LocalServer;
using rummy.controllers;
using rummy.views;
using sideGames;
using MatchView = rummy.views.MatchView;

namespace Benchmarks;

/// <summary>
/// Plays for a while, leaves the lobby open for some hours, and restarts the program: the lobby and what its buttons open must show the same
/// before and after. Prints what differs.
/// </summary>
internal static partial class FreshLobbies
{
    /// <summary>A login that is due comes when the player has been still for ten seconds.</summary>
    private const int SecondsOfCalm = 15;

    private const int MostSeconds = 600;

    /// <summary>In which a screen has its answers and has filled its bars.</summary>
    private const int SecondsOfScreen = 6;

    /// <summary>The buttons whose screens are compared too. Contests and friends move on by themselves, and the mini-game is loaded anew.</summary>
    private static readonly string[] screens = ["Missions", "Quests", "Album", "Challenge", "SlotOfGameRoom", "AvatarButton", "Piggy", "DefaultStore"];

    /// <summary>The buttons that take a prize. Escape doesn't close what offers it.</summary>
    private static readonly string[] waysToPrizes = ["Collect", "Claim", "ClaimChallengeButton", "ClickToOpen", "ClickToContinue"];

    private static readonly TimeSpan timeOfPlay = TimeSpan.FromMinutes(15);

    public static void Print(int rounds, int seed)
    {
        foreach (var brand in new[] { "kavrels", "brisko", "tessora" })
        {
            using var world = new TestWorld(seed);
            var random = new Random(seed);
            var player = new Wanderer(world, SamplePlayer.Device, brand, random);
            for (var round = 1; round <= rounds; round++)
            {
                for (var end = world.Now + timeOfPlay; world.Now < end || !player.IsInLobby;)
                    player.Go();
                player.StayAway(TimeSpan.FromHours(random.Next(30)));
                var before = Look(player.Game);
                player.Restart();
                var after = Look(player.Game.RunToLobby());
                var differences = before.Where(part => after.TryGetValue(part.Key, out var now) ? now != part.Value : !IsTile(part.Key)).Select(part => part.Key)
                    .Concat(after.Keys.Where(key => !before.ContainsKey(key) && !IsTile(key)));
                foreach (var key in differences)
                    Console.WriteLine($"{brand}, round {round}: {key} is '{before.GetValueOrDefault(key)}', and after a restart '{after.GetValueOrDefault(key)}'.");
                foreach (var finding in player.TakeFindings())
                    Console.WriteLine($"{brand}, round {round}: {finding}");
            }
            Console.WriteLine($"{brand}: {rounds} restarts.");
        }
    }

    // The program may open on another page, whose tables can't be compared.
    private static bool IsTile(string key) => key.StartsWith("Table", StringComparison.Ordinal);

    /// <summary>Closes what has opened by itself, and reads the lobby and its screens.</summary>
    private static Dictionary<string, string> Look(TestGame game)
    {
        ComeToRest(game, SecondsOfCalm, collects: true);
        var seen = ReadLobby(game);
        foreach (var screen in screens)
        {
            if (game.Host.FindButton(screen) is not { } button)
                continue;
            game.Host.Click(button.Node);
            game.World.Run(SecondsOfScreen);
            game.Do(() => ReadScreen(game.Host, screen, seen));
            // What is collected here would be gone after the restart.
            ComeToRest(game, secondsOfCalm: 1, collects: false);
        }
        return seen;
    }

    /// <summary>Lets the lobby open what it owes the player, and closes it, until nothing more comes.</summary>
    /// <param name="collects">Takes the prizes too. Some come back until they are taken.</param>
    public static void ComeToRest(TestGame game, int secondsOfCalm, bool collects)
    {
        for (int calm = 0, left = MostSeconds; calm < secondsOfCalm; left--)
        {
            if (left == 0)
                throw new TimeoutException($"The lobby never comes to rest. Open are {Describe(game)}.");
            game.World.Run(1);
            calm = game.Do(() => PopupTiming.Instance.IsLobbyAtRest) ? calm + 1 : 0;
            if (calm == 0)
                Close(game, collects);
        }
    }

    private static string Describe(TestGame game)
    {
        var popup = game.Do(() => PopupManager.Instance.GetOpenPopup?.Node.Name) ?? "no popup";
        return $"{popup} and the buttons {string.Join(", ", game.Host.ReachableButtons().Select(button => button.Node.Name).Take(8))}";
    }

    /// <summary>Reads each text and button, but no clocks and no pages that turn by themselves.</summary>
    private static Dictionary<string, string> ReadLobby(TestGame game) => game.Do(() =>
    {
        var seen = new Dictionary<string, string>();
        foreach (var tile in game.Host.Root.AllBelow<MatchView>(onlyActive: true))
            seen[$"Table {tile.RummyMatch.TableID}"] = string.Join(' ', tile.Node.AllBelow<Text>(onlyActive: true).Select(text => text.Content));
        var parts = game.Host.Root.AllBelow<Component>(onlyActive: true).Where(part =>
            part.Node.GetAbove<WorldView>() == null && part.Node.GetAbove<IMSRotatingBannerView>() == null && part.Node.GetAbove<LobbyMenuView>() == null);
        foreach (var part in parts.Where(part => part is Text or Button && !part.Node.Name.Contains("Jackpot")))
            seen[$"{part.Node.Parent?.Parent?.Name}/{part.Node.Parent?.Name}/{part.Node.Name}"] = part is Text text ? Clock().Replace(text.Content, "") : "there";
        return seen;
    });

    /// <summary>Adds the texts of the open popup. Several parts may have one name, so they are numbered.</summary>
    private static void ReadScreen(HeadlessHost host, string screen, Dictionary<string, string> seen)
    {
        var place = PopupManager.Instance.GetOpenPopup?.Node ?? host.Root;
        var texts = place.AllBelow<Text>(onlyActive: true).Where(text => !text.Node.Name.Contains("Time") && !Clock().IsMatch(text.Content));
        foreach (var (index, text) in texts.Index())
            seen[$"{screen}, text {index} ({text.Node.Parent?.Name}/{text.Node.Name})"] = text.Content;
    }

    private static void Close(TestGame game, bool collects)
    {
        if (collects && waysToPrizes.Select(game.Host.FindButton).FirstOrDefault(button => button != null) is { } way)
            game.Host.Click(way.Node);
        // The back key doesn't close a hint that points at something.
        else if (game.Do(() => OverlaysManager.Instance.IsFirstTimeOverlaySeen) && game.Host.FindButton("OK") is { } ok)
            game.Host.Click(ok.Node);
        else if (game.Do(() => PopupManager.Instance.IsPopupShown || OverlaysManager.Instance.IsOverlayShown || SideGamesController.Instance.IsMiniGameOpen()))
            game.Host.PressKey(KeyCode.Escape);
    }

    [GeneratedRegex(@"\d+:\d\d:\d\d")]
    private static partial Regex Clock();
}
