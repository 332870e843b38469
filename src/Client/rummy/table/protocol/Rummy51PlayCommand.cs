using common;
using common.comm;

namespace rummy.comm;

/// <summary>A move at a Contract or tile table.</summary>
public sealed class Rummy51PlayCommand : BasePlayCommand
{
    public override void ProcessPlayData(ParamList data)
    {
        NotBuilt.Yet();
        ReleaseQueue();
    }
}
