namespace common.comm;

// The game has no matches by invitation, but the server knows these answers: they are read, logged and dropped.

/// <summary>The answer to opening a table for a friend: a status and, after a success, the invitation code.</summary>
public sealed class PlayWithFriendsCommand : OtherQueueCommand
{
    protected override void Handle(MMessage message)
    {
        var status = message.GetInt(0);
        var invitationCode = status == 0 ? message.GetString(1) : "0";
        LoggerController.Write($"Play with friends: dropped an invitation with status {status} and code {invitationCode}");
    }
}

/// <summary>The answer to an invitation code: a status and, after a success, the table and a block that describes the invitation.</summary>
public sealed class ValidateFriendInviteCommand : OtherQueueCommand
{
    protected override void Handle(MMessage message)
    {
        var status = message.GetInt(0);
        var invitation = status == 0 ? $"table {message.GetInt(1)}, {message.GetComp(2)}" : "no table";
        LoggerController.Write($"Play with friends: dropped a validation with status {status} and {invitation}");
    }
}

/// <summary>The answer to withdrawing an invitation.</summary>
public sealed class CancelPlayWithFriendsCommand : OtherQueueCommand
{
    protected override void Handle(MMessage message) => LoggerController.Write($"Play with friends: dropped a cancellation with status {message.GetInt(0)}");
}
