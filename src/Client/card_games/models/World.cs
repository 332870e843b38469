/*
 * Describes a lobby room by id, name, index and kind, and leaves the unlock level to subclasses.
 * ModelManager finds rooms by this id and takes the first Regular one as its first world, so both
 * must be set before such look-ups.
 */
using common.ims.model;

namespace cardGames.models;

/// <summary>A room of the lobby.</summary>
public abstract class World
{
    public enum WorldTypes { Regular, Promo, Virtual }

    private string? m_id;
    private string? m_name;

    public int Index { get; set; }

    public WorldTypes WorldType { get; set; }

    /// <summary>The message that brought a promotion's world.</summary>
    public IMSInteractionZone? Promo_iZone { get; set; }

    public abstract int LowestUnlockLevel { get; }

    public string? GetID() => m_id;

    public void SetId(string? id) => m_id = id;

    public string? GetName() => m_name;

    public void SetName(string? name) => m_name = name;
}
