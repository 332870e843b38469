using cardGames.models;
using common;
using common.models;
using common.utils;
using Engine;

namespace cardGames.views.popups;

/// <summary>Tells a player who doesn't want to buy coins when his next hourly bonus is due.</summary>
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
        var bonus = ModelManager.Instance.FindBonus(Bonus.BonusTypes.Hourly, subType: 0) as HourlyBonus;
        var seconds = bonus == null ? 0 : (int)Math.Ceiling((bonus.NextBonusTime - Host.Time.Now.UtcDateTime).TotalSeconds);
        m_time.Node.Parent!.Active = seconds > 0;
        m_time.Content = DateUtils.ConvertSecondsToDateOrDays(Math.Max(0, seconds));
        if (bonus == null)
            m_message.Content = "Come back later for free coins.";
        else
            m_message.Content = seconds > 0 ? "Your next hourly bonus is due in" : "Your hourly bonus is ready.\nCollect it in the lobby!";
    }
}
