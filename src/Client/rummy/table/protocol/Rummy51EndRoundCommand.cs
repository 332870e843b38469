using common;
using common.comm;

namespace rummy.comm;

/// <summary>The end of a Contract or tile round or game.</summary>
public sealed class Rummy51EndRoundCommand : BaseEndCommand
{
    public override void ProcessEndCommand(MMessage message)
    {
        NotBuilt.Yet();
        ReleaseQueue();
    }
}
