using cardGames.collectibles.controllers;
using common.collectibles;
using Engine;

namespace cardGames.views;

/// <summary>An album of the archive. A tap opens it.</summary>
[Element]
public sealed class AlbumsArchiveItem : Component
{
    private CollectiblesAlbumModel m_album = null!;

    public AlbumCoverView m_cover = null!;
    public ProgressBar m_progress = null!;
    public Text m_progressText = null!;
    public Node m_currentImage = null!;
    public Node m_completedRibbon = null!;

    private static CardGamesCollectiblesController Albums => CardGamesCollectiblesController.Instance;

    public void SetData(CollectiblesAlbumModel album)
    {
        m_album = album;
        var (collected, total) = (album.collectedNumberOfCards, album.totalNumberOfCards);
        m_progress.Amount = total > 0 ? (float)collected / total : 0;
        m_progressText.Content = $"{collected}/{total}";
        m_completedRibbon.Active = total > 0 && collected == total;
        m_currentImage.Active = album.state != "R" && !album.isAlbumEnded();
        m_cover.Show(album);
    }

    /// <summary>Only the first tap counts, until its album has failed to load or there is a new list.</summary>
    public void Button_SelectAlbum()
    {
        Albums.m_albumLoadCanceled = false;
        if (Albums.ArchiveSelectionIdempotence)
            return;
        Albums.ArchiveSelectionIdempotence = true;
        Albums.Basecontroller.collectiblesModel.AddAlbum(m_album);
        Albums.OpenAlbumFromArchive(m_album);
    }

    protected override void OnCreated() => Node.Get<Button>()!.Clicked += Button_SelectAlbum;

    protected override void OnStarted() => Albums.ArchiveSelectionIdempotence = false;
}
