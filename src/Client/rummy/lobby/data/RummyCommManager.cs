using cardGames.comm;
using common.comm;

namespace rummy.comm;

public sealed class RummyCommManager : CardGamesCommManager
{
    private readonly RummyModelParser parser = new();
    private readonly RummyBonusModelParser bonusParser = new();

    public override ModelParser GetModelParser() => parser;

    public override CardGamesBonusModelParser GetBonusModelParser() => bonusParser;
}
