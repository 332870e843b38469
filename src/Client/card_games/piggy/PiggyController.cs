using System.Text.Json.Nodes;
using common;
using Engine;

namespace cardGames.piggy.controllers;

/// <summary>Runs the piggy bank.</summary>
public sealed class PiggyController : Component
{
    public static PiggyController Instance => Singles.Get<PiggyController>();

    protected override void OnCreated() => Singles.First(this);

    public int MinPiggyLevel => NotBuilt.YetReturns(0);

    /// <returns>True if the player has a piggy bank.</returns>
    public bool ShowOrDeactivatePiggy() => NotBuilt.YetReturns(false);

    public void SetUserPiggy(JsonNode answer) => NotBuilt.Yet();

    public void LockResetPiggyOnChangeUser() => NotBuilt.Yet();

    public void CheckIfUnlockInTheBegin() => NotBuilt.Yet();

    public bool IsPiggyActiveForUser => NotBuilt.YetReturns(false);

    public void UpdatePiggy(JsonNode? answer) => NotBuilt.Yet();
}
