using common.utils;
using common.views;
using Engine;

namespace common.collectibles;

/// <summary>
/// The page of the gifts, which are paid with cards that came twice. Choosing and collecting one, and the bar of their level,
/// stand in files of their own.
/// </summary>
[Element]
public sealed partial class CollectiblesGiftView : Component
{
    private const int FirstAlbum = 1;

    private CollectiblesView _parentView = null!;
    private CollectiblesAlbumModel? _albumModel;
    private Routine? _timerRoutine;

    public string m_chooseAGiftString = "CHOOSE A GIFT";
    public string m_fillMeterString = "COLLECT DUPLICATE CARDS TO PLAY";
    public string m_nextRoundInString = "NEXT ROUND IN:";
    public string m_winUpToString = "WIN UP TO";
    public string m_collectToPlayString = "Collect <color=yellow><sprite=2>{0}<color=white> to play!";

    /// <summary>The album with the id 1 looks like the others.</summary>
    public bool variant;

    public Text _chooseGiftText = null!;
    public Text _fillMeterText = null!;
    public Text _cooldownText_header = null!;
    public Text _cooldownText_timer = null!;
    public Text _winUpToTxt = null!;
    public Text _balanceTxt = null!;
    public Text _thresholdTxt = null!;
    public Text m_collectText = null!;
    public Node _headerImage = null!;
    public Node _pickTitle = null!;
    public Node m_pickMeButtons = null!;
    public Button m_backButton = null!;
    public GoodsListPanelsView _maxGoodsPrize = null!;

    /// <summary>In their order from the left.</summary>
    public CollectiblesGiftItemView[] _giftItemViews = [];

    internal bool IsCoolingDown => DateUtils.UnixTimestamp() < _albumModel?.cooldownEndDate;

    /// <summary>The album with the id 1 names its prizes by their coins alone.</summary>
    private bool HasFirstLayout => _albumModel?.id == FirstAlbum && !variant;

    private CollectiblesController Controller => _parentView.Controller!;

    private Animator Anim => Node.Get<Animator>()!;

    public void Init(CollectiblesView parentView, CollectiblesAlbumModel albumModel)
    {
        (_parentView, _albumModel) = (parentView, albumModel);
        InitItems();
        m_goods.Each(goods => goods.RemoveGoods());
        _lastGiftLevel = albumModel.giftLevel;
        ShowBestPrize();
        Anim.Play(HasFirstLayout ? "none" : "Idle");
    }

    /// <param name="animate">The bar grows to its place.</param>
    public void UpdateView(bool animate)
    {
        if (_albumModel is not { } album)
            return;
        foreach (var text in (Text[])[_chooseGiftText, _fillMeterText, _cooldownText_header, _cooldownText_timer, .. _giftPrizeTxt])
            text.Node.Active = false;
        CollectBtn.Node.Active = false;
        _giftItemViews.Each(gift => gift.ResetView());
        _timerRoutine?.Stop();
        var (kavrels, threshold) = Controller.GetGiftsCount();
        var isReady = !IsCoolingDown && kavrels >= threshold;
        _headerImage.Active = !isReady || HasFirstLayout;
        _pickTitle.Active = m_pickMeButtons.Active = isReady;
        m_collectText.Node.Active = !isReady && !IsCoolingDown;
        _maxGoodsPrize.Node.Active = _winUpToTxt.Node.Active = true;
        if (IsCoolingDown)
            ShowCooldown(album);
        else if (isReady)
            ShowReady();
        else if (HasFirstLayout)
            Show(_fillMeterText, m_fillMeterString);
        _winUpToTxt.Content = m_winUpToString;
        _balanceTxt.Content = "<sprite=1>" + FormatUtils.FormatBalance(album.maxPrize);
        _thresholdTxt.Content = $"{kavrels}/{threshold}";
        bar?.Stop();
        bar = Run(AnimateFillBar(animate));
    }

    public void MakeInvisible() => SetVisibility(.01f, reacts: false);

    public void MakVisible() => SetVisibility(1, reacts: true);

    public void Button_CloseGift() => _parentView.CloseGiftView();

    public string GetGiftSprite(int level) => $"gift-{Math.Clamp(level, 1, MAX_GIFT_LEVEL)}-icon";

    protected override void OnCreated()
    {
        CollectBtn.Clicked += OnCollectClick;
        m_backButton.Clicked += Button_CloseGift;
    }

    protected override void OnEnabled()
    {
        if (_albumModel == null)
            return;
        Controller.PlaySoundClip("CollectiblesGiftView._introClip");
        UpdateView(animate: false);
    }

    private static void Show(Text label, string text)
    {
        label.Content = text;
        label.Node.Active = true;
    }

    private void InitItems()
    {
        foreach (var (index, gift) in _giftItemViews.Index())
            gift.Init(_albumModel!, _parentView, this, index + 1);
    }

    private void ShowBestPrize()
    {
        _maxGoodsPrize.SetData(_albumModel!.giftGoodsPrize ?? new(), showTooltip: true, fromClient: false, dontReduceSize: false);
        m_collectText.Content = string.Format(m_collectToPlayString, _albumModel.kavrelsThreshold);
    }

    private void ShowCooldown(CollectiblesAlbumModel album)
    {
        Show(_cooldownText_header, m_nextRoundInString);
        _cooldownText_timer.Node.Active = true;
        var left = TimeSpan.FromSeconds(album.cooldownEndDate - DateUtils.UnixTimestamp());
        _timerRoutine = Run(DateUtils.RunTimer(left, _cooldownText_timer, HideAndShow));
        _giftItemViews.Each(gift => gift.Anim.Play("Idle"));
    }

    private void ShowReady()
    {
        if (HasFirstLayout)
            Show(_chooseGiftText, m_chooseAGiftString);
        foreach (var (index, gift) in _giftItemViews.Index())
            gift.Anim.SetTrigger($"Jump{index}");
    }

    /// <summary>The pause is over: the page begins anew.</summary>
    private void HideAndShow()
    {
        Node.Active = false;
        Node.Active = true;
    }

    private void SetVisibility(float opacity, bool reacts)
    {
        var group = Node.GetOrAdd<Group>();
        (group.Opacity, group.Reacts) = (opacity, reacts);
    }
}
