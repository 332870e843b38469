using rummy.models;

namespace rummy.rules;

/// <param name="sendPass">Sends the pass move; only a player's own table needs it.</param>
public class GinRulesController(Action? sendPass = null) : IRummyRules
{
    public const int DEFAULT_HAND_SIZE = 10;
    public const int GO7_HAND_SIZE = 7;
    public const int DEFAULT_INITIAL_DECK_SIZE = 31;
    public const int FACELESS_INITIAL_DECK_SIZE = 19;
    public const int GO7_INITIAL_DECK_SIZE = 37;
    public const int JOKERS_INITIAL_DECK_SIZE = 33;
    public const int DEFAULT_MAX_DEADWOOD = 10;
    public const int GIN_ONLY_MAX_DEADWOOD = 0;
    public const int FACELESS_MAX_DEADWOOD = 8;
    public const int GO7_MAX_DEADWOOD = 7;

    private Variant currentVariant;

    public int InitialDeckSize => GetInitialDeckSize(currentVariant);

    public int HandSize => currentVariant == Variant.Go7 ? GO7_HAND_SIZE : DEFAULT_HAND_SIZE;

    public int DefaultDeckSize => DEFAULT_INITIAL_DECK_SIZE;

    public int DefaultHandSize => DEFAULT_HAND_SIZE;

    public int contractValue => 0;

    public int handSpreadRadius => 3750;

    public float handangleMulti => 1;

    public RummyGameState OppoInitState => RummyGameState.OppoPass;

    public RummyGameState PlayerInitState => RummyGameState.PlayerPass;

    /// <summary>The most deadwood with which a knock is allowed, unless the deal says otherwise.</summary>
    public int MaxDeadwood => currentVariant switch
    {
        Variant.GinOnly => GIN_ONLY_MAX_DEADWOOD,
        Variant.Faceless => FACELESS_MAX_DEADWOOD,
        Variant.Go7 => GO7_MAX_DEADWOOD,
        _ => DEFAULT_MAX_DEADWOOD,
    };

    public static int GetInitialDeckSize(Variant variant) => variant switch
    {
        Variant.Faceless => FACELESS_INITIAL_DECK_SIZE,
        Variant.Go7 => GO7_INITIAL_DECK_SIZE,
        Variant.Jokers => JOKERS_INITIAL_DECK_SIZE,
        _ => DEFAULT_INITIAL_DECK_SIZE,
    };

    public void SetVariant(Variant variant) => currentVariant = variant;

    public float GetSpread(int handSize) => 15;

    public void PassTurn() => (sendPass ?? throw new InvalidOperationException("These rules were made without a way to send the pass move."))();
}
