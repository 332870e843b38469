namespace rummy.models;

/// <summary>States are compared by their numbers too.</summary>
public enum RummyGameState
{
    Initial = 0,
    Deal = 1,
    /// <summary>A move of the client waits for the server's answer.</summary>
    WaitingForAck = 2,
    PlayerPass = 3,
    OppoPass = 4,
    PlayerTurnDraw = 5,
    PlayerTurnDrawToDiscard = 6,
    PlayerTurnDiscard = 7,
    OppoTurnDraw = 8,
    OppoTurnDiscard = 9,
    EndRound = 10,
    EndGame = 11,
}
