using common;
using common.comm;

namespace rummy.comm;

/// <summary>A chat message of either player.</summary>
public sealed class RummyChatCommand : OtherQueueCommand
{
    protected override void Handle(MMessage message) => NotBuilt.Yet();
}
