using common;
using common.comm;

namespace rummy.comm;

/// <summary>The answer to the player's quit.</summary>
public sealed class QuitGameCommand : Command
{
    public override CommandsManager.QueueTypes QueueType => CommandsManager.QueueTypes.None;

    public override void Execute(MMessage message) => NotBuilt.Yet();
}
