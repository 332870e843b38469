namespace LocalServer;

public enum MomentKind
{
    OpponentPickedUp,

    /// <summary>The player knocks, or goes out.</summary>
    Knock,

    /// <summary>The player wins a round by gin, or by a hunt.</summary>
    GinOrHunt,

    /// <summary>The player wins a kavrels match. It comes last.</summary>
    Kavrels,

    /// <summary>The player is back after a lost connection, and may have missed messages.</summary>
    Return,
}

/// <summary>Something in a running match that a feature may reward.</summary>
/// <param name="Count">The kavrels that were won, or 1.</param>
public sealed record TableMoment(MomentKind Kind, int MatchId, TableOffer Table, int Count = 1);
