namespace common.comm;

/// <summary>A command of the Other queue that is done when its handler returns, and releases the queue then.</summary>
public abstract class OtherQueueCommand : Command
{
    public sealed override CommandsManager.QueueTypes QueueType => CommandsManager.QueueTypes.Other;

    public override void Execute(MMessage message)
    {
        Handle(message);
        CommandsManager.EnableCommandsQueue(QueueType, nameof(Execute));
    }

    protected abstract void Handle(MMessage message);
}
