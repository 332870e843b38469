namespace common.comm;

/// <summary>Handles the messages of one code.</summary>
public abstract class Command
{
    /// <summary>Why the player was thrown out.</summary>
    public enum Reason
    {
        ConnectedFromAnotherDevice = 0,
        SGD_FullMaintenance = 1,
        SGD_PartialMaintenance = 2,
        SessionTimeOut = 3,
        SocketDisconnected = 4,
        SocketDisconnectedWhileSearchingGame = 5,
        S2SErrorDisconnected = 6,
    }

    /// <summary>Wins and losses against friends, for both players.</summary>
    public sealed record PWF_FriendsStats(int ea_wins, int ea_lose, int ns_wins, int ns_lose);

    /// <summary>Set when the command is registered; the handler releases its queue there.</summary>
    public CommandsManager CommandsManager { get; internal set; } = null!;

    public abstract CommandsManager.QueueTypes QueueType { get; }

    public abstract void Execute(MMessage message);
}
