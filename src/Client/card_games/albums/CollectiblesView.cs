using Engine;

namespace common.collectibles;

/// <summary>Holds the pages of an album's screen.</summary>
[Element]
public class CollectiblesView : Component
{
    public CollectiblesAlbumView albumView = null!;

    /// <summary>Names of pictures.</summary>
    public IReadOnlyList<string> cardArtList { get; internal set; } = [];
    public IReadOnlyList<string> setIconSpriteList { get; internal set; } = [];

    /// <summary>Raised with the balance after a prize, and the node from which its coins fly.</summary>
    public event Action<long, Node>? OnFlyComets { add => NotBuilt.Yet(); remove { } }

    /// <summary>Raised with what is to follow the next flight of coins.</summary>
    public event Action<Action>? OnCometsTrailExtraActionSet { add => NotBuilt.Yet(); remove { } }
}

/// <summary>The page with all sets of an album.</summary>
[Element]
public class CollectiblesAlbumView : Component
{
    public void UpdateView(CollectiblesPackModel? wildcard, int wildcardIndex) => NotBuilt.Yet();
}
