namespace common.collectibles;

/// <summary>The albums and their rules, without any screen.</summary>
public sealed class CollectiblesController
{
    public CollectiblesAlbumModel? GetCurrentAlbum() => NotBuilt.YetReturns<CollectiblesAlbumModel?>(null);

    /// <summary>The albums that the server has sent, the running one first.</summary>
    public List<CollectiblesAlbumModel> Albums { get; } = [];

    /// <summary>-1 means that there are no albums for anybody.</summary>
    public int MinCollectiblesLevel => LocalDataController.instance.GetSettingAsInt("MinCollectiblesLevel", 15);

    public void ClearAllAlbumsData()
    {
        Albums.Clear();
        NotBuilt.Yet();
    }
}
