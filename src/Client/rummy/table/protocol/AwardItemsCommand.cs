using common;
using common.comm;

namespace rummy.comm;

/// <summary>An item of a timed event is awarded at the table.</summary>
public sealed class AwardItemsCommand : GameQueueCommand
{
    public override void Execute(MMessage message)
    {
        NotBuilt.Yet();
        ReleaseQueue();
    }
}
