using rummy.models;

namespace rummy.rules;

/// <summary>The fixed numbers of a game type and variant.</summary>
public interface IRummyRules
{
    void SetVariant(Variant variant);

    /// <summary>The cards left in the deck once both hands are dealt and one card is turned up.</summary>
    int InitialDeckSize { get; }

    int HandSize { get; }

    int DefaultDeckSize { get; }

    int DefaultHandSize { get; }

    /// <summary>The points that a player's first melds must reach; 0 without such a contract.</summary>
    int contractValue { get; }

    /// <summary>The radius of the circle on which the cards of a hand sit.</summary>
    int handSpreadRadius { get; }

    /// <summary>Divides each card's angle on that circle.</summary>
    float handangleMulti { get; }

    /// <summary>The state in which the opponent opens play.</summary>
    RummyGameState OppoInitState { get; }

    RummyGameState PlayerInitState { get; }

    /// <summary>The angle in degrees over which a hand is spread.</summary>
    float GetSpread(int handSize);

    void PassTurn();
}
