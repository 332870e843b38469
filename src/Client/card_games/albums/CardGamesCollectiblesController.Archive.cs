using System.Text.Json.Nodes;
using common;
using common.collectibles;
using common.comm;

namespace cardGames.collectibles.controllers;

// Ways back to albums other than the live one.
public partial class CardGamesCollectiblesController
{
    /// <summary>Fetches an album that has been added to the model, and shows it.</summary>
    public void OpenAlbumFromArchive(CollectiblesAlbumModel album) => FetchAlbum(album.id, Basecontroller.GetAlbum(album.id), () =>
    {
        m_startingPage = StartingPage.Main;
        if (Basecontroller.GetAlbum(album.id) is not { } known)
        {
            Popups.HidePopup();
            return;
        }
        if (!m_albumLoadCanceled)
            OpenCollectiblesView(known, AddMode.ShowAndRemove);
        m_albumLoadCanceled = false;
    });

    /// <summary>Makes an earlier album the live one, and opens it once the finished one has closed.</summary>
    public void TakeUpAlbum(int albumId)
    {
        // Until the new list has come the screen offers the other albums too. Every answer closes it, and with it the sign.
        AwaitOnScreen(secondsBefore: 0);
        Comm.GetAssignReactivatedAlbum(albumId, (success, _, reason) =>
        {
            if (success)
            {
                Comm.SendRequest(Comm.GetActiveAlbums(TakeNewList, shouldSendRequest: false) with { Tries = Tries.UntilAnswered });
                return;
            }
            HideAlbum();
            ShowFailure("Album can not be reactivated right now.\nPlease try again later", reason);
        });
    }

    private void TakeNewList(bool success, JsonNode? answer, NoAnswer? reason)
    {
        // A lost list is on its way again.
        if (reason != null)
            return;
        ParseAlbumListData(success, answer);
        // Whoever has closed the finished album in the meantime finds the new one in the lobby.
        Popups.OnPopupDestroyed -= ReOpenAlbum;
        Popups.OnPopupDestroyed += ReOpenAlbum;
        if (!HideAlbum())
            Popups.OnPopupDestroyed -= ReOpenAlbum;
    }

    private void ReOpenAlbum(int count)
    {
        Popups.OnPopupDestroyed -= ReOpenAlbum;
        ShowAlbumPopup(AddMode.ShowAndRemove, StartingPage.Main);
    }
}
