namespace common.comm;

/// <summary>The server's answer to the echo.</summary>
public sealed class EchoCommand(Action answerReceived) : Command
{
    public override CommandsManager.QueueTypes QueueType => CommandsManager.QueueTypes.None;

    public override void Execute(MMessage message) => answerReceived();
}

/// <summary>Any of the server's error codes. An error never waits behind other messages.</summary>
public sealed class ErrorCommand(Action<string> errorReceived) : Command
{
    public override CommandsManager.QueueTypes QueueType => CommandsManager.QueueTypes.None;

    public override void Execute(MMessage message)
    {
        LoggerController.Error("Error received from server: " + message.Code);
        errorReceived(message.Code);
    }
}
