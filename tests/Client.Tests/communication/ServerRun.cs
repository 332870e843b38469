using cardGames.comm;
using Engine;
using LocalServer;
using rummy.comm;

namespace Client.Tests;

/// <summary>One run of the game with a server of its own. Both begin in the constructor: the game belongs to the code that starts it.</summary>
internal sealed class ServerRun : IDisposable
{
    private readonly TemporaryFolder folder = new();

    public ServerRun()
    {
        Server = Server.Start(new(folder.Path) { IsTestMode = true }).GetAwaiter().GetResult();
        Game = new(servers: new(Server.Address, "127.0.0.1", 9));
        Game.Host.Step(.01);
    }

    public Server Server { get; }
    public GameRun Game { get; }
    public FaultList Faults => Server.Backend.Faults;

    public LoginResult LogIn(string device = "generated-first")
    {
        LoginResult? result = null;
        RummyCommManager.Instance.Login(new(device, "", 2, 1), (_, got) => result = got, null);
        RunUntil(() => result != null, "the login");
        return result!;
    }

    /// <summary>At the pace by which the server answers: in the quick time of tests the game would give up every request.</summary>
    public void RunUntil(Func<bool> condition, string what) => Game.Host.RunUntil(condition, what, inRealTime: true);

    public void Dispose()
    {
        try
        {
            Game.Dispose();
            Assert.Empty(Server.Backend.Errors.Take());
        }
        finally
        {
            Server.DisposeAsync().AsTask().Wait();
            folder.Dispose();
        }
    }
}
