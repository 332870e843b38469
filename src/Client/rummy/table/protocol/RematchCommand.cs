using common;
using common.comm;

namespace rummy.comm;

/// <summary>A player's answer to a rematch.</summary>
public sealed class RematchCommand : OtherQueueCommand
{
    protected override void Handle(MMessage message) => NotBuilt.Yet();
}
