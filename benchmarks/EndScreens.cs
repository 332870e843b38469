using System.Globalization;
using cardGames;
using cardGames.models;
using common;
using Engine;
using Gallery;
using LocalServer;
using rummy.comm;
using rummy.controllers;
using rummy.views;
using static common.BaseAsyncSceneLoader;

namespace Benchmarks;

/// <summary>
/// On the end screen of a match the player and his opponent ask for a rematch, or leave, while a line, the program or the machine fails. Then he must
/// come back to the lobby by what the screen offers, and must have sat at every match that was begun for him.
/// </summary>
internal sealed class EndScreens(TestWorld world, Brand brand, Random random) : WatchedPlayer(world, SamplePlayer.Device, $"{brand}".ToLowerInvariant())
{
    /// <summary>Seconds of game time in one place after which he is stuck.</summary>
    private const double Patience = 60;

    private const double SecondsBetweenPresses = 1.5;

    private static readonly string[] troubles =
    [
        "cut", "cut unnoticed", "dead line", "no connection", "slow line", "lost deal", "lost answer", "minimised 2", "minimised 20", "minimised 301", "sleep", "restart",
    ];

    private static readonly string[] waysOut = ["OK", "Collect", "Continue", "CloseButton"];

    /// <summary>The troubles make requests fail, and a deal may come before its match is announced.</summary>
    private static readonly string[] explained = ["Velmora", "Error response for", "request failed", "Error in Get", "current table is null", "getting all client cache failed"];

    private readonly HashSet<string> begun = [];
    private readonly HashSet<string> seen = [];
    private WirePlayer? opponent;
    private int playerId;

    private static ModularEndGameOverlay? EndScreen => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>();

    private LocalServer.MatchView? Match => World.Backend.Get<Tables>().Look(playerId);

    private bool IsPlaying => Match is { State: not MatchState.GameOver };

    public static void Print(int matches, int firstSeed)
    {
        for (var seed = firstSeed; seed < firstSeed + matches; seed++)
        {
            foreach (var brand in Enum.GetValues<Brand>())
            {
                using var world = new TestWorld(seed);
                var player = new EndScreens(world, brand, new(seed));
                player.Play();
                foreach (var finding in player.TakeFindings())
                    Console.WriteLine($"{brand}, seed {seed}: {finding}");
            }
        }
        Console.WriteLine($"{matches} end screens of each brand.");
    }

    protected override string DescribePlace() => $"{Scene} under {PopupManager.Instance.GetOpenPopup?.GetType().Name ?? "no popup"}, game {GameController.Instance.currentTable?.Game_id}, "
        + $"{GameController.Instance.currentTable?.State}{(EndScreen != null ? ", end screen" : "")}";

    protected override bool Explains(string error) => explained.Any(error.Contains);

    private void Play()
    {
        Game.RunToLobby();
        playerId = Game.Do(() => ModelManager.Instance.GetUser()!.GetID());
        Game.Do(() => PopupManager.Instance.RemoveAllPopups());
        SitDown();
        World.Backend.Get<TableEvents>().OpponentQuits(playerId);
        World.RunUntil(() => Game.Do(() => EndGameController.Instance.HasShownAll) || (Press("SkipButton") && false), gameSeconds: 60);

        string[] steps = ["RematchButton", "opponent's yes", troubles[random.Next(troubles.Length)], random.Next(2) == 0 ? "LobbyButton" : "a look"];
        random.Shuffle(steps);
        foreach (var step in steps)
        {
            Note(step);
            Take(step);
            Run(random.NextDouble() * random.Next(1, 10));
        }
        World.Faults.Clear();
        ReturnToLobby();
        foreach (var game in begun.Except(seen))
            Report($"After {Latest} he never saw the match {game}, which he has paid.");
    }

    private void SitDown()
    {
        var table = brand switch
        {
            Brand.Kavrels => TestTables.SingleRound,
            Brand.Brisko => TestTables.Rummy30SingleRound,
            _ => TestTables.TilesSingleRound,
        };
        var matchmaking = World.Backend.Get<Matchmaking>();
        var match = Game.FetchTable(table);
        var meetsPerson = random.Next(2) == 0;
        matchmaking.OpponentAfterSeconds = meetsPerson ? -1 : 1.5;
        Game.Do(() => GameController.Instance.StartConnectToTableFlow(match, searchingForPlayerPopup: null));
        if (meetsPerson)
        {
            opponent = new(World, "bob", brand: brand);
            opponent.AskFor(table.Id);
        }
        World.RunUntil(() => Game.Do(() => Scene == ActiveScene.Game && IsFree && !GameController.Instance.GameEnded));
        matchmaking.OpponentAfterSeconds = 1.5;
    }

    private void Take(string step)
    {
        var faults = World.Faults;
        switch (step)
        {
            case "opponent's yes":
                opponent?.AnswerRematch(isYes: true);
                break;
            case "cut":
                Game.Do(() => RummyGameServerManager.Instance.SimulateDisconnectEditor());
                break;
            case "cut unnoticed":
                World.Server.Game.CutAll();
                break;
            case "dead line":
                faults.Add(Fault.Silence(Target.ToClient()));
                break;
            case "no connection":
                faults.Add(Fault.Missing(Target.Connect));
                World.Server.Game.CutAll();
                break;
            case "slow line":
                faults.Add(Fault.Delay(Target.ToClient(), 4));
                break;
            case "lost deal":
                faults.Add(Fault.Silence(Target.ToClient("C3")));
                break;
            case "lost answer":
                faults.Add(Fault.Silence(Target.ToClient("CE"), times: 1));
                break;
            case "sleep":
                World.Sleep(TimeSpan.FromHours(1));
                break;
            case "restart":
                Restart();
                break;
            case var _ when step.StartsWith("minimised ", StringComparison.Ordinal):
                Game.Host.SetMinimised(true);
                World.Step();
                World.Skip(TimeSpan.FromSeconds(int.Parse(step.Split(' ')[1], CultureInfo.InvariantCulture)));
                Game.Host.SetMinimised(false);
                break;
            default:
                Press(step);
                break;
        }
    }

    private void ReturnToLobby()
    {
        var place = "";
        var since = Now;
        for (var quiet = 0.0; quiet < 4; quiet += SecondsBetweenPresses)
        {
            Run(SecondsBetweenPresses);
            var (now, isHome) = Game.Do(() => (DescribePlace(), !IsPlaying && PopupTiming.Instance.IsLobbyFree));
            if (now != place)
                (place, since) = (now, Now);
            if (Now - since > Patience)
            {
                Report($"After {Latest} he is stuck: {this}. The server has {Match?.State}.");
                return;
            }
            if (isHome)
                continue;
            quiet = 0;
            Game.Do(GoOn);
        }
    }

    private void GoOn()
    {
        if (PopupManager.Instance.GetOpenPopup is { } popup && popup is not SearchingForPlayerPopup)
        {
            if (!waysOut.Any(Press) && Game.Host.ReachableButtons().FirstOrDefault(button => button.Node.IsWithin(popup.Node)) is { } button)
                Game.Host.Click(button.Node);
        }
        else if (IsFree && Scene == ActiveScene.Lobby)
            waysOut.Any(Press);
        else if (EndScreen != null)
            _ = Press("LobbyButton") || Press("SkipButton");
        else if (IsFree && IsPlaying && GameController.Instance is { GameEnded: false, IsInReconnect: false })
            GameController.Instance.SendQuitGameCommand();
    }

    private void Run(double seconds)
    {
        for (var end = Now + seconds; Now < end;)
        {
            World.Step(Step);
            NoteErrors();
            if (IsPlaying)
                begun.Add(Match!.GameId);
            if (Game.Do(() => Scene == ActiveScene.Game ? GameController.Instance.currentTable?.Game_id : null) is { } shown)
                seen.Add(shown);
        }
    }

    private bool Press(string name)
    {
        if (Game.Host.FindButton(name) is not { } button)
            return false;
        Game.Host.Click(button.Node);
        return true;
    }
}
