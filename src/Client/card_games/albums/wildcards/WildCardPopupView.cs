/*
 * Gives each WildCardItem the packs of its rarity and carries out what a pressed item asks for.
 * The item first asks DoesSwappableExistInAlbum, then calls OpenWildcardAlbumPanel or
 * WildcardGetDuplicates. The second path ends in PlayGetDuplicatesSequence, which rebuilds the
 * items and leaves the wild cards. SetData has to come first, as it stores the album and the view
 * that the rest works on.
 */
using Engine;

namespace common.collectibles;

/// <summary>Offers the wild cards, one item for each rarity.</summary>
[Element]
public sealed class WildCardPopupView : Component
{
    private CollectiblesAlbumModel? m_model;
    private CollectiblesView m_collectiblesView = null!;

    public Node m_infoScreen = null!;

    /// <summary>The lowest rarity first.</summary>
    public WildCardItem[] m_wildCardItem = [];
    public Button m_closeButton = null!;

    /// <summary>Takes all presses while a wild card is being converted.</summary>
    public Node m_blocker = null!;

    public void SetData(CollectiblesAlbumModel model, CollectiblesView collectiblesView)
    {
        (m_model, m_collectiblesView) = (model, collectiblesView);
        ResetView();
    }

    public void ResetView()
    {
        // Lifts the block that WildcardGetDuplicates has set.
        m_blocker.Active = false;
        // The place in the array decides the rarity: item 0 gets the packs of rarity 4, item 2
        // those of rarity 6.
        foreach (var (index, item) in m_wildCardItem.Index())
            item.SetData(m_model!, GetJokersPacksByRarity(index + WildHeaderDisplayData.LowestRarity), index, this);
    }

    /// <summary>Expired ones are among them.</summary>
    public List<CollectiblesPackModel> GetJokersPacksByRarity(int rarity) => m_model?.packs.FindAll(pack => pack.isJoker && pack.maxRarity == rarity) ?? [];

    /// <summary>
    /// A wild card also replaces cards of its own rarity, so the limit is one higher: for rarity 4
    /// the album is asked for cards under 5. Without an album the comparison gives false.
    /// </summary>
    public bool DoesSwappableExistInAlbum(int rarity) => m_model?.CardsLeftUnderRarity(rarity + 1) > 0;

    public void OpenWildcardAlbumPanel(CollectiblesPackModel wildcard, int wildcardIndex)
    {
        m_collectiblesView.OpenWildcardAlbumView(wildcard, wildcardIndex);
        Host.Raise(m_collectiblesView.Controller!.PlayWildcardMusicLoop);
        Host.Raise(m_collectiblesView.Controller.PlayWildcardIntroGlitter);
    }

    public void WildcardGetDuplicates(int albumID, int packID)
    {
        // Comes before the request, so that no further press can ask for the same pack again.
        m_blocker.Active = true;
        m_collectiblesView.WildcardGetDuplicates(albumID, packID);
    }

    /// <summary>A wild card has become kavrels: it leaves the album, and the gifts' button says how many.</summary>
    public void PlayGetDuplicatesSequence(CollectiblesOpenPackModel openPack)
    {
        var screen = m_collectiblesView;
        // Comes before ResetView, which reads the album's packs anew and would show a pack that is
        // still listed.
        Host.Raise(screen.Controller!.OnOpenPackComplete, openPack.packId, true);
        ResetView();
        screen.albumView.UpdateView(null, 0);
        screen.giftsBtnView.ShowTooltip();
        screen.giftsBtnView.UpdateView();
        screen.LeaveWildCards();
    }

    public void Button_OpenInfoScreen() => m_infoScreen.Active = true;

    public void Button_CloseInfoScreen() => m_infoScreen.Active = false;

    public void Button_CloseWildCard() => m_collectiblesView.LeaveWildCards();

    protected override void OnCreated() => m_closeButton.Clicked += Button_CloseWildCard;
}
