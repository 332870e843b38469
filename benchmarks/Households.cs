using System.Diagnostics;
using cardGames.controllers;
using cardGames.models;
using common;
using common.facebook;
using common.google;
using Engine;
using Gallery;
using LocalServer;
using platform;
using rummy;
using rummy.controllers;

namespace Benchmarks;

/// <summary>
/// Two brands on one machine and a third on a phone, used by people with several accounts. They sign in and out, look at what concerns themselves, and end
/// and start the programs. It reports errors in the log, screens without a way back, and accounts that lead to another player than before.
/// </summary>
internal static class Households
{
    private const int Turns = 40;
    private const int PressesInPopup = 8;
    private const int MostScreensOnWayBack = 30;

    private static readonly string[] waysBack = ["Red", "OK", "Collect", "CloseButton", "Cancel", "No, thanks"];

    /// <summary>They lead to a table, out of the program, or to a sign-in, which has its own turn.</summary>
    private static readonly string[] avoided = ["MatchView", "Delete", "CloseButton", "Facebook", "Google", "Connect"];

    private static readonly Action[] popups =
    [
        () => RummyPopupManager.Instance.ShowPlayerProfile(AddMode.ShowAndRemove, editable: true),
        () => SocialController.Instance.ShowSocialPopup(AddMode.ShowAndRemove),
        () => RummyPopupManager.Instance.ShowMavatarCreationPopup(AddMode.ShowAndRemove, close_delegate: null),
        () => RummyPopupManager.Instance.ShowCardDeckSelectionPopup(AddMode.ShowAndRemove, newDeck: null),
        ShowSettings,
    ];

    private sealed record Window(string Device, string Brand)
    {
        /// <summary>Null while the program isn't running.</summary>
        public TestGame? Game { get; set; }

        public List<string> Latest { get; } = [];
    }

    public static void Print(int count, int firstSeed)
    {
        var watch = Stopwatch.StartNew();
        var findings = Enumerable.Range(firstSeed, count).Sum(Live);
        Console.WriteLine($"{count} households, {findings} findings, {watch.Elapsed.TotalSeconds:0} s.");
    }

    private static int Live(int seed)
    {
        var findings = 0;
        var random = new Random(seed);
        var players = new Dictionary<string, int>();
        using var world = new TestWorld(seed);
        world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        Window[] windows = [new("pc", "kavrels"), new("pc", "brisko"), new("phone", "tessora")];
        for (var turn = 0; turn < Turns; turn++)
        {
            var window = windows[random.Next(windows.Length)];
            var game = window.Game ??= world.Launch(window.Device, window.Brand).RunToLobby(gameSeconds: 60);
            if (!GoBack(window, game))
            {
                Report(window, "finds no way back to the lobby");
                break;
            }
            ReportErrors(window);
            var (account, player) = game.Do(() => (DescribeAccount(window.Device), ModelManager.Instance.GetUser()!.GetID()));
            if (!players.TryAdd(account, player) && players[account] != player)
                Report(window, $"{account} was player {players[account]} and is {player}");
            var isAlone = !windows.Any(other => other != window && other.Device == window.Device && other.Game != null);
            Act(window, game, random, maySignOut: isAlone);
        }
        windows.Each(ReportErrors);
        return findings;

        void ReportErrors(Window window)
        {
            foreach (var error in window.Game?.Host.TakeErrors().Where(error => !error.Text.Contains("Google sign-in canceled")) ?? [])
                Report(window, error.Text);
        }

        void Report(Window window, string finding)
        {
            findings++;
            Console.WriteLine($"Seed {seed}, {window.Brand} on the {window.Device}: {finding}\n  after {string.Join(", ", window.Latest.TakeLast(16))}");
        }
    }

    private static void ShowSettings() => RummyPopupManager.Instance.ShowSettingsPopup(AddMode.ShowAndRemove, disable_FB_button: false);

    /// <summary>Without an account, the device's guest comes in.</summary>
    private static string DescribeAccount(string device) =>
        FacebookController.Instance.UserFacebookData is { } social ? $"Facebook {social.user_id}"
        : GoogleController.Instance.GoogleData is { } google ? $"Google {google.UserId}"
        : $"the guest of the {device}";

    private static bool GoBack(Window window, TestGame game)
    {
        for (var screens = 0; screens < MostScreensOnWayBack; screens++)
        {
            game.World.Run(2);
            if (game.Do(() => PopupTiming.Instance.IsLobbyAtRest))
                return true;
            Press(window, game, waysBack.FirstOrDefault(way => game.Host.FindButton(way) != null));
        }
        return false;
    }

    /// <param name="button">Null for Escape. It may have gone by the time that it is pressed.</param>
    private static void Press(Window window, TestGame game, string? button)
    {
        window.Latest.Add(button ?? "Escape");
        if (button == null)
            game.Host.PressKey(KeyCode.Escape);
        else if (game.Host.FindButton(button) is { } found)
            game.Host.Click(found.Node);
    }

    /// <param name="maySignOut">True lets him sign out, which would end the sign-in of other windows on the device.</param>
    private static void Act(Window window, TestGame game, Random random, bool maySignOut)
    {
        var choice = random.Next(10);
        if (choice == 0)
        {
            window.Latest.Add("end of the program");
            game.Dispose();
            window.Game = null;
        }
        else if (choice <= 2)
        {
            window.Latest.Add("new login");
            game.Do(() => LobbyController.Instance.LoginAfterSessionTimeoutFromGameScene());
        }
        else if (choice <= 5)
        {
            SignInOrOut(window, game, random, maySignOut);
        }
        else
        {
            game.Do(popups[random.Next(popups.Length)]);
            for (var press = 0; press < PressesInPopup; press++)
            {
                game.World.Run(.6 + random.NextDouble());
                var buttons = game.Do(() => PopupManager.Instance.IsPopupShown
                    ? game.Host.ReachableButtons().Select(button => button.Node.Name!).Where(name => !avoided.Any(name.StartsWith)).Distinct().ToArray()
                    : []);
                if (buttons.Length > 0)
                    Press(window, game, buttons[random.Next(buttons.Length)]);
            }
        }
    }

    private static void SignInOrOut(Window window, TestGame game, Random random, bool maySignOut)
    {
        game.Do(ShowSettings);
        game.World.Run(1);
        var provider = random.Next(2) == 0 ? "Facebook" : "Google";
        var isSignedIn = game.Do(() => SignInProviders.IsSignedIn(provider));
        if (isSignedIn && !maySignOut)
            return;
        Press(window, game, provider);
        game.World.Run(1);
        if (game.Do(() => game.Host.Root.GetBelow<SignInWindow>()) != null)
            Press(window, game, random.Next(6) == 0 ? "Cancel" : SampleAccounts.Social[random.Next(SampleAccounts.Social.Count)].Name);
    }
}
