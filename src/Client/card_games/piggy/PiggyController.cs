using System.Text.Json.Nodes;
using cardGames.models;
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

    /// <summary>True if the piggy bank is active and awake, so that a match ends with a deposit.</summary>
    public bool IsPiggyActiveForEndGamePhase => NotBuilt.YetReturns(false);

    /// <param name="addDelay">Waits a random time first.</param>
    public void RefreshPiggy(bool addDelay) => NotBuilt.Yet();

    /// <returns>True if the piggy bank is unlocked for the player.</returns>
    public bool LockUnlockPiggy(bool showPopup, bool getPiggyImmediately) => NotBuilt.YetReturns(false);

    public void RaiseBlockPiggyHeaderButton(bool block) => NotBuilt.Yet();

    /// <summary>True if the piggy bank is about to end.</summary>
    public bool ShowTimeReminder(UserPiggyData? piggy) => NotBuilt.YetReturns(false);
}
