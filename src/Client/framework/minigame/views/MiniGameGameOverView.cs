/*
 * Shows the choice between revive and quit while the state is disqualified, and hides it in any
 * other state. The events, a new model and enabling all lead to UpdateView, which picks the panel
 * by whether TierGoods is empty. It also raises the prompt events that make MiniGameDialogueView
 * hide or return.
 */
using Engine;
using static Velmora.Bits.Minigame.MiniGameModel;

namespace Velmora.Bits.Minigame.View;

/// <summary>Offers a revive when a losing box has ended the run. It has a panel for those who would lose prizes, and one for the others.</summary>
public sealed class MiniGameGameOverView : MiniGamePart
{
    private const string OpenClip = "open";
    private const float SecondsBeforeAnnouncement = 3;

    /// <summary>
    /// True once UpdateView has run since the last disabling, which spares OnEnabled a second
    /// drawing.
    /// </summary>
    private bool initialized;

    public Node _container = null!;
    public Animator _anim = null!;
    public MiniGameGameOverPanel withGoodsPanel = null!;
    public MiniGameGameOverPanel withoutGoodsPanel = null!;

    public override void OnClose()
    {
        base.OnClose();
        withGoodsPanel.StopSoundFuse();
    }

    protected override void OnEnabled()
    {
        if (!initialized && _model != null)
            UpdateView();
    }

    protected override void OnDisabled() => initialized = false;

    protected override void Listen(MiniGameModel model, bool isOn)
    {
        Wire(ref model.onGameDisqualified, UpdateView, isOn);
        Wire(ref model.onGameRevived, UpdateView, isOn);
        Wire(ref model.onGameQuit, UpdateView, isOn);
        Wire(ref model.onRefreshModel, UpdateView, isOn);
    }

    protected override void OnModelSet(MiniGameModel model)
    {
        // Both panels need the model before UpdateView, which calls methods that read it.
        withGoodsPanel.SetModel(model);
        withoutGoodsPanel.SetModel(model);
        UpdateView();
    }

    private void UpdateView()
    {
        var model = _model!;
        var hasGoods = model.TierGoods.Goods.Count > 0;
        withGoodsPanel.SetActive(hasGoods);
        withoutGoodsPanel.SetActive(!hasGoods);
        var panel = hasGoods ? withGoodsPanel : withoutGoodsPanel;
        initialized = true;
        // Leaving the disqualified state thus ends the loop, and staying in it lets SetupView
        // start the clip afresh.
        panel.StopSoundFuse();
        if (model.State != MINIGAME_STATE_DISQUALIFIED)
        {
            _container.Active = false;
            Host.Raise(model.onAssistantPromptShow);
            return;
        }
        Host.Raise(model.onAssistantPromptHide);
        _container.Active = true;
        panel.SetupView();
        _anim.Play(OpenClip);
        After(SecondsBeforeAnnouncement, () => Host.Raise(model.onDisqualifiedScreenOpened));
        // Must follow SetupView, which hides the assistant's line.
        panel.ShowView();
    }
}
