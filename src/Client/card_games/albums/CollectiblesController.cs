namespace common.collectibles;

/// <summary>The albums and their rules, without any screen.</summary>
public sealed class CollectiblesController
{
    public void ClearAllAlbumsData() => NotBuilt.Yet();

    /// <summary>The albums that the server has sent, the running one first.</summary>
    public List<CollectiblesAlbumModel> Albums => NotBuilt.YetReturns<List<CollectiblesAlbumModel>>([]);
}
