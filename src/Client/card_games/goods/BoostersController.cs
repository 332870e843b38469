using cardGames.models;
using Engine;

namespace cardGames.controllers;

/// <summary>Keeps the player's boosters in the order in which they are shown.</summary>
public sealed class BoostersController : Component
{
    public static BoostersController Instance => Singles.Get<BoostersController>();

    /// <summary>After sorting, this is the store's own list.</summary>
    public List<Booster> m_sortedBoosters { get; private set; } = [];

    protected override void OnCreated() => Singles.Newest(this);

    /// <summary>The first to expire comes first; of those that expire together, the one with the highest priority.</summary>
    public void SortBoostersList()
    {
        m_sortedBoosters = ModelManager.Instance.Boosters;
        m_sortedBoosters.Sort((one, other) => (one.m_expiry, other.m_priority).CompareTo((other.m_expiry, one.m_priority)));
    }
}
