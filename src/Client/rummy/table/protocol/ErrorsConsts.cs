using rummy.controllers;
using rummy.models;

namespace rummy.comm;

/// <summary>The hints with which a table refuses a move.</summary>
public static class ErrorsConsts
{
    public const string AlmostYourTurn = "it's almost your turn";
    public const string PickupOrPass = "you can pick up or pass";
    public const string CantPickUpJokers = "can't pick up jokers";
    public const string SetIsComplete = "Set is complete";
    public const string IsASet = "is a set";
    public const string InvalidAdd = "Invalid Add";
    public const string CompleteContractBeforeSwitch = "Complete the initial drop requirement to take the joker";
    public const string PartOfMeld = "<color=#fcdf82>SELECT</color> a complete meld, \n then tap the <color=#fcdf82>MELD AREA</color>";
    public const string InvalidLayoff = "Invalid Layoff";
    public const string IllegalDiscard = "Illegal Discard";
    public const string SameTurnSwitch = "The joker must be played during the same turn of the switch";

    public static string GamePiece => GameController.PlaysTiles ? "tile" : "card";

    public static string PleaseDiscard => $"Please discard a {GamePiece}";

    public static string DrawACard => $"draw a {GamePiece} from the deck";

    public static string NotAMeld => $"These {GamePiece}s don't create a valid meld";

    public static string CompleteContractBeforeAdd => $"Complete the Initial drop requirement to add {GamePiece}s on to existing melds";

    public static string DiscardToEndTurn => $"DISCARD A {GamePiece.ToUpperInvariant()} TO END YOUR TURN";

    public static string DiscardToWin => $"Must discard last {GamePiece} to win";

    public static string DrawOrPickup => $"Draw or Pick-up a {GamePiece}";

    /// <summary>The hints that are no longer true when this phase of a turn is over.</summary>
    public static string[] OfPhase(RummyGameState state) => state switch
    {
        RummyGameState.OppoPass or RummyGameState.OppoTurnDraw or RummyGameState.OppoTurnDiscard => [AlmostYourTurn],
        RummyGameState.PlayerPass => [AlmostYourTurn, PickupOrPass],
        RummyGameState.PlayerTurnDraw => [AlmostYourTurn, DrawOrPickup, DrawACard, CantPickUpJokers],
        // Whoever throws a card by a double click has chosen it with the first one, which may have brought the last of these.
        RummyGameState.PlayerTurnDiscard => [PleaseDiscard, DiscardToEndTurn, NotAMeld],
        _ => [],
    };
}
