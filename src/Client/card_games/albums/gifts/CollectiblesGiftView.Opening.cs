using System.Collections;
using cardGames;
using common.ims.model;
using common.models;
using common.utils;
using common.views;
using Engine;

namespace common.collectibles;

// A gift is chosen, all three are shown, and its content is collected.
public sealed partial class CollectiblesGiftView
{
    private const double SecondsUntilPrize = 1.5;
    private const double CollectFadeSeconds = .25;
    private const float CollectRise = 400;

    private CollectiblesGiftItemView? _selectedGift;
    private GiftModel? _openGiftModel;

    /// <summary>The gift's coins, until they fly.</summary>
    private CoinHold? unseenCoins;

    /// <summary>The coins of the gift are on their way to the balance.</summary>
    private bool isFlying;

    /// <summary>Where the collect button comes to rest, in the album with the id 1 and in the others.</summary>
    public float collectBtnYPos = 230;
    public float collectBtnYPosAlbum2 = 130;
    public Button _collectBtn = null!;

    /// <summary>One below each gift, for the album with the id 1.</summary>
    public Text[] _giftPrizeTxt = [];

    /// <summary>One below each gift, for all other albums.</summary>
    public GoodsListPanelsView[] m_goods = [];

    public Button CollectBtn => _collectBtn;

    public void SelectGift(CollectiblesGiftItemView giftItem)
    {
        if (HasFirstLayout)
            m_backButton.Node.Active = false;
        _giftItemViews.Each(gift => gift.DisableButton());
        _selectedGift = giftItem;
        _parentView.backBtn.Reacts = false;
        Controller.OpenGift(_albumModel!.id);
    }

    public void ShowOpenGift(GiftModel gift)
    {
        m_pickMeButtons.Active = _headerImage.Active = _maxGoodsPrize.Node.Active = _winUpToTxt.Node.Active = false;
        _pickTitle.Active = true;
        m_backButton.Reacts = false;
        _openGiftModel = gift;
        unseenCoins = CardGamesPopupManager.Instance.HoldCoins(this, gift.receivedGoods.CoinsValue);
        Run(ShowOpenGift_Async(gift));
    }

    public IEnumerator ShowOpenGift_Async(GiftModel gift)
    {
        if (_selectedGift is not { Node.IsActive: true } selected)
            yield break;
        _giftItemViews.Each(each => each.Anim.Play("Idle"));
        selected.PlayOpenAnimation();
        _albumModel = Controller.GetCurrentAlbum() ?? _albumModel;
        if (HasFirstLayout)
            Anim.Play("fadeOut");
        Controller.PlaySoundClip("CollectiblesGiftView._clickClip");
        yield return Wait.Seconds(SecondsUntilPrize);
        UpdateGiftPrizeText();
        ShowCollectButton();
    }

    /// <summary>Shows what was in the chosen gift, and what the others would have held.</summary>
    public void UpdateGiftPrizeText()
    {
        if (_openGiftModel is not { remainingGoods: [var first, var second, ..] } gift || _selectedGift == null)
            return;
        var others = new Queue<IMSGoodsList>([first, second]);
        for (var place = 0; place < _giftItemViews.Length; place++)
        {
            var isWin = _giftItemViews[place] == _selectedGift;
            var goods = isWin ? gift.receivedGoods : others.Dequeue();
            if (HasFirstLayout)
            {
                Show(_giftPrizeTxt[place], "<sprite=1>" + FormatUtils.FormatPrice(goods.CoinsValue));
                _giftPrizeTxt[place].Node.Get<Animator>()!.Play(isWin ? "popOut" : "fadeIn");
                continue;
            }
            m_goods[place].RemoveGoods();
            m_goods[place].SetData(goods, showTooltip: isWin, fromClient: false, dontReduceSize: false);
            HandleAnimations(m_goods[place], isWin, place);
        }
    }

    public void HandleAnimations(GoodsListPanelsView goodsPanel, bool isWin, int selectedIndex)
    {
        var goods = goodsPanel.GoodsList!;
        var kind = (goods.CoinsValue > 0 ? "Coins" : "") + (goods.HasNonCoinsItems ? "Goods" : "");
        if (kind != "")
            goodsPanel.Node.GetAbove<Animator>()!.SetTrigger(kind + (isWin ? "Win" : "Lose"));
    }

    public void ShowCollectButton()
    {
        var button = CollectBtn.Node;
        CollectBtn.Reacts = button.Active = true;
        var group = button.GetOrAdd<Group>();
        group.Opacity = 0;
        group.FadeTo(1, CollectFadeSeconds);
        var rest = HasFirstLayout ? collectBtnYPos : collectBtnYPosAlbum2;
        button.Position = new(_selectedGift?.Node.X ?? 0, rest + CollectRise);
        button.MoveYTo(rest, HasFirstLayout ? .75 : .5, HasFirstLayout ? Ease.Quad.In : Ease.Circ.In);
    }

    public void OnCollectClick()
    {
        if (_openGiftModel != null)
            Run(OnCollectClick_Async());
    }

    public IEnumerator OnCollectClick_Async()
    {
        var gift = _openGiftModel!;
        _openGiftModel = null;
        foreach (var goods in m_goods)
        {
            goods.RemoveGoods();
            goods.Node.GetAbove<Animator>()!.Play("Reset");
        }
        ShowBestPrize();
        m_backButton.Node.Active = m_backButton.Reacts = true;
        CollectBtn.Reacts = false;
        if (gift.receivedGoods.CoinsValue > 0)
        {
            isFlying = true;
            _parentView.AfterComets(() => isFlying = false);
            unseenCoins?.Coins = 0;
            _parentView.FlyComets(gift.coinBalanceAfter, _selectedGift!.Node);
        }
        yield return Run(Controller.UpdateGoods(gift.receivedGoods, _selectedGift?.Node));
        ResetForContinuesPlay();
    }

    public void ResetForContinuesPlay()
    {
        _albumModel = Controller.GetCurrentAlbum() ?? _albumModel;
        if (HasFirstLayout)
            Anim.Play("giftsFadeBack");
        InitItems();
        UpdateView(animate: true);
        _parentView.giftsBtnView.UpdateView();
        _parentView.backBtn.Reacts = true;
    }
}
