using cardGames.views;
using common;
using common.collectibles;
using Engine;

namespace cardGames;

public abstract partial class CardGamesPopupManager
{
    private const string AlbumIsOver = "Thank you for taking part in the album.\nStay tuned for a NEW album";

    /// <summary>A template for all albums. Without one, each album's own comes out of its bundle.</summary>
    public Template? m_collectibles_popup { get; set; }

    /// <summary>Loads an album's screen and pictures, then shows it. A load that is still under way is given up.</summary>
    /// <param name="Callback">Runs once the album has been added to the stack; not if the load fails or is cancelled.</param>
    public void ShowCollectiblesPopup(Action<CollectiblesView>? Callback, int albumID, AddMode addMode)
    {
        Node.Get<AlbumLoad>()?.DestroyNow();
        Node.Add<AlbumLoad>().Begin(this, albumID, addMode, Callback);
    }

    public void ShowCollectiblesUnlockedPopup(AddMode add_mode, PopupClosedDelegate? close_delegate)
    {
        if (SkipWhileMetaIsBlocked(close_delegate))
            return;
        Show<OverlayPopupBase>(add_mode, close_delegate, template: "CollectiblesUnlockedPopup", unloadAssets: true, fill: popup =>
            popup.OnShow = () => popup.Node.GetBelow<Animator>()?.Enabled = true);
    }

    /// <summary>Points a new player to the album. The hint lies among the overlays, so mode and callback have no effect.</summary>
    public void ShowCollectiblesLobbyFTUE(AddMode add_mode, PopupClosedDelegate? close_delegate)
    {
        Host.Templates.Open("CollectiblesLobbyFTUE", OverlaysManager.Instance.m_layer.Node);
        CardGamesStateController.Instance.ClearShouldShowCollectiblesUnlocked();
    }

    public void ShowAlbumsArchive() => ShowAlbumsArchivePopup(AddMode.ShowAndRemove, null);

    /// <param name="close_delegate">Never runs.</param>
    public void ShowAlbumsArchivePopup(AddMode add_mode, PopupClosedDelegate? close_delegate) =>
        Show<AlbumsArchivePopup>(add_mode, fill: popup => popup.SetData(), unloadAssets: true);

    public void ShowAlbumsTimesUpPopup(AddMode add_mode) => ShowMessagePopup(AlbumIsOver + " COMING SOON!", add_mode, button_text: "Can't wait!");

    /// <param name="close_delegate">Never runs.</param>
    public void ShowAlbumsComingSoonPopup(AddMode add_mode, PopupClosedDelegate? close_delegate, bool showArchiveButton)
    {
        if (showArchiveButton)
            ShowQuestionPopup(add_mode, "Time's Up", AlbumIsOver + "\nCOMING SOON!", "ok", "archive", yes_action: null, no_action: ShowAlbumsArchive);
        else
            ShowMessagePopup("Stay tuned - the new album is COMING SOON!", add_mode, button_text: "ok");
    }
}
