namespace common.collectibles;

/// <summary>The albums and their rules, without any screen.</summary>
public sealed class CollectiblesController
{
    public void ClearAllAlbumsData() => NotBuilt.Yet();
}
