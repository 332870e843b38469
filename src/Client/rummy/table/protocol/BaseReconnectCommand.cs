using common.comm;

namespace rummy.comm;

/// <summary>The whole state of a running game. The registered instance hands the message to the handler of the current game.</summary>
public class BaseReconnectCommand : Command
{
    public override CommandsManager.QueueTypes QueueType => CommandsManager.QueueTypes.None;

    public override void Execute(MMessage message) => CommandFactory.Instance.GetReconnectCommand(CommandsManager).ProcessReconnectCommand(message);

    public virtual void ProcessReconnectCommand(MMessage message) { }
}
