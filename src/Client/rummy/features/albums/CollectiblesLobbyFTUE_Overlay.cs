using cardGames.collectibles.controllers;
using common;
using Engine;

namespace rummy.views;

/// <summary>Leads whoever has just got his first album to its button.</summary>
public sealed class CollectiblesLobbyFTUE_Overlay : FooterButtonOverlay
{
    public void OpenAlbumFromFTUE()
    {
        CloseOverlay();
        CardGamesCollectiblesController.Instance.ShowAlbumPopup(AddMode.ShowAndRemove, CardGamesCollectiblesController.StartingPage.Main);
    }

    protected override Node TargetIn(LobbyFooterView footer) => footer.AlbumsHolder;
}
