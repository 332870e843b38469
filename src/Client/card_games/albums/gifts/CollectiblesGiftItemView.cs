using Engine;
using SkiaSharp;

namespace common.collectibles;

/// <summary>One of the three gifts.</summary>
[Element]
public sealed class CollectiblesGiftItemView : Component
{
    private const int CommonShape = 2;
    private const int FirstAlbum = 1;

    private CollectiblesAlbumModel _albumModel = null!;
    private CollectiblesView _parentView = null!;
    private CollectiblesGiftView? _giftView;

    public Picture _bottomImg = null!;
    public Picture _topImg = null!;
    public Picture _podium = null!;
    public Button _btn = null!;
    public Node? _lock;

    /// <summary>All gifts look alike in every album.</summary>
    public bool _forceShape;
    public SKColorF offColor = new(.4f, .4f, .4f);
    public SKColorF offColorAlbum2 = new(.5f, .5f, .5f);

    /// <summary>From 1 to 3.</summary>
    public int id { get; private set; }

    public Animator Anim => Node.Get<Animator>()!;

    public void Init(CollectiblesAlbumModel albumModel, CollectiblesView parentView, CollectiblesGiftView giftView, int id)
    {
        (_albumModel, _parentView, _giftView, this.id) = (albumModel, parentView, giftView, id);
        UpdateState();
    }

    public void UpdateState()
    {
        if (_giftView == null || _parentView.Controller is not { } controller)
            return;
        var (kavrels, threshold) = controller.GetGiftsCount();
        var isLocked = kavrels < threshold || _giftView.IsCoolingDown;
        var off = _albumModel.id == FirstAlbum ? offColor : offColorAlbum2;
        foreach (var picture in new[] { _bottomImg, _topImg, _podium })
            picture.Tint = isLocked ? off : new SKColorF(1, 1, 1);
        _btn.Reacts = !isLocked;
        _lock?.Active = isLocked;
        var shape = _forceShape || controller.GetCurrentAlbum()?.id != FirstAlbum ? CommonShape : id;
        _bottomImg.Art = $"gift-{_albumModel.giftLevel}-{shape}-box";
        _topImg.Art = $"gift-{_albumModel.giftLevel}-{shape}-lid";
    }

    public void OpenGift()
    {
        if (_btn.Reacts && _giftView?.CollectBtn.Node.Active == false)
            _giftView.SelectGift(this);
    }

    public void DisableButton() => _btn.Reacts = false;

    public void PlayOpenAnimation() => Anim.Play("openGift");

    public void ResetView() => Anim.Play("none");

    protected override void OnCreated() => _btn.Clicked += OpenGift;

    protected override void OnEnabled() => UpdateState();
}
