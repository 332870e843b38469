using common.utils;
using Engine;

namespace cardGames;

/// <summary>The text of a payout, from which its coins fly to the balance.</summary>
[Element]
public sealed class FlexibleCoinsCometOrigin : Component
{
    public Text balanceText = null!;
    public Node cometOriginPoint = null!;

    public Node GetOrigin => cometOriginPoint;

    /// <param name="showCoinSprite">Without the coin before it, the amount is written in the short form, as "12K".</param>
    public void SetBalance(long balance, int spriteIndex = 1, bool addSpace = false, bool showCoinSprite = true) =>
        balanceText.Content = showCoinSprite ? FormatUtils.FormatBalanceWithCoinSprite(balance, spriteIndex, addSpace) : FormatUtils.FormatBuyIn(balance);
}
