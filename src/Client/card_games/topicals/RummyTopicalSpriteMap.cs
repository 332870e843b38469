using Engine;

namespace cardGames;

/// <summary>A kind of chest.</summary>
public sealed class RummyTopicalSpriteMap
{
    /// <summary>The chest's id as text.</summary>
    public string chestAssetId = "";
    public Template chestGameObject = null!;

    /// <summary>The art of the chest; null until its template has been opened once.</summary>
    public string? Picture { get; set; }
}
