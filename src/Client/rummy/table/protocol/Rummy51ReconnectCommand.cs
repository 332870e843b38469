using common;
using common.comm;

namespace rummy.comm;

/// <summary>The whole state of a Contract or tile game.</summary>
public sealed class Rummy51ReconnectCommand : BaseReconnectCommand
{
    public override void ProcessReconnectCommand(MMessage message) => NotBuilt.Yet();
}
