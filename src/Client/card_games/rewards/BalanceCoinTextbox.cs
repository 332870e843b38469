using common.utils;
using Engine;

namespace cardGames;

/// <summary>The number in a box of coins or gems, which counts up as they land.</summary>
[Element]
public class BalanceCoinTextbox : Component
{
    private long? amount;

    /// <summary>Never below 0.</summary>
    public long Amount
    {
        get => amount ?? 0;
        set
        {
            value = Math.Max(0, value);
            if (value == amount)
                return;
            amount = value;
            Node.Get<Text>()!.Content = FormatUtils.FormatBalance(value);
        }
    }

    /// <summary>Plays when a coin lands. Those who start a flight keep it here.</summary>
    public Animator? Coin_box_animator { get; set; }

    /// <summary>Where the coins land.</summary>
    public Node? Coin_box_target { get; set; }
}
