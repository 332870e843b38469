/*
 * Gives the match as a Rummy match, or null when it is absent or of another type.
 */
using cardGames.models;

namespace rummy.models;

public class RummyActiveMatch(Match? match) : ActiveMatch(match)
{
    public IRummyMatch? GetRummyMatch() => Match as IRummyMatch;
}
