/*
 * Closes the mini-game, or raises onMessagePromptOpen if a run in progress has won goods. Refresh
 * alone decides whether the button reacts, from the isPicking flag and the model's state, so each
 * handler updates the flag first and then calls it.
 */
using Engine;
using static Velmora.Bits.Minigame.MiniGameModel;

namespace Velmora.Bits.Minigame.View;

/// <summary>Leaves the game, or asks first if there are prizes to lose. It rests while boxes open, because the pick would be missing from what is collected.</summary>
public sealed class MiniGameCloseButton : MiniGamePart
{
    private bool isPicking;

    public Button _closeBtn = null!;

    protected override void OnCreated() => _closeBtn.Clicked += OnPressed;

    protected override void Listen(MiniGameModel model, bool isOn)
    {
        Wire(ref model.onChestClicked, OnPick, isOn);
        Wire(ref model.onStateChanged, OnStateChanged, isOn);
        Wire(ref model.onTierGoodsChanged, OnPickEnded, isOn);
        Wire(ref model.onRefreshModel, OnPickEnded, isOn);
        Wire(ref model.onGameDisqualified, OnPickEnded, isOn);
    }

    protected override void OnModelSet(MiniGameModel model) => OnPickEnded();

    private void OnPick()
    {
        isPicking = true;
        Refresh();
    }

    private void OnPickEnded(Goods.Models.VelmoraGoodsList goods) => OnPickEnded();

    private void OnPickEnded()
    {
        isPicking = false;
        Refresh();
    }

    /// <summary>
    /// Leaves isPicking as it is: a new state doesn't end a pick, only changed goods, a refresh, a
    /// disqualification or a new model does.
    /// </summary>
    private void OnStateChanged(string state) => Refresh();

    private void Refresh() => _closeBtn.Reacts = !isPicking && _model!.State is not (MINIGAME_STATE_DISQUALIFIED or MINIGAME_STATE_COMPLETED_TIER);

    private void OnPressed()
    {
        // A null model fails this pattern too, so a press before SetModel closes the game without
        // asking.
        if (_model is { State: MINIGAME_STATE_IN_PROGRESS, TierGoods.Goods.Count: > 0 })
            Host.Raise(_model.onMessagePromptOpen);
        else
            Controller.CloseMiniGame();
    }
}
