using System.Collections;
using System.Text.Json.Nodes;
using cardGames.models;
using cardGames.views;
using common;
using common.collectibles;
using common.comm;
using common.ims.model;
using common.models;
using common.utils;
using Engine;
using rummy.controllers;

namespace cardGames.collectibles.controllers;

// What the album's screen asks of the server and of the player's models. After a failure the next opening fetches the album anew:
// an answer that was lost may have changed it. An answer whose screen has gone is not shown, and has the album fetched too: nobody knows
// whether the data of an album that was opened since then contain it.
public partial class CardGamesCollectiblesController
{
    private const float LongestWaitingSeconds = 30;
    private const double SecondsUntilWaitingSign = 1;
    private const string AlbumFailure = "The album cannot be opened right now. Please try again later.";

    public void SendGetAlbumDataCommand(int albumId, AddMode addMode)
    {
        if (waitingForAlbumDataResponse)
        {
            // An album that is being fetched to be shown comes by itself.
            if (isUpdatingScreen)
                OpenLater(() => SendGetAlbumDataCommand(albumId, addMode));
            return;
        }
        if (albumId == Basecontroller.LastOpenAlbumId && !m_shouldRefreshAlbumData)
        {
            OpenCurrentAlbum(addMode);
            return;
        }
        FetchAlbum(albumId, Basecontroller.GetCurrentAlbum(), () =>
        {
            m_shouldRefreshAlbumData = false;
            OpenCurrentAlbum(addMode);
            FireLobbyDataArrived();
        });
    }

    public void SendOpenPackCommand(int albumId, int packId, Action<bool>? answer)
    {
        var endWait = AwaitOnScreen(SecondsUntilWaitingSign);
        var take = AwaitPack(albumId, packId, isWild: false, wildDuplicates: false, "This pack cannot be opened right now. Please try again later.");
        Comm.OpenPack(packId, albumId, (success, json, reason) =>
        {
            endWait();
            LoggerController.Write("2nd got: " + success);
            var isOpened = take(success, json, reason);
            answer?.Invoke(isOpened);
        });
    }

    public void SendWildcardGetDuplicatesCommand(int albumId, int packId)
    {
        var endWait = AwaitOnScreen(SecondsUntilWaitingSign);
        var take = AwaitPack(albumId, packId, isWild: true, wildDuplicates: true, "The wild card cannot be converted to duplicates right now. Please try again later.");
        Comm.GetUseJokerAsDuplicates(packId, albumId, (success, json, reason) =>
        {
            endWait();
            take(success, json, reason);
        });
    }

    /// <summary>Puts a wild card in the place of a missing card.</summary>
    public void SwapWildcard(int cardId, int setId, int packId, int albumId, Action swapped)
    {
        var take = AwaitPack(albumId, packId, isWild: true, wildDuplicates: false, "The wild card cannot be opened right now. Please try again later.");
        var endWait = AwaitOnScreen(secondsBefore: 0);
        Comm.GetUseJoker(cardId, setId, packId, albumId, (success, json, reason) =>
        {
            endWait();
            if (take(success, json, reason))
                swapped();
        });
    }

    public void SendOpenGiftCommand(int albumId)
    {
        var asking = Screen;
        var askedFrom = Popups.GetOpenPopup;
        var endWait = AwaitOnScreen(secondsBefore: 0);
        Comm.OpenGift(albumId, (success, json, reason) =>
        {
            endWait();
            if (!Answers.TryRead(success, () => Parser.ParseOpenGift(albumId, json), out var gift))
            {
                ShowFailure("The gift cannot be opened right now, please try again later!", reason, askedFrom);
                return;
            }
            gift.receivedGoods.GiveToPlayer(gift.coinBalanceAfter);
            if (asking != null && asking == Screen)
                Basecontroller.OnGiftOpened(gift);
            else
                FetchAfterLateAnswer();
        });
    }

    public void SendClaimAlbumGoodsCommand(int albumId) => Comm.GetClaimAlbumGoods(albumId, AwaitPrize(albumId, setId: null, "aGs"));

    public void SendClaimSetGoodsCommand(int albumId, int setId) => Comm.GetClaimSetGoods(albumId, setId, AwaitPrize(albumId, setId, "sGs"));

    /// <summary>Brings a prize's packs into the album on the screen. The player has it all since the answer to his claim.</summary>
    /// <param name="coinIcon">Not used.</param>
    /// <returns>Null: nothing has to be waited for.</returns>
    public IEnumerator? CollectRewards(IMSGoodsList deltaGoods, Node? coinIcon)
    {
        if (Basecontroller.GetCurrentAlbum() is not { } album)
            return null;
        // Wild cards come with their time only from the server, so here they are just counted.
        foreach (var pack in deltaGoods.Packs.Where(pack => !pack.isJoker))
        {
            // If the album was fetched meanwhile, it has them.
            for (var i = 0; i < pack.quantity && album.GetNonExpiredPacksCount() < album.numberOfPacks; i++)
                album.packs.Add(new(pack.packId, pack.maxRarity, pack.numberOfBonusCards, pack.rarityManiaBonus));
        }
        return null;
    }

    /// <summary>Closes the album, and fetches the list anew if its time has passed or it is complete: the next album may have begun.</summary>
    public void CloseView()
    {
        if (AlbumOpenedForArchive)
            Basecontroller.ClearAllAlbumsData();
        if (Basecontroller.GetCurrentAlbum() is { } album && (album.isAlbumEnded() || album.IsCompleted))
            Comm.GetActiveAlbums((success, list, _) => ParseAlbumListData(success, list));
        HideAlbum();
        if (ModelManager.Instance.GetUser() is { } user)
            CardGamesNotificator.Instance.SetUserAlbumTags(user);
    }

    public string GetLocalizedText(string text) => text;

    public void PlaySoundClip(string? clip)
    {
        if (clip != null)
            CardGamesSoundsController.Instance.PlayClip(clip);
    }

    public void ShowPackAwardedView(int userId, int gameId, int albumId, CollectiblesPackModel pack) { }

    public void PrizeCollected(bool isSet, int id)
    {
        var album = Basecontroller.LastOpenedAlbumModel;
        if (!isSet)
            album?.state = "A";
        else
            album?.GetSet(id)?.state = "A";
    }

    /// <summary>Brings the album up to date without showing it.</summary>
    public void RefreshAlbumData(int albumId) => FetchAlbum(albumId, Basecontroller.GetCurrentAlbum(), () =>
    {
        Host.Raise(OnAlbumDataRefreshed);
        FireLobbyDataArrived();
    });

    /// <summary>Brings the album on the screen up to date when it is shown again. A failure changes nothing.</summary>
    public void GetAlbumForVisualUpdates(int albumId, Action<CollectiblesAlbumModel> onUpdated)
    {
        if (waitingForAlbumDataResponse || Basecontroller.GetAlbum(albumId) is not { } album)
            return;
        isUpdatingScreen = true;
        ReadAlbum(albumId, album, (isRead, _, _) =>
        {
            isUpdatingScreen = false;
            if (isRead)
                onUpdated(album);
            OpenNow();
        });
    }

    /// <param name="done">Told whether the album has its new data.</param>
    private void ReadAlbum(int albumId, CollectiblesAlbumModel? album, RequestEnded done)
    {
        waitingForAlbumDataResponse = true;
        var changes = packChanges;
        Comm.GetAlbumData(albumId, (success, answer, reason) =>
        {
            waitingForAlbumDataResponse = false;
            albumReads++;
            // The answer lacks it already.
            Basecontroller.TakeAwayUsedPack();
            var isRead = album != null && Answers.TryRead(success, () =>
            {
                Parser.ParseColleciblesAlbumData(answer, album);
                return true;
            }, out _);
            // A pack that was won meanwhile may be missing in the answer.
            if (isRead && packChanges != changes)
                CountPacks();
            done(isRead, answer, reason);
        });
    }

    private void OpenCurrentAlbum(AddMode addMode)
    {
        if (Basecontroller.GetCurrentAlbum() is { } album)
            OpenCollectiblesView(album, addMode);
    }

    private void FetchAlbum(int albumId, CollectiblesAlbumModel? album, Action fetched)
    {
        // It also keeps the player from starting a match meanwhile, over which the album would open.
        var askedFrom = Popups.GetOpenPopup;
        var endWait = Popups.AwaitAnswer(LongestWaitingSeconds);
        ReadAlbum(albumId, album, (isRead, answer, reason) =>
        {
            endWait();
            if (!isRead)
            {
                ShowFailure(AlbumFailure, reason, askedFrom);
                return;
            }
            // The answer to a claim may have been lost.
            if (answer.Has("cBe"))
                ModelManager.Instance.GetUser()?.SetCoins(CoinBalance.In(answer));
            Basecontroller.LastOpenAlbumId = album!.id;
            fetched();
        });
    }

    /// <summary>Shows the waiting sign on the album's screen. It ends with that screen, which the back key closes also under the sign.</summary>
    private static Action AwaitOnScreen(double secondsBefore)
    {
        if (Screen is not { } screen)
            return () => { };
        var endWait = Popups.AwaitAnswer(LongestWaitingSeconds, secondsBefore);
        screen.AtEnd(endWait);
        return endWait;
    }

    /// <returns>Takes the answer, and tells whether the pack or wild card was used.</returns>
    private Func<bool, JsonNode?, NoAnswer?, bool> AwaitPack(int albumId, int packId, bool isWild, bool wildDuplicates, string failure)
    {
        packChanges++;
        var (asking, reads) = (Screen, albumReads);
        var askedFrom = Popups.GetOpenPopup;
        return (success, json, reason) =>
        {
            if (!Answers.TryRead(success, () => Parser.ParseOpenPack(albumId, packId, json), out var pack) || pack.status != CollectiblesOpenPackModel.Status.Ok)
            {
                ShowFailure(failure, reason, askedFrom);
                return false;
            }
            var isShown = asking != null && asking == Screen;
            if (isShown)
                Basecontroller.OnPackOpened(pack, isWild, wildDuplicates);
            // Data that came before the answer may have had its cards already.
            if (!isShown || reads != albumReads)
                FetchAfterLateAnswer();
            FireLobbyDataArrived();
            return true;
        };
    }

    private RequestEnded AwaitPrize(int albumId, int? setId, string key)
    {
        Basecontroller.PrizesUnderWay.Add((albumId, setId));
        var asking = Screen;
        var askedFrom = Popups.GetOpenPopup;
        var endWait = AwaitOnScreen(SecondsUntilWaitingSign);
        return (success, json, reason) =>
        {
            endWait();
            Basecontroller.PrizesUnderWay.Remove((albumId, setId));
            if (!Answers.TryRead(success, () => (Goods: Parser.ParseGoodsList(json.Member(key).Array("gILt")), Balance: CoinBalance.In(json)), out var prize))
            {
                ShowFailure("Reward cannot be claimed!", reason, askedFrom);
                return;
            }
            prize.Goods.GiveToPlayer(prize.Balance);
            if (asking != null && asking == Screen)
                Basecontroller.OnPrizeClaimed(isAlbum: setId == null, prize.Goods, prize.Balance);
            else
                FetchAfterLateAnswer();
        };
    }

    private void FetchAfterLateAnswer()
    {
        m_shouldRefreshAlbumData = true;
        if (Screen is { Model: { } album } screen)
            GetAlbumForVisualUpdates(album.id, screen.UpdateViews);
        else
            CountPacks();
    }

    private void ShowFailure(string message, NoAnswer? reason, PopupBase? askedFrom = null)
    {
        m_shouldRefreshAlbumData = true;
        if (reason != NoAnswer.SessionOver)
            PopupTiming.Instance.ShowAnswer(() => Popups.ShowMessagePopup(message, AddMode.ShowAndKeep), askedFrom);
    }

    /// <returns>False if no album is open.</returns>
    private static bool HideAlbum()
    {
        if (Screen is not { } screen || screen.Node.GetAbove<CollectiblesPopup>() is not { } popup)
            return false;
        Popups.HidePopup(popup);
        return true;
    }
}
