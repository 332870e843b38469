using cardGames;
using common;
using Engine;

namespace rummy;

/// <summary>The chests that come with the program, by the ids that events give them. Its template lists them.</summary>
[Element]
public sealed class SpriteMap : Component
{
    public List<RummyTopicalSpriteMap> spriteMaps = [];

    /// <summary>Finds the chests' pictures, and ends with that.</summary>
    public List<RummyTopicalSpriteMap> TakeChests()
    {
        foreach (var entry in spriteMaps)
        {
            entry.Picture = entry.chestGameObject.Open(Node).Get<RummyTopicalV2Chest>()?.GetChestSprite();
            if (entry.Picture == null)
                LoggerController.Error("Failed to retrieve default topical chest sprite " + entry.chestAssetId);
        }
        Node.DestroyNow();
        return spriteMaps;
    }
}
