using common.models;
using Engine;

namespace common.collectibles;

/// <summary>All that is known of the player's albums. Clearing it makes a new one, so take it from the controller each time.</summary>
public sealed class CollectiblesModel
{
    private List<CollectiblesAlbumModel> _albums = [];
    private List<CollectiblesConfigModel> _lobbyConfigs = [];

    public event Action? onLobbyConfigsUpdate;

    /// <summary>What the tables give for the album, by their filters.</summary>
    public List<CollectiblesConfigModelDefliterEdition> LobbyconfigFilter { get; set; } = [];

    /// <summary>The live album, and those that were opened from the archive.</summary>
    public List<CollectiblesAlbumModel> albums
    {
        get => _albums;
        set
        {
            _albums.Except(value).ToList().ForEach(album => album.StopExpiryTimers());
            _albums = value;
        }
    }

    /// <summary>Earlier albums that the player may take up; null until the list has arrived.</summary>
    public List<CollectiblesAlbumModel>? reactivationAlbums { get; set; }

    public List<CollectiblesConfigModel> lobbyConfigs
    {
        get => _lobbyConfigs;
        set
        {
            _lobbyConfigs = value;
            Host.Current.Raise(onLobbyConfigsUpdate);
        }
    }

    public CollectiblesAlbumModel? GetAlbum(int albumId)
    {
        var album = albums.Find(known => known.id == albumId);
        if (album == null)
            LoggerController.Error($"Could Not find AlbumId in albums: {albumId}");
        return album;
    }

    public void AddAlbum(CollectiblesAlbumModel album)
    {
        if (albums.Exists(known => known.id == album.id))
            return;
        LoggerController.Write($"Added album {album.id} to the albums list");
        albums.Add(album);
    }
}
