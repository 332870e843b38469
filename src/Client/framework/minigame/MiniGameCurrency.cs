namespace Velmora.Bits.Minigame;

/// <summary>The player's tickets or gems, with the entry fee in that currency.</summary>
public sealed class MiniGameCurrency
{
    public string id = "";
    public long balance;
    public long entryFeeThreshold;

    /// <summary>A fee of 0 still asks for one unit.</summary>
    public bool isSufficientBalance => balance >= Math.Max(1, entryFeeThreshold);

    internal void Update(long newBalance, long? entryFee)
    {
        balance = newBalance;
        entryFeeThreshold = entryFee ?? entryFeeThreshold;
    }
}
