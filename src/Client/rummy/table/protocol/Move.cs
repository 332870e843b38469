namespace rummy.comm;

/// <summary>The codes of the moves in a play message, in both directions.</summary>
public enum Move
{
    Pass = 0,
    Draw = 1,
    Pickup = 2,
    Discard = 3,
    Meld = 4,
    Add = 5,
    Knock = 6,

    /// <summary>The answer to a knock: the other side's melds and lay-offs.</summary>
    Done = 7,

    /// <summary>A draw from the deck, and the discard of that card.</summary>
    DrawDiscard = 8,

    /// <summary>A pick-up from the pile, and a discard.</summary>
    PickDiscard = 9,
    Switch = 13,
    Undo = 14,
}
