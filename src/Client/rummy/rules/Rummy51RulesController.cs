using rummy.models;

namespace rummy.rules;

public class Rummy51RulesController : IRummyRules
{
    public const int DEFAULT_INITIAL_DECK_SIZE = 81;
    public const int JOKERS_4 = 81;
    public const int JOKERS_6 = 83;
    public const int JOKERS_8 = 85;

    private Variant currentVariant;

    public int InitialDeckSize => currentVariant switch
    {
        Variant.KalookiClassicJokers4 => JOKERS_4,
        Variant.KalookiClassicJokers6 => JOKERS_6,
        Variant.KalookiClassicJokers8 => JOKERS_8,
        _ => DEFAULT_INITIAL_DECK_SIZE,
    };

    public int HandSize => 13;

    public int DefaultDeckSize => DEFAULT_INITIAL_DECK_SIZE;

    public int DefaultHandSize => 13;

    /// <summary>Kalooki40 has none here: its server decides.</summary>
    public int contractValue => currentVariant switch
    {
        Variant.Kalooki51 => 51,
        Variant.Kalooki30 => 30,
        _ => 0,
    };

    public int handSpreadRadius => 8000;

    public float handangleMulti => 1.75f;

    public RummyGameState OppoInitState => RummyGameState.OppoTurnDraw;

    public RummyGameState PlayerInitState => RummyGameState.PlayerTurnDraw;

    public void SetVariant(Variant variant) => currentVariant = variant;

    public float GetSpread(int handSize) => handSize;

    /// <summary>Nobody passes in this game.</summary>
    public void PassTurn() { }
}

/// <summary>Tiles are played by the same rules.</summary>
public class TessoraRulesController : Rummy51RulesController;
