using System.Collections;
using common.models;
using common.utils;
using Engine;

namespace cardGames.views;

/// <summary>Shows a group of vouchers: how many, their value, and the time until the first one expires. Then it hides until it gets new data.</summary>
[Element]
public sealed class VoucherView : Component
{
    private const double SlowRefreshSeconds = 600;

    /// <summary>Vouchers that last have an expiry in a hundred years, which is not worth showing.</summary>
    private const long LongestShownSeconds = 3650 * TimeSpan.SecondsPerDay;

    private VouchersGroup? m_voucher;
    private Routine? countdown;

    public Text m_quantityText = null!;
    public Text? m_valueText;

    /// <summary>Its parent is the plate of the countdown.</summary>
    public Text? m_timerText;

    /// <param name="fromLobby">Has no effect.</param>
    public void SetData(VouchersGroup voucher, bool fromLobby)
    {
        m_voucher = voucher;
        m_quantityText.Content = $"{voucher.Count}";
        m_valueText?.Content = FormatUtils.FormatBuyIn(voucher.VouchersValue);
        countdown?.Stop();
        countdown = Run(CountDown(voucher));
    }

    // The lobby fills its tiles while most of them are inactive. The first step is left to a caller who brings new data.
    protected override void OnEnabled()
    {
        countdown?.Stop();
        if (m_voucher != null)
            countdown = Run(CountDown(m_voucher, first: Wait.Step));
    }

    private IEnumerator CountDown(VouchersGroup group, Wait? first = null)
    {
        if (first != null)
            yield return first;
        while ((long)(group.EarliestExpireTime - Host.Time.Now.UtcDateTime).TotalSeconds is > 0 and var seconds)
        {
            m_timerText?.Node.Parent!.Active = seconds <= LongestShownSeconds;
            m_timerText?.Content = DateUtils.ConvertSecondsToDateOrDays((int)Math.Min(seconds, LongestShownSeconds));
            yield return Wait.Seconds(seconds < TimeSpan.SecondsPerDay ? 1 : SlowRefreshSeconds, Clock.Wall);
        }
        Node.Active = false;
    }
}
