using LocalServer;
using rummy.views;
using sideGames;

namespace Gallery;

/// <summary>A slot machine in the lobby of a logged-in player.</summary>
public static class SampleSlots
{
    /// <summary>Starts a machine as the carousel's page does. It comes within the next steps.</summary>
    public static void StartMachine(this TestGame game, SideGames kind) => game.Do(() =>
    {
        var header = game.Host.Root.GetBelow<LobbyHeaderView>()!;
        SideGamesController.Instance.InitSideGames(header.UpdateCoinsWithoutComet);
        SideGamesController.Instance.StartMiniGame(kind);
    });

    /// <summary>The machine on the screen, or null.</summary>
    public static SlotGameManager? FindMachine(this TestGame game) => game.Host.Root.GetBelow<SlotGameManager>();

    /// <summary>Spins once with the names that the server is to answer; any, if there are none.</summary>
    public static void Spin(this TestGame game, string names = "")
    {
        game.World.Backend.Get<Slots>().NextResult = names;
        game.Do(() => game.FindMachine()!.StartSlots(false));
    }
}
