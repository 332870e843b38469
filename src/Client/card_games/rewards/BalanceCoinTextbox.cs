using common;
using Engine;

namespace cardGames;

/// <summary>The number in a box of coins or gems, which counts up as they land.</summary>
[Element]
public class BalanceCoinTextbox : Component
{
    public long Amount
    {
        get => NotBuilt.YetReturns(0L);
        set => NotBuilt.Yet();
    }
}
