/*
 * Shows the goods won in the run and sends the player's COLLECT action. The screen opens through
 * Show, either because Refresh finds a completed tier or because onCollectScreenOpenRequest is
 * raised, and Refresh closes it in any other state. A press on the button only sends the command.
 * The goods are cleared when onPrizesCollected reaches Deliver, which then asks the server for
 * progress.
 */
using Engine;
using Velmora.Bits.Goods.Models;
using static Velmora.Bits.Minigame.MiniGameModel;

namespace Velmora.Bits.Minigame.View;

/// <summary>Hands the prizes over: after the last stage with the jackpot, or earlier if the player asks for it.</summary>
public sealed class MiniGameCollectView : MiniGamePart
{
    private const string CROWN_OBJECT_NAME = "crown";
    private const string OpenClip = "open";
    private const float SecondsBeforeNextTry = 5;

    public Node _container = null!;
    public Animator _anim = null!;
    public Node? _jackpot;
    public MiniGameGoodsContainer _goodsContainer = null!;
    public ScrollView _goodsView = null!;

    /// <summary>So many goods fit without scrolling.</summary>
    public int goodsMaxAmountView;
    public Button _collectButton = null!;
    public Text _assistantText = null!;

    [Names(ContentKind.Cue)]
    public string? _clipPrizes = "MiniGameCollectView._clipPrizes";

    [Names(ContentKind.Cue)]
    public string? _clipJackpot = "MiniGameCollectView._clipJackpot";

    [Names(ContentKind.Cue)]
    public string? _clipCollectClicked = "MiniGameCollectView._clipCollectClicked";

    public bool IsShown => _container.IsActive;

    protected override void OnCreated() => _collectButton.Clicked += Collect;

    protected override void Listen(MiniGameModel model, bool isOn)
    {
        Wire(ref model.onFinalLevelCompleted, Refresh, isOn);
        Wire(ref model.onPrizesCollected, Deliver, isOn);
        Wire(ref model.onCollectScreenOpenRequest, Show, isOn);
        Wire(ref model.onTierGoodsChanged, ShowGoods, isOn);
        Wire(ref model.onRefreshModel, Refresh, isOn);
    }

    protected override void OnModelSet(MiniGameModel model) => Refresh();

    private void Refresh()
    {
        if (_model!.State == MINIGAME_STATE_COMPLETED_TIER)
            Show();
        else
            _container.Active = false;
    }

    private void Show()
    {
        var model = _model!;
        var isCompleted = model.State == MINIGAME_STATE_COMPLETED_TIER;
        // Tested before the container is activated, so a refresh that calls Show again on an open
        // screen doesn't repeat the clip.
        if (!IsShown)
            Play(isCompleted ? _clipJackpot : _clipPrizes);
        // Must come before ShowGoods, which does nothing while the container is inactive.
        _container.Active = true;
        Host.Raise(model.onAssistantPromptHide);
        ShowGoods(model.TierGoods);
        _collectButton.Node.Active = _collectButton.Reacts = true;
        _anim.Play(OpenClip);
        _jackpot?.Active = isCompleted;
        Node.Find(CROWN_OBJECT_NAME)?.Active = isCompleted;
        var line = LineForResult(model);
        // Without a line the text's parent is hidden, and not just the text.
        _assistantText.Node.Parent!.Active = line != null;
        _assistantText.Content = line ?? "";
    }

    private void ShowGoods(VelmoraGoodsList goods)
    {
        // Goods also change while this screen is closed. Nothing is lost by skipping them, because
        // Show builds the list anew from TierGoods.
        if (_container.IsActive)
            _goodsContainer.CreateGoodsIn(_goodsView, goods, goodsMaxAmountView, isCentred: true);
    }

    private void Collect()
    {
        _collectButton.Reacts = false;
        Controller.SendUserAction(_model!.Plan, UserAction.COLLECT);
        Play(_clipCollectClicked);
        // If no answer has come after five seconds, the player can press again.
        After(SecondsBeforeNextTry, () => _collectButton.Reacts = true);
    }

    private void Deliver()
    {
        if (IsShown)
            _goodsContainer.DeliverGoods(() => AskForProgress(_model!));
    }
}
