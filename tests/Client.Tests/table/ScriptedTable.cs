using cardGames.models;
using common.comm;
using LocalServer;
using rummy.controllers;
using rummy.models;

namespace Client.Tests;

/// <summary>A logged-in game at a Gin table without a screen, whose messages the test writes. Nothing releases its Game queue unasked.</summary>
internal sealed class ScriptedTable : IDisposable
{
    public const string Hand = "AC2C3C4D5D6D9H9S9DKH";

    /// <param name="seat">The player's seat on the server.</param>
    public ScriptedTable(string seat = "N")
    {
        Own = seat;
        Other = seat == "N" ? "W" : "N";
        World.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        Game = World.Join(SamplePlayer.Device);
        User = Game.LogIn().User;
        common.BaseAsyncSceneLoader.Instance.CurrentScene = common.BaseAsyncSceneLoader.ActiveScene.Game;
        // The server must not seat the player itself.
        World.Faults.Add(Fault.Silence(Target.FromClient("C?")));
        Match.SetID("7");
        Controller.ConnectToTable(Match);
        World.Run(.1);
        Receive("""C2{g1,{{ID,Me,,,20,NL,ME,0,0,"",""},{-1,Bot,,,12,FR,YOU,4,1000,"back.svg","shelf.svg"}}}""".Replace("ID", $"{User.GetID()}"));
    }

    public TestWorld World { get; } = new();
    public TestGame Game { get; }
    public User User { get; }
    public RummySitAndGoMatch Match { get; } = new() { GameType = GameType.Gin, Buy_in = 100, Target = 100 };
    public string Own { get; }
    public string Other { get; }

    public static GameController Controller => GameController.Instance;
    public static RummyTable Table => RummyModelManager.Instance.GetTable()!;
    public static bool IsQueueHeld => Queues.IsHeld(CommandsManager.QueueTypes.Game);

    private static CommandsManager Queues => GameServerManager.Instance.Commands_manager;

    public static void Release() => Queues.EnableCommandsQueue(CommandsManager.QueueTypes.Game, "the test");

    /// <summary>Hands the messages to the game in one frame. ME and YOU stand for the seat letters.</summary>
    public void Receive(params string[] messages)
    {
        foreach (var message in messages)
            World.Backend.Peers[0].Send(SocketMessage.Parse(message.Replace("ME", Own).Replace("YOU", Other))!);
        World.Step();
    }

    /// <summary>Deals the first round, with the five of spades open, and gives the first turn.</summary>
    public void Deal(string starter = "ME")
    {
        Receive($"C3{{g1,1,{Hand},{{KS,2D}},YOU,{starter},5S,20,,1,-1,10,7H}}");
        Controller.HandlePassOwnershipAndStartGame();
    }

    public void Dispose() => World.Dispose();
}
