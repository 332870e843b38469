using common;
using common.comm;

namespace rummy.comm;

/// <summary>The server ends the session.</summary>
public sealed class DisconnectCommand : Command
{
    public override CommandsManager.QueueTypes QueueType => CommandsManager.QueueTypes.None;

    public override void Execute(MMessage message) => NotBuilt.Yet();
}
