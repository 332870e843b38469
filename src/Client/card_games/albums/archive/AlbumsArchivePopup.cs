using cardGames.collectibles.controllers;
using cardGames.comm;
using common;
using common.collectibles;
using common.comm;
using Engine;
using rummy.controllers;
using rummy.views;

namespace cardGames.views;

/// <summary>Lists all albums that the player has had, three on a page.</summary>
public sealed class AlbumsArchivePopup : PopupBase
{
    private const int ALBUMS_PER_PAGE = 3;
    private const float LongestWaitingSeconds = 30;

    private readonly List<AlbumsArchiveItem> m_albumItems = [];
    private int m_currentPage;

    public Template item = null!;
    public Node m_noAlbumMessage = null!;
    public Node m_container = null!;
    public Button m_btnLeft = null!;
    public Button m_btnRight = null!;
    public PageDots m_indicationContainer = null!;

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    private int LastPage => (m_albumItems.Count - 1) / ALBUMS_PER_PAGE;

    public void SetData()
    {
        m_btnLeft.Node.Active = m_btnRight.Node.Active = m_noAlbumMessage.Active = false;
        CardGamesCollectiblesController.Instance.Basecontroller.LastOpenAlbumId = -1;
        var endWait = Popups.AwaitAnswer(LongestWaitingSeconds);
        CommManagerJava.Instance.GetAlbumsArchive((success, answer, reason) =>
        {
            endWait();
            if (!this.IsAlive())
                return;
            if (Answers.TryRead(success, () => CardGamesCommManager.Parser.ParseColleciblesAlbumsArchiveData(answer), out var albums))
                ShowAlbums(albums);
            else if (reason != NoAnswer.SessionOver)
                PopupTiming.Instance.ShowAnswer(
                    () => Popups.ShowMessagePopup("The album archive cannot be opened right now. Please try again later.", AddMode.ShowAndKeep), askedFrom: this);
        });
    }

    /// <summary>The live album comes first.</summary>
    public void ShowAlbums(List<CollectiblesAlbumModel> albums)
    {
        foreach (var album in albums.OrderBy(album => album != albums.Find(each => !each.isAlbumEnded())))
        {
            var view = item.Open<AlbumsArchiveItem>(m_container);
            view.SetData(album);
            m_albumItems.Add(view);
        }
        m_noAlbumMessage.Active = albums.Count == 0;
        m_indicationContainer.SetCount(albums.Count > ALBUMS_PER_PAGE ? LastPage + 1 : 0);
        ShowPage(0);
    }

    public void Button_NextPage() => ShowPage(m_currentPage + 1);

    public void Button_PreviousPage() => ShowPage(m_currentPage - 1);

    public void ClosePopup() => Leave();

    public override void CloseButtonClicked() => Leave();

    private void ShowPage(int page)
    {
        m_currentPage = Math.Clamp(page, 0, LastPage);
        m_btnLeft.Node.Active = m_currentPage > 0;
        m_btnRight.Node.Active = m_currentPage < LastPage;
        foreach (var (index, view) in m_albumItems.Index())
            view.Node.Active = index / ALBUMS_PER_PAGE == m_currentPage;
        m_indicationContainer.Light(m_currentPage);
    }
}
