using common;
using common.comm;

namespace rummy.comm;

/// <summary>The end of a Gin round or game.</summary>
public sealed class EndRoundCommand : BaseEndCommand
{
    public override void ProcessEndCommand(MMessage message)
    {
        NotBuilt.Yet();
        ReleaseQueue();
    }
}
