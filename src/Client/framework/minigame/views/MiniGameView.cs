using Engine;
using Velmora.Bits.Minigame.Models;

namespace Velmora.Bits.Minigame.View;

/// <summary>The root of the mini-game's screen. It hands the model to all parts below it, and takes it back when the screen goes.</summary>
[Element]
public sealed class MiniGameView : Component
{
    private IEnumerable<IModelReceiver<MiniGameModel>> Receivers => Node.AllBelow<IModelReceiver<MiniGameModel>>();

    public void SetModel(MiniGameModel model)
    {
        foreach (var receiver in Receivers.ToList())
            receiver.SetModel(model);
    }

    protected override void OnDisabled()
    {
        foreach (var receiver in Receivers.ToList())
            receiver.OnClose();
        // The services may be gone when the program ends.
        if (!MiniGamesController.IsInitialized || !FrameLoop.isRunning)
            return;
        MiniGamesController.Instance.OnScreenClosed(Node);
        MiniGamesController.Instance.QuitGame();
    }
}
