namespace LocalServer;

internal enum MoveCode { Pass, Draw, Pickup, Discard, Meld, Add, Knock, Done, DrawDiscard, PickDiscard, Switch = 13, Undo }

internal enum MoveStatus
{
    Ok, IllegalCard, WrongPlayer, IllegalMeld, IllegalKnock, IllegalLayOff, IllegalMoveOrder, IllegalContract, IllegalSwitch, IllegalDiscard, IllegalSwitchDiscard,
}

/// <summary>The moves of one C4 message.</summary>
/// <param name="ForOther">What the other seat is shown in their place, if they hold a secret.</param>
internal sealed record MoveReport(int Mover, Block Moves, Block? ForOther = null)
{
    public bool IsPickUp => (MoveCode)Moves.Inner(0).Int(0) is MoveCode.Pickup or MoveCode.PickDiscard;
}

internal sealed record RoundScore(int Winner, int Points, bool IsGinOrHunt = false, bool IsUndercut = false)
{
    /// <summary>By seat. Only Gin has it.</summary>
    public int[] Deadwood { get; init; } = [0, 0];

    /// <summary>How many cards were laid off in answer to a knock.</summary>
    public int LaidOff { get; init; }

    /// <summary>How many cards of the loser are counted. Gin shows its deadwood all at once.</summary>
    public int Counted { get; init; }

    public int PointsOf(int seat) => seat == Winner ? Points : 0;
}

/// <summary>What came of a move. A refused move has changed nothing.</summary>
internal sealed record MoveResult(MoveStatus Status, params MoveReport[] Reports)
{
    /// <summary>Set if the move has won the round for somebody. A round that is over without a score has run out of cards.</summary>
    public RoundScore? Score { get; init; }

    public static implicit operator MoveResult(MoveStatus refusal) => new(refusal);

    public static implicit operator MoveResult(MoveReport report) => new(MoveStatus.Ok, report);
}

internal static class Moves
{
    /// <summary>Returns a list of one move.</summary>
    public static Block Only(MoveCode code, params object[] values) => new(new Block([code, .. values]));
}
