using Engine;
using Velmora.Bits.Goods.Models;
using static Velmora.Bits.Minigame.MiniGameModel;

namespace Velmora.Bits.Minigame.View;

/// <summary>The prizes that the player has won so far, with the button that collects them.</summary>
public sealed class MiniGameGoodsInventory : MiniGamePart
{
    public MiniGameGoodsContainer _goodsContainer = null!;

    /// <summary>The place after the last one.</summary>
    public Node _anchorTransform = null!;
    public Button _claimButton = null!;
    public ScrollView goodsView = null!;

    /// <summary>Is shown while nothing has been won.</summary>
    public Node? _emptyHint;

    /// <summary>So many goods fit without scrolling.</summary>
    public int goodsMaxAmountView;

    [Names(ContentKind.Cue)]
    public string? _clipFlyingGoods = "MiniGameGoodsInventory._clipFlyingGoods";
    [Names(ContentKind.Cue)]
    public string? _clipGoodsUpdated = "MiniGameGoodsInventory._clipGoodsUpdated";

    /// <summary>Flies the goods' view to where they will lie. The list itself follows the model.</summary>
    public void AddToGoodsGroup(VelmoraGoodsList goods, Node goodsObject, float duration)
    {
        Node.Attach(goodsObject, keepPlace: true);
        // More of a kind joins what is there, and a new kind may come between two others.
        var won = goods.Goods[0];
        var place = _model!.NextTierGoods.Goods.FindIndex(good => (good.TypeCode, good.ID) == (won.TypeCode, won.ID));
        var landing = _goodsContainer.ViewAt(place) ?? _anchorTransform;
        goodsView.Show(landing, atOnce: true, margin: 0);
        goodsObject.ScaleTo(1, duration);
        goodsObject.FlyTo(landing.Middle, duration).Then(goodsObject.Destroy);
        Play(_clipFlyingGoods);
    }

    protected override void OnCreated() => _claimButton.Clicked += () => Host.Raise(_model!.onMessagePromptOpen);

    protected override void Listen(MiniGameModel model, bool isOn)
    {
        Wire(ref model.onTierGoodsChanged, UpdateGoods, isOn);
        Wire(ref model.onStateChanged, OnStateChanged, isOn);
        Wire(ref model.onChestClicked, DisableClaimButton, isOn);
        Wire(ref model.onRefreshModel, Refresh, isOn);
    }

    protected override void OnModelSet(MiniGameModel model) => Refresh();

    private void Refresh() => Show(_model!.TierGoods);

    private void UpdateGoods(VelmoraGoodsList goods)
    {
        Show(goods);
        Play(_clipGoodsUpdated);
    }

    private void Show(VelmoraGoodsList goods)
    {
        _goodsContainer.CreateGoodsIn(goodsView, goods, goodsMaxAmountView, isCentred: false);
        _emptyHint?.Active = goods.Goods.Count == 0;
        SetClaimButton();
    }

    private void OnStateChanged(string state) => SetClaimButton();

    private void SetClaimButton() => _claimButton.Reacts = _model is { State: MINIGAME_STATE_IN_PROGRESS, TierGoods.Goods.Count: > 0 };

    private void DisableClaimButton() => _claimButton.Reacts = false;
}
