using common.utils;
using Engine;

namespace common.collectibles;

/// <summary>The button that leads to the gifts: how many kavrels there are, or when the next gift can be opened.</summary>
[Element]
public sealed class CollectiblesGiftsBtnView : Component
{
    private const string WILDCARD_DUPLICATE_MESSAGE =
        "You already got all the missing cards for this wild card rarity!\n\nYour wild card has been converted into <b>{0} duplicate kavrels.<b>";

    private CollectiblesController? _controller;
    private CollectiblesView _parentView = null!;
    private Routine? _timerRoutine;
    private long _cooldownTime;
    private int lastGiftCount;

    public Button _btn = null!;

    /// <summary>Paler while no gift can be opened.</summary>
    public Picture face = null!;
    public Text _progressText = null!;
    public Badge _indicator = null!;
    public Text _timerText = null!;
    public Node _itemName = null!;
    public Node m_progressCount = null!;
    public Node _tooltip = null!;
    public Text _tooltipText = null!;

    public Button Btn => _btn;

    public Badge Indicator => _indicator;

    public Node ProgressCount => m_progressCount;

    /// <summary>False hides the countdown, as in an album that is over.</summary>
    public bool TimerActive
    {
        get;
        set
        {
            field = value;
            if (value)
                return;
            _timerText.Node.Active = false;
            face.Grey = 1;
        }
    } = true;

    public void Init(CollectiblesController controller, CollectiblesView parentView)
    {
        (_controller, _parentView) = (controller, parentView);
        UpdateView();
    }

    public void UpdateView()
    {
        if (_controller is not { } controller)
            return;
        CheckCooldown();
        var (kavrels, threshold) = controller.GetGiftsCount();
        lastGiftCount = kavrels;
        _progressText.Content = $"{kavrels}/{threshold}";
        var isReady = controller.GetGiftsNewIndicatorCount() > 0 && _cooldownTime < 1;
        var isOnScreen = controller.GetCurrentAlbum() == controller.LastOpenedAlbumModel;
        _indicator.Text = isReady && isOnScreen ? "1" : "";
        Node.Get<Animator>()!.Enabled = isReady && isOnScreen;
    }

    public void CheckCooldown()
    {
        _timerRoutine?.Stop();
        var hasEnded = _controller?.LastOpenedAlbumModel?.isAlbumEnded() == true;
        _cooldownTime = hasEnded ? 0 : (_controller?.GetCurrentAlbum()?.cooldownEndDate ?? 0) - DateUtils.UnixTimestamp();
        var isWaiting = _cooldownTime > 0;
        _itemName.Active = !isWaiting;
        face.Grey = isWaiting || !TimerActive ? 1 : 0;
        _timerText.Node.Active = isWaiting && TimerActive;
        if (isWaiting && Node.IsActive)
            _timerRoutine = Run(DateUtils.RunTimer(TimeSpan.FromSeconds(_cooldownTime), _timerText, UpdateView));
    }

    /// <summary>Says how many kavrels a wild card has become. Call it before <see cref="UpdateView"/>.</summary>
    public void ShowTooltip()
    {
        _tooltipText.Content = string.Format(WILDCARD_DUPLICATE_MESSAGE, _controller!.GetGiftsCount().Kavrels - lastGiftCount);
        _tooltip.Active = true;
    }

    public void OnTooltipClick() => _tooltip.Active = false;

    protected override void OnCreated() => _btn.Clicked += () => _parentView.OpenGiftView();

    protected override void OnEnabled() => UpdateView();
}
