/*
 * Runs the daily bonus from the waiting machine to the payout. InitMachine reads the bonus, fills
 * pay table, days and wheels, and arms the handle through HandleBonusCounter. HandleClicked then
 * starts Spin and the claim side by side, and Spin holds the wheels until m_answer_from_server is
 * set. GenerateWinnerReport follows with the blinking line, the counted figures and the flying
 * prize. At its end the counter starts again, and a later pull hands over to a new popup through
 * SpinNextDay.
 */
using System.Collections;
using cardGames.views.screens;
using common;
using common.utils;
using Engine;

namespace rummy.views.screens;

/// <summary>The daily bonus as a slot machine. The wheels turn until the server has named the line, and are then dressed to show it.</summary>
public sealed class SlotPopup : DailyPopupBase
{
    private const double SecondsBeforeTurning = .15;
    private const double ShortestSpin = 2;
    private const double CountSeconds = 1;
    private const double DayBlinkSeconds = .1;

    private Engine.Timer? countdown;
    /// <summary>
    /// Stays true while the wheels turn; during that time it is the buttons that no longer react.
    /// </summary>
    private bool m_spin_enabled;
    private bool isPrepared;
    /// <summary>
    /// Isn't reset, because one popup spins once and the next spin belongs to a new one.
    /// </summary>
    private bool hasSpun;
    private bool playsMusic;

    /// <summary>The handle has been pulled on the machine that stood here before.</summary>
    private bool spinsAtOnce;

    public double m_wheels_start_delay = .1;
    public double m_wheels_stop_delay = .75;

    /// <summary>The art of the symbols, by their number.</summary>
    public string[] m_icons_sprite = [];

    /// <summary>In the order of the pay table, from the lowest prize.</summary>
    public SlotLineView[] m_pay_lines = null!;

    public SlotDayView[] m_days = null!;
    public WheelView[] m_item_wheels = null!;
    public Animator m_slot_animator = null!;
    public Animator m_summary_animator = null!;
    public Animator m_paytable_animator = null!;
    public Text m_win_text = null!;
    public Text m_day_label = null!;
    public Text m_day_text = null!;
    public Text m_total_text = null!;
    public Text m_bonus_timer_text = null!;
    public Button m_visual_button = null!;

    /// <summary>The handle.</summary>
    public Button m_hidden_button = null!;

    public Node m_slot_electricity_effect_object = null!;
    public Node m_slot_back_glow = null!;

    /// <summary>It opens with its music.</summary>
    public SlotPopup() => openingSound = "";

    /// <summary>A row of five days leaves the first place to its heading.</summary>
    private int PlaceOfFirstDay => m_bonus.ConsecutiveDaysFactor.Count < m_days.Length ? 1 : 0;

    /// <summary>
    /// With five days in six places, day 1 is at index 1 + 1 - 1 = 1. A day outside the row gives
    /// null, which the callers have to allow for.
    /// </summary>
    private SlotDayView? Today => m_days.ElementAtOrDefault(PlaceOfFirstDay + m_curr_day_to_show - 1);

    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        SetMusic(true);
        m_slot_back_glow.Active = true;
        m_slot_animator.Enabled = true;
    }

    public override void Close()
    {
        base.Close();
        m_slot_back_glow.Active = false;
        SetMusic(false);
    }

    /// <summary>The machine has no frame that would hide the lobby.</summary>
    public override float GetBGDarkness() => .95f;

    /// <summary>The machine's first clip calls it.</summary>
    public void InitMachine()
    {
        // A second call would start the blinking of the lines again and could repeat the automatic
        // pull.
        if (isPrepared)
            return;
        isPrepared = true;
        ReadBonuses();
        HandleBonusCounter();
        foreach (var (index, line) in m_pay_lines.Index())
        {
            line.SetCoins(m_bonus.Pay_table.ElementAtOrDefault(index));
            // Both halves of the table blink in step: of ten lines, 0 and 5 start after 1.5 s, and
            // 4 and 9 after 3.1 s.
            line.Attract(delay: 1.5 + .4 * (index % (m_pay_lines.Length / 2)));
        }
        ShowDays();
        Dress([.. m_item_wheels.Select(_ => SlotSymbols.Filler(Host.Random))]);
        // Comes last because HandleClicked does nothing until HandleBonusCounter has allowed the
        // spin. If the countdown still runs, the pull is dropped and the player has to make it
        // himself.
        if (spinsAtOnce)
            HandleClicked();
    }

    public void HandleClicked()
    {
        if (!m_spin_enabled)
            return;
        if (hasSpun)
        {
            SpinNextDay();
            return;
        }
        hasSpun = true;
        m_slot_electricity_effect_object.Active = true;
        m_visual_button.Reacts = m_hidden_button.Reacts = false;
        Sounds.PullSlotHandle();
        m_slot_animator.SetTrigger("lights_out");
        Today?.m_lit.Active = true;
        // Spin checks a flag instead of waiting for an event, so an answer that comes early, while
        // the wheels are still starting, isn't missed.
        Run(Spin());
        Claim();
    }

    public void BT_InviteClicked()
    {
        Leave();
        RummyPopupManager.Instance.ShowSocialPopup(AddMode.ShowAndRemove);
    }

    protected override void OnAnswer()
    {
        // Draws the days again from the state after the claim, and leaves the ground lit for
        // today's place alone.
        ShowDays();
        m_days.Each(day => day.m_lit.Active = day == Today);
    }

    protected override void CollectRewardDone()
    {
        if (m_showVideo >= 1)
        {
            OfferVideo();
            return;
        }
        m_invite_button.Active = true;
        SetFacebookConnectTextMessage();
    }

    /// <summary>A change of scene removes popups without closing them.</summary>
    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (Host.IsEnding)
            return;
        // The popup may go before Spin has stopped the loop.
        Sounds.SpinLoop(stop: true);
        SetMusic(false);
    }

    private static Wait Real(double seconds) => Wait.Seconds(seconds, Clock.Real);

    private void SetMusic(bool plays)
    {
        // Passes on changes only, so a Close followed by OnDestroyed stops the music once.
        if (plays != playsMusic)
            Sounds.StartSlotIntro(plays);
        playsMusic = plays;
    }

    private void HandleBonusCounter()
    {
        // An old countdown would otherwise go on writing the text and could allow the spin a
        // second time.
        countdown?.Cancel();
        m_spin_enabled = false;
        if (m_bonus.Interval < 1 || m_bonus.IsEntitled)
            AllowSpin();
        else
            countdown = this.CountDown(m_bonus.NextBonusTime, left => m_bonus_timer_text.Content = $"Next Free {left.Hours:0}:{left.Minutes:00}:{left.Seconds:00}", AllowSpin);

        void AllowSpin()
        {
            m_spin_enabled = m_visual_button.Reacts = m_hidden_button.Reacts = true;
            m_bonus_timer_text.Content = "Free Spin";
        }
    }

    /// <summary>The next day has begun while this machine still shows its prize, so a new one takes its place and spins.</summary>
    private void SpinNextDay()
    {
        // Until the close button is there, the pull is ignored and this popup stays.
        if (!m_close_button.Active)
            return;
        Leave();
        // The flag must be set before the new popup's clip reaches InitMachine, the one place that
        // reads it.
        if (RummyPopupManager.Instance.ShowDailyPopup(AddMode.ShowAndRemove, close_delegate: null) is SlotPopup next)
            next.spinsAtOnce = true;
    }

    private void ShowDays()
    {
        var hasHeading = PlaceOfFirstDay > 0;
        if (hasHeading)
            m_days[0].ShowHeading();
        // A day without a factor shows 0. In a row with a heading no amount is gold.
        foreach (var (index, place) in m_days.Skip(PlaceOfFirstDay).Index())
            place.ShowDay(index + 1, m_bonus.ConsecutiveDaysFactor.ElementAtOrDefault(index), isGold: !hasHeading && place == Today);
        m_day_label.Content = $"Day {m_curr_day_to_show}";
    }

    private void Dress(int[] middleRow)
    {
        // Symbols index m_icons_sprite and run from 0 to 6, so the array needs
        // SlotSymbols.NUM_ICONS entries.
        foreach (var (wheel, symbol) in m_item_wheels.Zip(middleRow))
            wheel.SetWheel(Filler(), m_icons_sprite[symbol], Filler());

        string Filler() => m_icons_sprite[SlotSymbols.Filler(Host.Random)];
    }

    private IEnumerator Spin()
    {
        m_pay_lines.Each(line => line.GoOut());
        yield return Wait.Seconds(SecondsBeforeTurning);
        Sounds.SpinLoop(stop: false);
        foreach (var wheel in m_item_wheels)
        {
            wheel.Turn();
            yield return Wait.Seconds(m_wheels_start_delay);
        }
        yield return Real(ShortestSpin);
        yield return Wait.Until(() => m_answer_from_server);

        // The symbols are hidden while a wheel turns, and Stop shows them again. Dressing the
        // wheels first keeps the exchange out of sight.
        Dress(SlotSymbols.MiddleRow(m_winner, Host.Random));
        Sounds.SpinLoop(stop: true);
        foreach (var (index, wheel) in m_item_wheels.Index())
        {
            wheel.Stop();
            Sounds.SpinStop(index);
            yield return Wait.Seconds(m_wheels_stop_delay);
        }
        yield return Wait.Seconds(.25);
        // Runs on its own, so that the electricity can go out half a second into the report.
        Run(GenerateWinnerReport());
        yield return Wait.Seconds(.5);
        m_slot_electricity_effect_object.Active = false;
    }

    private IEnumerator GenerateWinnerReport()
    {
        // A winner outside the pay table blinks no line, but the rest of the report still follows.
        m_pay_lines.ElementAtOrDefault(m_winner)?.BlinkAsWinner();
        yield return Real(3);

        Sounds.PlaySlotSidePanels();
        m_summary_animator.Node.Active = true;
        m_slot_animator.SetTrigger("friends_in");
        m_paytable_animator.SetTrigger("paytable_out");
        m_summary_animator.SetTrigger("summary_in");
        yield return Real(1);

        Sounds.SlotTotalCount();
        CountUp(m_win_text, Prize);
        yield return Real(1);

        var blinking = Repeat(DayBlinkSeconds, DayBlinkSeconds, () => Today?.m_lit.Active ^= true, Clock.Real);
        CountUp(m_day_text, m_day_factor);
        yield return Real(.75);

        blinking.Cancel();
        // The toggling may have stopped with the ground dark, so it is lit again here.
        Today?.m_lit.Active = true;
        CountUp(m_total_text, m_total_awarded_coins, prefix: "<sprite=1>");
        yield return Real(1);

        // The handle stays off until the next bonus is due. Since hasSpun is still true, the pull
        // after that goes to SpinNextDay.
        HandleBonusCounter();
        Sounds.PlaySlotTrail();
        FlyPrize();
    }

    private void CountUp(Text text, long amount, string prefix = "")
    {
        Sounds.SlotXPUpdate();
        text.Animate(0f, 1f, CountSeconds, Write, Ease.Linear).On(Clock.Real);

        // The product is taken in double because float can't hold every whole number above
        // 16,777,216, and a large total would end on a wrong figure. An amount of 1000 shows 250
        // at a share of .25.
        void Write(float share) => text.Content = prefix + FormatUtils.FormatBalance((long)Math.Round(amount * (double)share));
    }
}
