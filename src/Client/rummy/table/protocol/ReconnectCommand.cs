using common;
using common.comm;

namespace rummy.comm;

/// <summary>The whole state of a Gin game.</summary>
public sealed class ReconnectCommand : BaseReconnectCommand
{
    public override void ProcessReconnectCommand(MMessage message) => NotBuilt.Yet();
}
