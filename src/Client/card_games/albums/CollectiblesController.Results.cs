using System.Collections;
using common.ims.model;
using common.models;
using Engine;

namespace common.collectibles;

// What the server's answers change. The screen brings packs into the album and takes them away when its movements are so far, but it may go before.
public sealed partial class CollectiblesController
{
    /// <summary>The pack or wild card that has been used up, while the album still lists it.</summary>
    private (CollectiblesAlbumModel Album, int Id, bool IsWildcard)? usedPack;

    /// <summary>The prizes whose claim has no answer yet: the album, and the set or null for the album's own. They are not offered again.</summary>
    public HashSet<(int AlbumId, int? SetId)> PrizesUnderWay { get; } = [];

    public void SendClaimSetGoodsCommand(int albumId, int setId) => iCollectibles.SendClaimSetGoodsCommand(albumId, setId);

    public void SendClaimAlbumGoodsCommand(int albumId) => iCollectibles.SendClaimAlbumGoodsCommand(albumId);

    /// <summary>Brings an opened pack or a used wild card into the album, and has the screen show it.</summary>
    /// <param name="isWild">A wild card was used.</param>
    /// <param name="wildDuplicates">It became kavrels instead of a card.</param>
    /// <returns>False if the server could not open it.</returns>
    public bool OnPackOpened(CollectiblesOpenPackModel openPackModel, bool isWild, bool wildDuplicates)
    {
        if (openPackModel.status != CollectiblesOpenPackModel.Status.Ok)
            return false;
        TakeAwayUsedPack();
        OnOpenPackComplete -= RemoveAndIndicatePackModel;
        OnOpenPackComplete += RemoveAndIndicatePackModel;
        if (collectiblesModel.GetAlbum(openPackModel.albumId) is not { } album)
            return true;
        usedPack = (album, openPackModel.packId, isWild);
        album.disposedKavrels = openPackModel.disposedKavrels;
        if (openPackModel.collectedNumberOfCards > 0)
            album.collectedNumberOfCards = openPackModel.collectedNumberOfCards;
        TakeStates(album, openPackModel);
        openPackModel.collectiblesDrawingsData.Each(card => AddCard(album, card));
        if (!isWild)
            Screen?.ShowOpenPack(openPackModel);
        else if (wildDuplicates)
            Screen?.ShowWildcardDuplicatesGet(openPackModel);
        else
            Screen?.PlayWildcardTradeAnimation(openPackModel);
        return true;
    }

    public void OnGiftOpened(GiftModel gift)
    {
        if (GetAlbum(gift.albumId) is { } album)
        {
            album.giftLevel = gift.giftLevel;
            album.disposedKavrels = gift.disposedKavrels;
            album.cooldownEndDate = gift.cooldownEndDate;
            album.currentGiftPoints = gift.currentGiftPoints;
            album.targetGiftPoints = gift.targetGiftPoints;
            album.maxPrize = gift.maxPrize;
            album.kavrelsThreshold = gift.kavrelsThreshold;
        }
        Screen?.ShowOpenGift(gift);
    }

    public void OnPrizeClaimed(bool isAlbum, IMSGoodsList deltaGoods, CoinBalance newBalance) =>
        (isAlbum ? Screen?.completedAlbumView : Screen?.completedSetView)?.OnPrizeClaimed(deltaGoods, newBalance);

    /// <summary>Shows goods in the album that the player has by now.</summary>
    public IEnumerator UpdateGoods(IMSGoodsList deltaGoods, Node? coinIcon)
    {
        yield return iCollectibles.CollectRewards(deltaGoods, coinIcon);
        Screen?.packsBtnView.UpdateView(0);
    }

    public void PrizeCollected(bool isSet, int id) => iCollectibles.PrizeCollected(isSet, id);

    /// <summary>Removes the pack that was opened last from the album, if the screen hasn't come to that. Called when it goes, and when an answer finds it gone.</summary>
    public void TakeAwayUsedPack()
    {
        if (usedPack is var (_, id, isWildcard))
            RemoveAndIndicatePackModel(id, isWildcard);
    }

    private void RemoveAndIndicatePackModel(int packId, bool wildcard)
    {
        // A screen that is fading out may still report a pack that has been taken away already.
        if (usedPack is not var (album, _, _))
            return;
        usedPack = null;
        if (album.packs.Find(each => each.id == packId && each.isJoker == wildcard) is { } pack)
            album.Remove(pack);
    }

    private static void TakeStates(CollectiblesAlbumModel album, CollectiblesOpenPackModel answer)
    {
        if (answer.setStates.Count != album.numberOfSets)
            LoggerController.Error("OnPackOpened --> pack sets and model sets have different counts");
        foreach (var (setId, state) in answer.setStates)
        {
            if (album.GetSet(setId) is not { } set)
                continue;
            if (state == "C" && set.state == "I")
                QueuePrize(set);
            // A set that is reported as complete again counts as paid.
            set.state = state == "C" && set.state != "I" ? "A" : state;
        }
        if (answer.albumState == "C" && album.state == "I")
            QueuePrize(album);
        album.state = answer.albumState;
    }

    private static void AddCard(CollectiblesAlbumModel album, CollectiblesDrawingData drawn)
    {
        if (album.GetSet(drawn.setId) is not { } set || set.setCards.Find(each => each.id == drawn.cardId) is not { } card)
        {
            LoggerController.Error($"The album {album.id} has no card {drawn.cardId} in a set {drawn.setId}, but a pack has brought it.");
            return;
        }
        card.isNew = card.counter == 0 && !set.prizes.IsEmpty;
        card.counter++;
    }
}
