using cardGames;
using cardGames.piggy.controllers;
using LocalServer;

namespace Gallery;

/// <summary>Gives a game the server's real piggy bank, without the whole login.</summary>
public static class SamplePiggy
{
    /// <summary>Logs in quickly, and does what the real login does for the piggy bank and its purchase.</summary>
    public static void LogInWithPiggy(this TestGame game)
    {
        game.LogIn();
        game.LoadWardrobe();
        game.Ask<bool>(loaded => ServerPlayerStateController.Instance.GetAll(() => loaded(true)));
        game.StartPurchaser();
        game.Do(() => PiggyController.Instance.ShowOrDeactivatePiggy());
        game.FetchPiggy();
    }

    /// <param name="setSwitches">Runs before the request.</param>
    public static void FetchPiggy(this TestGame game, Action<PiggyBank>? setSwitches = null)
    {
        setSwitches?.Invoke(game.World.Backend.Get<PiggyBank>());
        game.Do(() => PiggyController.Instance.RefreshPiggy());
        game.World.Run(.2);
    }
}
