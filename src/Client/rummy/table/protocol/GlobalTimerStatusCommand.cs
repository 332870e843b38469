using common;
using common.comm;

namespace rummy.comm;

/// <summary>A player's time bank has started or stopped.</summary>
public sealed class GlobalTimerStatusCommand : OtherQueueCommand
{
    protected override void Handle(MMessage message) => NotBuilt.Yet();
}
