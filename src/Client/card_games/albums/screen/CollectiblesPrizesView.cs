/*
 * Fills the prize panel with a title, a coin amount and a won mark, for either the whole album or
 * one set. Init has to hand over the controller first, since UpdateView returns early without one.
 * Each update reads the controller's last opened album afresh, and an album that has ended hides
 * the panel.
 */
using common.utils;
using Engine;
using SkiaSharp;

namespace common.collectibles;

/// <summary>Says what the album, or the set on its page, pays.</summary>
[Element]
public sealed class CollectiblesPrizesView : Component
{
    private CollectiblesController? controller;
    private SKColorF titleColor;

    /// <summary>The picture of the coin among those of the text.</summary>
    public int currencySpriteIndex;
    public SKColorF completedColor = new(1, 1, 1);
    public Node container = null!;
    public Text prizeTitleA = null!;
    public Text prizeCoinsText = null!;

    /// <summary>The prize has been won.</summary>
    public Node prizeCollectedV = null!;

    public void Init(CollectiblesController controller) => this.controller = controller;

    /// <param name="setId">Counts only for a set.</param>
    public void UpdateView(CollectiblesView.State state, int setId)
    {
        if (controller?.LastOpenedAlbumModel is not { } album)
            return;
        container.Active = !album.isAlbumEnded();
        var isWon = false;
        if (state == CollectiblesView.State.Set && album.GetSet(setId) is { } set)
        {
            isWon = set.IsCompleted;
            Show("SET'S PRIZE", set.prizes.CoinsValue);
        }
        else if (state == CollectiblesView.State.Album)
        {
            isWon = album.IsCompleted;
            var all = album.AlbumAndSetsGoods?.CoinsValue ?? 0;
            // While the album is unfinished, the amount is what can still be won: with 1000 coins
            // in all and 300 collected it shows 700, and the full 1000 once the album is
            // completed.
            Show(isWon ? "YOU'VE WON IT ALL" : "COMPLETE TO WIN", isWon ? all : all - album.collectedPrizesAmount);
        }
        prizeTitleA.Color = isWon ? completedColor : titleColor;
        prizeCollectedV.Active = isWon;
    }

    /// <summary>
    /// Remembers the title's starting colour, which UpdateView needs to undo completedColor when an
    /// unfinished set follows a won one.
    /// </summary>
    protected override void OnCreated() => titleColor = prizeTitleA.Color;

    private void Show(string title, long coins)
    {
        prizeTitleA.Content = title;
        prizeCoinsText.Content = FormatUtils.FormatBalanceWithCoinSprite(coins, currencySpriteIndex);
    }
}
