/*
 * Shows a formatted coin amount after a sprite, with a smaller second line below it, and leaves
 * when it is closed.
 */
using common;
using common.utils;
using Engine;

namespace rummy.views.popups;

/// <summary>A short note that coins have been added.</summary>
public class SuccessfulDepositpopup : PopupBase
{
    public Text text = null!;

    public void SetAmount(long coins) => text.Content = $"<sprite=0> {FormatUtils.FormatBalance(coins)}\n<color=text><size=50> have been added to your balance";

    public override void CloseButtonClicked() => Leave();
}
