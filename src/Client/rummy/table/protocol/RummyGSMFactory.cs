using common.comm;
using Engine;

namespace rummy.comm;

public sealed class RummyGSMFactory : GSMFactory
{
    public static new RummyGSMFactory Instance => Singles.Get<RummyGSMFactory>();

    public override GameServerManager GetManager() => GetRummyManager();

    public RummyGameServerManager GetRummyManager() => RummyGameServerManager.Instance;
}
