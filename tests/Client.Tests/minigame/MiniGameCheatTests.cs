/*
 * Sends the skip cheat to a server in and out of test mode: the mini-game closes both times, but
 * outside test mode one error is logged and the stage stays 0.
 */
using LocalServer;
using Velmora.Bits.Minigame;

namespace Client.Tests;

public sealed class MiniGameCheatTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void CheatsCountOnlyInTestModeAndCloseTheGame(bool isTestMode)
    {
        using var world = new TestWorld(configure: options => options with { IsTestMode = isTestMode });
        var game = world.Join(SamplePlayer.Device);
        game.LogInWithMiniGame();
        game.OpenMiniGame();
        game.Do(() => MiniGamesController.Instance.SendSkipStages(4));
        world.Run(2);
        Assert.Null(MiniGamesController.Instance.MiniGamePopupRef);
        Assert.Equal(isTestMode ? 0 : 1, game.Host.TakeErrors().Count);
        game.OpenMiniGame();
        // The game is opened again first, so the stage comes from the server. Skipping with 4
        // leaves CurrentStage at 3.
        Assert.Equal(isTestMode ? 3 : 0, MiniGameModel.Instance.CurrentStage);
    }
}
