using common.utils;
using Engine;

namespace common.collectibles;

/// <summary>The button that leads to the packs, with their number.</summary>
[Element]
public sealed class CollectiblesPacksBtnView : Component
{
    private CollectiblesController? _controller;
    private Subscription? subscription;

    public Button _btn = null!;
    public Badge _indicator = null!;
    public Node m_tooltip = null!;

    public Button Btn => _btn;

    public Badge Indicator => _indicator;

    public void Init(CollectiblesController controller)
    {
        _controller = controller;
        UpdateView(0);
        subscription?.Dispose();
        if (controller.GetCurrentAlbum() is not { } album)
            return;
        album.onPacksAmountChanged += UpdateView;
        subscription = new(this, () => album.onPacksAmountChanged -= UpdateView);
    }

    /// <param name="count">Not used: wild cards don't count here.</param>
    public void UpdateView(int count)
    {
        if (_controller is not { } controller)
            return;
        var packs = controller.GetPacksNewIndicatorCount();
        _indicator.Text = PackCount.Of(packs);
        Node.Get<Animator>()!.Enabled = packs > 0;
    }

    public void OpenPacksView() => _controller?.OpenPacksView();

    public void SetToolTip() => m_tooltip.Active = true;

    public void Button_HideTooltip() => m_tooltip.Active = false;

    protected override void OnStarted() => _btn.Clicked += OpenPacksView;
}

/// <summary>How many packs or wild cards there are, as the badges of the album write it.</summary>
internal static class PackCount
{
    private const int Most = 99;

    public static string Of(int count) => count switch
    {
        0 => "",
        > Most => "+99",
        _ => $"{count}",
    };
}
