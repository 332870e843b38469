using System.Runtime.CompilerServices;
using common.comm;

namespace rummy.comm;

/// <summary>A command that holds the Game queue until it, or the animation that it starts, releases it.</summary>
public abstract class GameQueueCommand : Command
{
    public sealed override CommandsManager.QueueTypes QueueType => CommandsManager.QueueTypes.Game;

    protected void ReleaseQueue([CallerMemberName] string caller = "") => CommandsManager.EnableCommandsQueue(QueueType, caller);
}
