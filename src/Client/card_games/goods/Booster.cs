namespace cardGames.models;

public enum BoosterGroup { group1, group2 }

/// <summary>Something that strengthens the player's gains for a while.</summary>
public sealed class Booster
{
    public string m_id = "";
    public BoosterGroup m_boosterGroup;
    public float m_expiry;
    public int m_priority;
}
