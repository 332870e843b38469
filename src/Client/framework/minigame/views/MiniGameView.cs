using Engine;
using Velmora.Bits.Minigame.Models;

namespace Velmora.Bits.Minigame.View;

/// <summary>The root of the mini-game's screen. It hands the model to all parts below it, and takes it back when the screen goes.</summary>
[Element]
public sealed class MiniGameView : Component
{
    /// <summary>The sign for an answer that is awaited.</summary>
    public Node _waiting = null!;

    /// <summary>Darkens the game below the windows. It is one for all, so that the game doesn't light up when one window follows another.</summary>
    public Node _shade = null!;
    public List<Node> _windows = [];

    private IEnumerable<IModelReceiver<MiniGameModel>> Receivers => Node.AllBelow<IModelReceiver<MiniGameModel>>();

    public void SetModel(MiniGameModel model)
    {
        foreach (var receiver in Receivers.ToList())
            receiver.SetModel(model);
    }

    /// <summary>What the back key does: it closes what lies over the game, and then the game. Prizes that are being handed over stay.</summary>
    public void GoBack()
    {
        if (Node.GetBelow<MiniGameInfoView>() is { infoWindow.IsActive: true } rules)
            rules.CloseInfoWindow();
        else if (Node.GetBelow<MiniGameMessage>() is { _container.IsActive: true } question)
            question.Close();
        else if (Node.GetBelow<MiniGameCollectView>() is not { IsShown: true })
            Node.GetBelow<MiniGameCloseButton>()?._closeBtn.Click();
    }

    protected override void OnUpdate()
    {
        _waiting.Active = MiniGamesController.IsInitialized && MiniGamesController.Instance.IsAwaitingAnswer;
        _shade.Active = _windows.Exists(window => window.Active);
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
