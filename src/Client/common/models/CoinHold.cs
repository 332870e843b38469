namespace common.models;

/// <summary>
/// Coins that the player has, but that have still to fly into his coin box. The box leaves them out until they have landed,
/// or until the popup, flight or screen that holds them back is gone.
/// </summary>
public sealed class CoinHold
{
    /// <summary>Below 0 for a loss that has still to be shown.</summary>
    public long Coins { get; set; }

    /// <summary>True for coins on their way, which no other flight may take along.</summary>
    public bool IsFlying { get; set; }
}
