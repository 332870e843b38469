using common;
using common.comm;

namespace rummy.comm;

/// <summary>The round is won without play.</summary>
public sealed class AutoWinCommand : GameQueueCommand
{
    public override void Execute(MMessage message)
    {
        NotBuilt.Yet();
        ReleaseQueue();
    }
}
