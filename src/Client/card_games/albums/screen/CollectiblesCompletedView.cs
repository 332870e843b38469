/*
 * Shows a prize, lets the player claim it, and closes itself after the handout. Init decides
 * between set and album, and OnCollectClick sends the matching claim. OnPrizeClaimed then reports
 * the prize as collected and starts HandOut, which ends by closing the view.
 */
using System.Collections;
using cardGames.views;
using common.ims.model;
using common.models;
using common.utils;
using Engine;

namespace common.collectibles;

/// <summary>Hands out the prize of a finished set, or of the album.</summary>
[Element]
public sealed class CollectiblesCompletedView : Component
{
    private const double SecondsUntilClosing = 2.5;

    private CollectiblesView parentView = null!;
    private bool isSet;
    private int setId;

    /// <summary>A set's icon.</summary>
    public Picture? icon;

    /// <summary>The album's cover.</summary>
    public AlbumCoverView? cover;
    public Text dasboardHeaderTxt = null!;
    public Text coinsTxt = null!;
    public Node coinIcon = null!;
    public Button collectBtn = null!;

    /// <summary>Coins fly when the prize is claimed.</summary>
    public bool m_flyComets;

    private CollectiblesController Controller => parentView.Controller!;

    public void Init(CollectiblesView screen, int orderId, int id, bool isSet, long prize)
    {
        (parentView, this.isSet, setId) = (screen, isSet, id);
        collectBtn.Reacts = collectBtn.Node.Active = true;
        Controller.PlaySoundClip($"CollectiblesView.rewardSoundsList({(isSet ? 1 : 0)})");
        // orderId counts from 1 and the icons from 0; an order outside the list gives null instead
        // of an exception.
        if (isSet)
            icon?.Art = screen.setIconSpriteList.ElementAtOrDefault(orderId - 1);
        else if (Controller.LastOpenedAlbumModel is { } album)
            cover?.Show(album);
        dasboardHeaderTxt.Content = isSet ? "SET'S PRIZE" : "ALBUM'S PRIZE";
        coinsTxt.Content = FormatUtils.FormatBalance(prize);
    }

    public void OnCollectClick()
    {
        // Locked before the command goes out, so a second tap can't send another claim. Only Init
        // unlocks the button again.
        collectBtn.Reacts = collectBtn.Node.Active = false;
        if (Controller.LastOpenedAlbumModel is not { } album)
            return;
        if (isSet)
            Controller.SendClaimSetGoodsCommand(album.id, setId);
        else
            Controller.SendClaimAlbumGoodsCommand(album.id);
    }

    public void OnPrizeClaimed(IMSGoodsList deltaGoods, CoinBalance newBalance)
    {
        Controller.PrizeCollected(isSet, setId);
        // The new balance serves the comets alone; without them it isn't used here.
        if (m_flyComets)
            parentView.FlyComets(newBalance, coinIcon);
        Run(HandOut(deltaGoods));
    }

    protected override void OnCreated() => collectBtn.Clicked += OnCollectClick;

    private IEnumerator HandOut(IMSGoodsList goods)
    {
        // The 2.5 seconds begin only after the goods have been dealt with, so closing doesn't cut
        // that routine short.
        yield return Run(Controller.UpdateGoods(goods, coinIcon));
        yield return Wait.Seconds(SecondsUntilClosing);
        parentView.CloseCompletedView();
    }
}
