/*
 * Draws the price of a revive, the goods at stake and the quit button, and loops the fuse sound.
 * MiniGameGameOverView chooses the panel with SetActive, then calls SetupView, which hides the
 * assistant's line, and ShowView, which brings it back if there is one. A press on either button
 * stops the sound and rests both before its command is sent.
 */
using Engine;
using static Velmora.Bits.Minigame.MiniGameModel;

namespace Velmora.Bits.Minigame.View;

/// <summary>The choice between a revive and giving up. <see cref="MiniGameGameOverView"/> fills it.</summary>
public sealed class MiniGameGameOverPanel : MiniGamePart
{
    private const string FreeText = "FREE";
    private const int NoRevive = -1;
    private const float SecondsBeforeNextTry = 1.5f;

    public Node panel = null!;
    public Button playButton = null!;
    public Button quitButton = null!;
    public Node playPriceContainer = null!;

    /// <summary>Is left out of a price that is none.</summary>
    public Node? gemIcon;
    public Text playCostText = null!;
    public Text assistantText = null!;

    /// <summary>What the player would lose.</summary>
    public MiniGameGoodsContainer? potentialGoodsView;
    public ScrollView? goodsScrollRect;
    public int goodsMaxAmountView;

    [Names(ContentKind.Cue)]
    public string? clipFuse = "MiniGameGameOverPanel.clipFuse";

    public bool IsActive => panel.Active;

    public void SetActive(bool state) => panel.Active = state;

    public void SetupView()
    {
        // The view has two of these panels, and the one not chosen must neither sound nor build
        // goods.
        if (!IsActive)
            return;
        PlaySoundFuse();
        assistantText.Node.Parent!.Active = false;
        if (goodsScrollRect != null)
            potentialGoodsView?.CreateGoodsIn(goodsScrollRect, _model!.TierGoods, goodsMaxAmountView, isCentred: true);
        SetPlayButton();
        quitButton.Reacts = true;
    }

    public void ShowView()
    {
        if (LineForResult(_model!) is not { } line)
            return;
        assistantText.Node.Parent!.Active = true;
        assistantText.Content = line;
    }

    public void SetPlayButton()
    {
        // A cost of -1 disables the button and hides the price, 0 reads "FREE" without the gem,
        // and 20 reads "20" with it.
        var cost = _model!.GetRevivalCost();
        playButton.Reacts = playPriceContainer.Active = cost != NoRevive;
        gemIcon?.Active = cost > 0;
        playCostText.Content = cost switch
        {
            NoRevive => "",
            0 => FreeText,
            _ => $"{cost}",
        };
    }

    public void DisableButtons()
    {
        playButton.Reacts = quitButton.Reacts = false;
        After(SecondsBeforeNextTry, () =>
        {
            // The cost is read again after the pause, so the button stays at rest if no revive is
            // offered by then.
            playButton.Reacts = _model!.GetRevivalCost() != NoRevive;
            quitButton.Reacts = true;
        });
    }

    public void PlaySoundFuse() => Play(clipFuse, loop: true);

    public void StopSoundFuse() => Silence(clipFuse);

    protected override void OnCreated()
    {
        playButton.Clicked += () =>
        {
            EndFuse();
            Controller.SendRevive(_model!);
        };
        quitButton.Clicked += () =>
        {
            EndFuse();
            Controller.SendUserAction(_model!.Plan, UserAction.QUIT);
        };
    }

    /// <summary>
    /// MiniGameGameOverView passes the events on by calling this panel. SetModel is needed all the
    /// same, because After drops its action while no model is followed.
    /// </summary>
    protected override void Listen(MiniGameModel model, bool isOn) { }

    private void EndFuse()
    {
        DisableButtons();
        StopSoundFuse();
    }
}
