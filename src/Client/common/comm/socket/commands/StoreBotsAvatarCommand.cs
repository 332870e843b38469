namespace common.comm;

/// <summary>The answer to the avatars that the client has proposed for computer opponents.</summary>
public sealed class StoreBotsAvatarCommand : OtherQueueCommand
{
    protected override void Handle(MMessage message)
    {
        if (message.GetString(0) == "0")
            LoggerController.Write("avatar(s) stored");
        else
            LoggerController.Error("store bots avatr reply: " + message.Code);
    }
}
