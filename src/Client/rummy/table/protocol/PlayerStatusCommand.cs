using common;
using common.comm;

namespace rummy.comm;

/// <summary>A player's connection has changed.</summary>
public sealed class PlayerStatusCommand : OtherQueueCommand
{
    protected override void Handle(MMessage message) => NotBuilt.Yet();
}
