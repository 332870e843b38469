using cardGames.models;
using rummy.rules;
using static rummy.rules.RummyHandToolsGin;

namespace LocalServer;

/// <summary>Judges Gin hands, and writes them as moves.</summary>
internal static class GinHands
{
    /// <summary>Returns the best melds of the cards, and leaves their order alone.</summary>
    public static GinHandState Solve(IEnumerable<Card> cards, bool isDiscarding = false) => ArrangeOptimalHand(new(cards), isDiscarding, rearrangeHand: false);

    public static int Deadwood(IEnumerable<Card> leftovers) => leftovers.Sum(GetCardValue);

    /// <summary>Runs count only upwards.</summary>
    public static bool IsMeld(IReadOnlyList<Card> cards) => MeldRules.isSet(cards) || MeldRules.isRun(cards, aceHigh: false);

    /// <summary>Returns a knock or its answer: the leftover cards stand behind the code, unless there are none.</summary>
    public static Block WithLeftovers(MoveCode code, CardsList leftovers) => leftovers.Count == 0 ? new(code) : new(code, leftovers);
}
