using common.comm;
using rummy.models;

namespace rummy.comm;

/// <summary>A chat message of either player.</summary>
public sealed class RummyChatCommand : OtherQueueCommand
{
    protected override void Handle(MMessage message)
    {
        if (!MultiPlayerUtils.CheckGameID(message.GetString(0)) || RummyModelManager.Instance.GetTable() is not { } table)
            return;
        var chat = message.GetComp(2);
        var freeText = chat.IsEmpty(1) ? "" : chat.GetString(1);
        table.GetPlayer(table.LocalSeatOf(message.GetString(1)))?.Chat(chat.GetString(0), freeText);
    }
}
