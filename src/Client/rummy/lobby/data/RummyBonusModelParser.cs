/*
 * Makes the inherited bonus parsing create its players as RummyUser objects.
 */
using cardGames.comm;
using cardGames.models;
using rummy.models;

namespace rummy.comm;

public sealed class RummyBonusModelParser : CardGamesBonusModelParser
{
    protected override User CreateUser() => new RummyUser();
}
