using Engine;

namespace common.controllers;

/// <summary>Reports to the attribution and analytics services.</summary>
public class TrackingManager : Component
{
    public static TrackingManager Instance => Singles.Get<TrackingManager>();

    protected override void OnCreated() => Singles.First(this);

    /// <summary>Whether the player allows tracking: 0 while he has not been asked, 3 if he does.</summary>
    public int GetATTAuthorizationStatus() => NotBuilt.YetReturns(0);

    /// <summary>Sends the attribution event unless it has been sent for this player before.</summary>
    public void TrackOneTimeEvent(string eventName) => NotBuilt.Yet();
}
