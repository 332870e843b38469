/*
 * Shows a question over the game when onMessagePromptOpen is raised. Yes only closes it, while no
 * closes it and then asks the model for the collect screen. A refresh or a change of state closes
 * it without an answer. All these ways end in Close, which raises onMessagePromptClose.
 */
using Engine;

namespace Velmora.Bits.Minigame.View;

/// <summary>Asks whether the player really wants to stop, when he has won something.</summary>
public sealed class MiniGameMessage : MiniGamePart
{
    public Node _container = null!;

    /// <summary>Goes on playing.</summary>
    public Button _buttonYes = null!;

    /// <summary>Collects the prizes.</summary>
    public Button _buttonNo = null!;

    [Names(ContentKind.Cue)]
    public string? _clipAttention = "MiniGameMessage._clipAttention";

    protected override void OnCreated()
    {
        _buttonYes.Clicked += Close;
        _buttonNo.Clicked += CollectPrizes;
    }

    protected override void Listen(MiniGameModel model, bool isOn)
    {
        Wire(ref model.onMessagePromptOpen, Show, isOn);
        Wire(ref model.onStateChanged, OnStateChanged, isOn);
        Wire(ref model.onRefreshModel, CloseIfShown, isOn);
    }

    private void Show()
    {
        _container.Active = true;
        Play(_clipAttention);
    }

    public void Close()
    {
        _container.Active = false;
        Host.Raise(_model!.onMessagePromptClose);
    }

    private void CollectPrizes()
    {
        // Closing comes first, so onMessagePromptClose is raised before the collect screen is
        // requested.
        Close();
        _model!.CallOnCollectScreenOpenRequest();
    }

    private void OnStateChanged(string state) => CloseIfShown();

    private void CloseIfShown()
    {
        // Without this check, each change of state would raise onMessagePromptClose even with no
        // question open.
        if (_container.Active)
            Close();
    }
}
