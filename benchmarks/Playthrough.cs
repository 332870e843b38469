using cardGames;
using cardGames.models;
using common;
using Engine;
using Gallery;
using Gallery.friends;
using Gallery.topicals;
using LocalServer;
using rummy.controllers;
using rummy.utils;
using rummy.views;

namespace Benchmarks;

/// <summary>Goes through the game as players see it.</summary>
/// <param name="watch">Gets the game's host before its first step.</param>
/// <param name="note">Is told where the player has come.</param>
/// <param name="isSeen">Somebody looks at the pictures.</param>
internal sealed class Playthrough(Action<HeadlessHost> watch, Action<string> note, bool isSeen)
{
    private const double SecondsOfEndScreen = 25;
    private const double LongestMatch = 3600;
    private const int MostClosings = 6;

    /// <summary>Parts of the names of the buttons that end what Escape doesn't close.</summary>
    private static readonly string[] waysOn = ["Collect", "OK", "Close", "Skip", "No"];

    public static IReadOnlyDictionary<string, Action<Playthrough>> Ways { get; } = new Dictionary<string, Action<Playthrough>>
    {
        ["gin"] = play => play.PlayMatch("kavrels", SamplePlayer.Device, "knock", "gin"),
        ["contract"] = play => play.PlayMatch("brisko", SamplePlayer.Device, "contract-going-out", "contract-hunt"),
        ["tiles"] = play => play.PlayMatch("tessora", SamplePlayer.Device),
        ["first-gin"] = play => play.PlayMatch("kavrels", "newcomer"),
        ["first-contract"] = play => play.PlayMatch("brisko", "newcomer"),
        ["first-tiles"] = play => play.PlayMatch("tessora", "newcomer"),
        ["lobby"] = play => play.OpenAll(),
        ["event"] = play => play.TakeEventPrize(),
        ["sign-in"] = play => play.SignIn(),
    };

    private TestGame Launch(TestWorld world, string brand, string device)
    {
        var game = world.Launch(device, brand);
        watch(game.Host);
        return game;
    }

    /// <summary>From the start of the program through a match and its end screen to the lobby.</summary>
    private void PlayMatch(string brand, string device, params string[] deals)
    {
        using var world = new TestWorld(seed: 7) { IsSeen = isSeen };
        world.Backend.Get<Tables>().Prepare(deals);
        var game = Launch(world, brand, device);
        var player = game.Do(() => new Node(game.Host.Root, "Player").Add<SelfPlay>());
        world.RunUntil(() => game.Do(() => BaseTableAnimationView.Instance != null), LongestMatch);
        note("the table");
        world.RunUntil(() => game.Do(() => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>() != null), LongestMatch);
        note("the end screen");
        player.Node.DestroyNow();
        world.Run(SecondsOfEndScreen);
        // A newcomer's first end screens lead only to the next match.
        if (game.Host.FindButton("LobbyButton") is { } lobby)
        {
            note("the lobby");
            game.Host.Click(lobby.Node);
            world.Run(10);
        }
        game.Host.TakeErrors();
    }

    /// <summary>Presses each of the lobby's buttons, and closes what it opens.</summary>
    private void OpenAll()
    {
        using var world = new TestWorld(seed: 7) { IsSeen = isSeen };
        var game = Launch(world, "kavrels", SamplePlayer.Device).RunToLobby();
        Close(game);
        var pressed = new HashSet<string>();
        while (game.Host.ReachableButtons().FirstOrDefault(IsNew) is { } next)
        {
            note(next.Node.Name);
            game.Host.Click(next.Node);
            world.Run(3);
            Close(game);
        }
        game.Host.TakeErrors();

        bool IsNew(Button button) => button.Node.GetAbove<rummy.views.MatchView>() == null && pressed.Add($"{button.Node}");
    }

    private void TakeEventPrize()
    {
        using var world = new TestWorld(seed: 7) { IsSeen = isSeen };
        var game = Launch(world, "kavrels", SamplePlayer.Device).RunToLobby();
        Close(game);
        game.BeginEvent();
        game.Do(() => PopupManager.Instance.RemoveAllPopups());
        game.Do(() => NewTopicalsController.instance.OpenTopicalPopup(AddMode.ShowAndRemove));
        foreach (var what in new[] { "the event", "the prize" })
        {
            world.Run(3);
            note(what);
            game.Press("Collect");
        }
        world.Run(5);
        game.Host.TakeErrors();
    }

    /// <summary>Leads from one player to another one, whose lobby has the same buttons.</summary>
    private void SignIn()
    {
        const string Account = "Anouk Verhoef";
        const string Phone = "phone";
        using var world = new TestWorld(seed: 7) { IsSeen = isSeen };
        world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        using (var owner = world.Join(SamplePlayer.Device))
            owner.SignIn(Account);
        using (var other = world.Join(Phone))
        {
            other.LogIn();
            world.Backend.Visit(other.Do(() => ModelManager.Instance.GetUser()!.GetID()), visit => visit.Player.Level = 20);
        }
        var game = Launch(world, "kavrels", Phone).RunToLobby();
        Close(game);
        foreach (var press in new[] { "FacebookSignIn", Account })
        {
            note(press);
            game.Press(press);
            world.Run(2);
        }
        world.Run(8);
        game.Host.TakeErrors();
    }

    private static void Close(TestGame game)
    {
        for (var left = MostClosings; left > 0 && !game.Do(() => LobbyController.Instance.Lobby_view != null && PopupTiming.Instance.IsLobbyAtRest); left--)
        {
            if (left % 2 == 0)
                game.Host.PressKey(KeyCode.Escape);
            else if (game.Host.ReachableButtons().LastOrDefault(button => waysOn.Any(button.Node.Name.Contains)) is { } way)
                game.Host.Click(way.Node);
            game.World.Run(2);
        }
        if (AsyncSceneLoader.Instance.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Lobby)
            game.Do(() => PopupManager.Instance.RemoveAllPopups());
    }
}
