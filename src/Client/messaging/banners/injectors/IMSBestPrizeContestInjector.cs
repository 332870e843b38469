using cardGames.models;
using cardGames.models.contests;
using cardGames.views;
using common;
using common.ims.views;
using common.utils;
using Engine;

namespace cardGames.ims;

/// <summary>The running contest with the highest prize: its jackpot, which counts up, and its time.</summary>
public sealed class IMSBestPrizeContestInjector : IMSBannerInjector
{
    private const string Coin = "<sprite=1> ";
    private const string Ended = "Contest ended \nMore are on the way!";

    private readonly ContestsList contests = ModelManager.Instance.ContestsLists;
    private Contest? m_contest;
    private Text? timerText;
    private Text? contestEndText;
    private Text? jackpotText;
    private Routine? countdown;
    private Routine? countUp;

    public override void OnBannerDestroy()
    {
        contests.OnContestDataChanged -= OnContestChanged;
        Leave();
    }

    /// <summary>Routines end when their node is hidden.</summary>
    public override void OnBannerEnable()
    {
        if (m_contest != null)
            Prepare(m_contest);
    }

    protected override void BannerInject()
    {
        if (m_iZone.DynamicContent.Content.Count == 0)
            return;
        ActOnPress();
        timerText = m_loaded_asset.Find("TimerText")?.Get<Text>();
        contestEndText = m_loaded_asset.Find("ContestEndText")?.Get<Text>();
        jackpotText = m_loaded_asset.Find("JackpotText")?.Get<Text>();
        if (contests.HighestPrizeOngoingContest() is not { } contest)
        {
            // The next change of the messages builds the banner anew.
            LoggerController.Warning(" no contest for banner ");
            ShowFigures(false);
            return;
        }
        Follow(contest);
        contests.OnContestDataChanged += OnContestChanged;
    }

    private void OnContestChanged()
    {
        if (contests.HighestPrizeOngoingContest() is not { } contest || contest == m_contest)
            return;
        Leave();
        Follow(contest);
    }

    private void Follow(Contest contest)
    {
        m_contest = contest;
        contest.OnContestDynamicDataUpdated += UpdateJackpot;
        Prepare(contest);
    }

    private void Leave()
    {
        countdown?.Stop();
        countUp?.Stop();
        m_contest?.OnContestDynamicDataUpdated -= UpdateJackpot;
        m_contest = null;
    }

    private void Prepare(Contest contest)
    {
        countdown?.Stop();
        ShowFigures(true);
        if (m_bannerView.Node.IsActive)
            countdown = m_bannerView.Run(ContestTimerView.CountDown(contest, left => timerText?.Content = left, ShowEnd));
        UpdateJackpot();
    }

    private void ShowFigures(bool isRunning)
    {
        timerText?.Node.Active = isRunning;
        jackpotText?.Node.Active = isRunning;
        contestEndText?.Node.Active = !isRunning;
    }

    private void ShowEnd()
    {
        countUp?.Stop();
        contestEndText?.Content = Ended;
        ShowFigures(false);
    }

    private void UpdateJackpot()
    {
        if (m_contest?.Contest_jackpot is not { } jackpot || !m_bannerView.IsRunning || !m_loaded_asset.IsAlive())
            return;
        countUp?.Stop();
        countUp = m_bannerView.Run(jackpot.CountUp(ShowJackpot));
    }

    private void ShowJackpot(int coins) => jackpotText?.Content = Coin + FormatUtils.FormatBuyIn(coins);
}
