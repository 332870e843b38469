using common.collectibles;
using Engine;

namespace cardGames.views;

/// <summary>The cover of an album.</summary>
[Element]
public sealed class AlbumCoverView : Component
{
    public sealed class Cover
    {
        /// <summary>The album's id, or the number of its art.</summary>
        public int Album;
        public string Art = "";
    }

    /// <summary>An album without a cover of its own takes that of its art.</summary>
    public List<Cover> m_covers = [];

    public Picture picture = null!;

    public Text albumName = null!;

    public void Show(CollectiblesAlbumModel album)
    {
        picture.Art = (Find(album.id) ?? Find(album.clientAsset))?.Art;
        albumName.Content = album.albumName ?? "";
    }

    private Cover? Find(int album) => m_covers.Find(cover => cover.Album == album);
}
