using common;
using Engine;

namespace rummy.controllers;

/// <summary>Runs the login and prepares the lobby.</summary>
public sealed class LobbyController : Component
{
    /// <summary>Removes all popups and logs in again. Static, because it is also called while the lobby is not loaded.</summary>
    public static void LoginAfterSessionTimeoutFromGameScene() => NotBuilt.Yet();
}
