using common;
using common.comm;

namespace rummy.controllers;

// Coming back to the table after a lost connection, from the background, or when the table is out of step with the server.
public sealed partial class GameController
{
    /// <summary>True while the table is being fetched again. Views refuse input then, and draws are dropped.</summary>
    public bool IsInReconnect
    {
        get;
        set
        {
            field = value;
            // The snapshot will already hold what these steps would add.
            if (!value)
                return;
            DropOpponentSteps();
            sentMove = null;
        }
    }

    /// <summary>The running reconnect rebuilds the whole table.</summary>
    public bool IsFullReconnect { get; set; }

    public void ReconnectForRefresh(bool fullRefresh) => NotBuilt.Yet();

    /// <summary>Loads the game scene and asks for the game that is still running.</summary>
    public void StartReconnectFlow() => NotBuilt.Yet();

    public void SetEndReconnection() => NotBuilt.Yet();

    public void OnGoingToBackGround() => NotBuilt.Yet();

    public void OnBackFromBackground(bool sessionTimeout, TimeSpan backgroundTime) => NotBuilt.Yet();

    public void HandleReconnect() => NotBuilt.Yet();

    public void HandleDisconnectionEvent(bool autoRetrying) => NotBuilt.Yet();

    private void RefreshAfterFailure(MMessage failed) => ReconnectForRefresh(fullRefresh: false);
}
