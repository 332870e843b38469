using System.Collections;
using Engine;

namespace common.collectibles;

// The bar that leads to the next level of the gifts.
public sealed partial class CollectiblesGiftView
{
    private const int MAX_GIFT_LEVEL = 5;

    /// <summary>The level that the page has shown last.</summary>
    private int _lastGiftLevel;

    private Routine? bar;

    /// <summary>What the bar grows by in each step, of which the game makes 60 a second.</summary>
    public float _fillRate = .01f;
    public ProgressBar _fill = null!;
    public Text _levelText = null!;
    public Text _giftLevelTitle = null!;
    public Picture _currGift = null!;
    public Picture _nextGift = null!;
    public CollectiblesGiftLevelUpOverlay _giftLevelUpOverlay = null!;

    public IEnumerator AnimateFillBar(bool animate)
    {
        var album = _albumModel!;
        var hasRisen = album.giftLevel != _lastGiftLevel;
        var target = hasRisen || album.currentGiftPoints >= album.targetGiftPoints ? 1 : (float)album.currentGiftPoints / album.targetGiftPoints;
        while (animate && _fill.Amount < target)
        {
            _fill.Amount = Math.Min(target, _fill.Amount + _fillRate);
            yield return null;
        }
        if (hasRisen)
        {
            target = 0;
            // The coins of the gift may still be on their way, or have landed before the bar was full.
            if (isFlying)
                _parentView.AfterComets(HandleLevelUp);
            else
                HandleLevelUp();
        }
        _fill.Amount = target;
        ShowLevel(album.giftLevel, isFull: target >= 1);
    }

    public void HandleLevelUp()
    {
        if (!this.IsAlive() || _albumModel is not { } album || album.giftLevel == _lastGiftLevel)
            return;
        MakeInvisible();
        _lastGiftLevel = album.giftLevel;
        _giftLevelUpOverlay.InitAndPlay($"gift-{album.giftLevel}-2-lid", $"gift-{album.giftLevel}-2-box", album.giftLevel, this);
    }

    private void ShowLevel(int level, bool isFull)
    {
        _giftLevelTitle.Content = isFull ? "MAX LEVEL" : "GIFT LEVEL";
        _currGift.Node.Active = !isFull;
        _currGift.Art = GetGiftSprite(level);
        _nextGift.Art = GetGiftSprite(isFull ? level : level + 1);
        _levelText.Content = $"LVL{level}{(isFull && level == MAX_GIFT_LEVEL ? " - MAX" : "")}";
    }
}
