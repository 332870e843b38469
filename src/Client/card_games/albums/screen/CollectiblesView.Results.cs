
/*
 * Passes results on to the page that shows them, queues won prizes, and switches the pack and gift
 * buttons. AddCompletedPopup only stores a prize; CheckForCompletedPopups opens the oldest, and
 * closing it opens the next until the queue is empty. The buttons are switched off when the player
 * starts to place a wild card, and on again when that ends.
 */
namespace common.collectibles;

// What the server's answers bring to the pages, the prizes that wait, and the buttons.
public sealed partial class CollectiblesView
{
    public void ShowOpenPack(CollectiblesOpenPackModel openPack)
    {
        packsBtnView.UpdateView(0);
        packsView.PlayOpenPackSequence(openPack);
    }

    public void ShowWildcardDuplicatesGet(CollectiblesOpenPackModel openPack)
    {
        if (wildCardBtnView is { Node.Active: true })
            wildCardBtnView.UpdateView(0);
        wildcardView.PlayGetDuplicatesSequence(openPack);
    }

    public void PlayWildcardTradeAnimation(CollectiblesOpenPackModel openPack) => setView.PlayWildcardTradeAnimation(openPack);

    public void ShowOpenGift(GiftModel gift) => giftView.ShowOpenGift(gift);

    public void AddCompletedPopup(WaitingPrize prize) => prizeCompletedQueue.Enqueue(prize);

    /// <summary>
    /// Counts a waiting album prize too, not only those of sets.
    /// </summary>
    public bool HasCompletedSetsEnqueued() => prizeCompletedQueue.Count > 0;

    /// <summary>Shows the oldest prize that waits.</summary>
    public void CheckForCompletedPopups()
    {
        if (prizeCompletedQueue.TryDequeue(out var prize))
            OpenCompletedView(prize.OrderId, prize.Id, prize.IsSet, prize.Prize);
    }

    public void OpenCompletedView(int orderId, int id, bool isSet, long prize)
    {
        var view = isSet ? completedSetView : completedAlbumView;
        view.Node.Active = true;
        view.Init(this, orderId, id, isSet, prize);
    }

    public void CloseCompletedView()
    {
        // Both are hidden before the next prize is taken, since that one may use the same view and
        // would otherwise be closed at once.
        completedSetView.Node.Active = completedAlbumView.Node.Active = false;
        CheckForCompletedPopups();
    }

    public void ShowPackButton()
    {
        // Switched on first, so that whatever UpdateView sets afterwards stands.
        TogglePacks(true);
        packsBtnView.UpdateView(0);
    }

    public void HidePacksButton() => TogglePacks(false);

    public void ShowGiftsButton()
    {
        ToggleGifts(true);
        giftsBtnView.UpdateView();
    }

    public void HideGiftsButton() => ToggleGifts(false);

    /// <summary>
    /// Only stops the button from reacting; its node stays as it is.
    /// </summary>
    public void HideWildCardButton() => wildCardBtnView?.Btn.Reacts = false;

    private void TogglePacks(bool isOn)
    {
        packsBtnView.Btn.Reacts = isOn;
        packsBtnView.Indicator.Node.Active = isOn;
    }

    private void ToggleGifts(bool isOn)
    {
        giftsBtnView.ProgressCount.Active = isOn;
        giftsBtnView.Btn.Reacts = isOn;
        giftsBtnView.TimerActive = isOn;
        giftsBtnView.Indicator.Node.Active = isOn;
    }
}
