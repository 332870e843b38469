using Engine;

namespace common.collectibles;

// While a wild card is being placed, the album shows where it fits.
public sealed partial class CollectiblesView
{
    public Node wildCardHeader = null!;
    public CollectiblesViewWildHeaderView wildHeaderView = null!;
    public WildCardPopupView wildcardView = null!;

    /// <summary>The wild card that is being placed; null otherwise.</summary>
    public CollectiblesPackModel? wildcard { get; private set; }

    /// <summary>Its rarity, counted from that of the lowest wild card.</summary>
    public int wildcardIndex { get; private set; }

    public CollectiblesAlbumView.AlbumState albumState { get; private set; }

    public void OpenWildCardPopup(CollectiblesAlbumModel album)
    {
        albumView.CheckForEndOfAlbum();
        wildcardView.Node.Active = true;
        wildcardView.SetData(album, this);
    }

    /// <summary>Lets the player choose the card that the wild card replaces.</summary>
    public void OpenWildcardAlbumView(CollectiblesPackModel chosen, int index)
    {
        (wildcard, wildcardIndex) = (chosen, index);
        CloseAllPages();
        wildcardView.Node.Active = false;
        albumState = CollectiblesAlbumView.AlbumState.WildcardPick;
        ShowHeader(forWildCard: true);
        // Their pages would lead back to an album that has forgotten the wild card.
        HidePacksButton();
        HideGiftsButton();
        wildHeaderView.Init(index);
        albumView.UpdateView(chosen, index);
    }

    /// <summary>Takes the choice back, and offers the wild cards again.</summary>
    public void CloseWilcardAlbumView()
    {
        EndPick();
        CloseAllPages();
        albumView.UpdateView(null, 0);
        wildcardView.Node.Active = true;
        wildcardView.ResetView();
        Host.Raise(Controller?.ReturnLobbyMusic);
    }

    /// <summary>Closes the wild cards. Whoever was choosing a place for one gives that up.</summary>
    public void LeaveWildCards()
    {
        var wasPicking = albumState == CollectiblesAlbumView.AlbumState.WildcardPick;
        CloseWildCardPopup();
        if (!wasPicking)
            return;
        Host.Raise(Controller?.ReturnLobbyMusic);
        if (setView is { Node.IsActive: true, Model: { } set })
            setView.SetModel(set, this, wildcard: null, wildcardIndex: 0, changePage: false, makeSound: false);
    }

    /// <summary>Called when a wild card has become a card, whose movement goes on with its own music.</summary>
    public void CloseWildCardPopup()
    {
        albumView.CheckForEndOfAlbum();
        EndPick();
        albumView.UpdateView(null, 0);
        wildcardView.Node.Active = false;
    }

    public void ResetWilcardView() => wildcardView.ResetView();

    public void WildcardGetDuplicates(int albumID, int packID)
    {
        if (!albumView.CheckForEndOfAlbum())
            Controller?.WildcardGetDuplicates(albumID, packID);
    }

    public int GetJokersNewIndicatorCount() => Controller?.GetJokersNewIndicatorCount() ?? 0;

    private void EndPick()
    {
        (wildcard, wildcardIndex) = (null, 0);
        albumState = CollectiblesAlbumView.AlbumState.Default;
        ShowHeader(forWildCard: false);
        wildCardBtnView?.UpdateView(0);
        ShowGiftsButton();
        ShowPackButton();
    }

    private void CloseAllPages()
    {
        CloseGiftView();
        ClosePacksView();
        CloseSetView();
    }

    private void ShowHeader(bool forWildCard)
    {
        wildCardHeader.Active = forWildCard;
        mainHeader.Active = archiveButton.Node.Active = !forWildCard;
    }
}
