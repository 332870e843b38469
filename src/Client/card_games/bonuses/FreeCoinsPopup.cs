using cardGames.models;
using common;
using common.models;
using common.utils;
using Engine;

namespace cardGames.views.popups;

/// <summary>Tells a player who doesn't want to buy coins which bonus waits in the lobby, or when the next one is due.</summary>
public sealed class FreeCoinsPopup : PopupBase
{
    public Text m_message = null!;

    /// <summary>Its parent is the plate of the countdown.</summary>
    public Text m_time = null!;

    protected override void OnStarted()
    {
        base.OnStarted();
        ShowTime();
        Repeat(first: 1, interval: 1, ShowTime, Clock.Real);
    }

    public override void CloseButtonClicked() => Leave();

    private void ShowTime()
    {
        var hourly = ModelManager.Instance.FindBonus(Bonus.BonusTypes.Hourly, subType: 0) as HourlyBonus;
        // In the lobby, a waiting daily bonus takes the hourly one's row.
        var isDailyDue = ModelManager.Instance.FindBonus(Bonus.BonusTypes.Daily, subType: 0) is { IsEntitled: true };
        var seconds = isDailyDue || hourly == null ? 0 : (int)Math.Ceiling((hourly.NextBonusTime - Host.Time.Now.UtcDateTime).TotalSeconds);
        m_time.Node.Parent!.Active = seconds > 0;
        m_time.Content = DateUtils.ConvertSecondsToDateOrDays(Math.Max(0, seconds));
        if (seconds > 0)
            m_message.Content = "Your next hourly bonus is due in";
        else if (isDailyDue || hourly != null)
            m_message.Content = $"Your {(isDailyDue ? "daily" : "hourly")} bonus is ready.\nCollect it in the lobby!";
        else
            m_message.Content = "Come back later for free coins.";
    }
}
