using common.comm;

namespace rummy.comm;

/// <summary>The end of a round or of the game. The registered instance hands the message to the handler of the current game.</summary>
public class BaseEndCommand : GameQueueCommand
{
    public override void Execute(MMessage message) => CommandFactory.Instance.GetEndCommand(CommandsManager).ProcessEndCommand(message);

    public virtual void ProcessEndCommand(MMessage message) { }
}
