using common.comm;

namespace Velmora.Bits.SocketNetworking;

/// <summary>The queue in which the game runs a command. The values are those of the game's own queues.</summary>
public enum QueueTypes { None = 0, Game = 1, Other = 2 }

public delegate void ExecuteDelegate(MMessage message);

/// <summary>Handles the socket messages of one code for a framework feature. The game's adapter registers it and delivers the messages.</summary>
public abstract class Command
{
    public abstract string Code { get; }

    public abstract QueueTypes QueueType { get; }

    public ExecuteDelegate ExecuteDelegate => Execute;

    public abstract void Execute(MMessage message);
}
