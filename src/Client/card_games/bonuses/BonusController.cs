using common;
using common.models;
using Engine;

namespace cardGames.controllers;

/// <summary>Claims bonuses from the server and credits their goods.</summary>
public sealed class BonusController : Component
{
    public static BonusController Instance => Singles.Get<BonusController>();

    protected override void OnCreated() => Singles.First(this);

    public void ClaimBonus(Bonus.BonusTypes type, int sub_type = 0, Action<bool, BonusAwarded?>? claimedDelegate = null, string? token = null)
    {
        NotBuilt.Yet();
        claimedDelegate?.Invoke(false, null);
    }
}
