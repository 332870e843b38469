/*
 * Shows the assistant's lines one at a time, with the start button and its fee. OnAssistantChanged
 * refills assistantQueue from the model, NextMessage takes the next line from it, and SetState
 * draws that line through TryShow and then decides about the start button. During a cooldown
 * _timer has one of two jobs: it redraws the time left each second, or, once the local clock says
 * the rest is over, it asks the server after a pause that depends on the number of earlier
 * questions. Other screens hide and show the container through the model's prompt events.
 */
using Engine;
using Velmora.Bits.SharedAssets.Utilities;
using static Velmora.Bits.Minigame.MiniGameModel;

namespace Velmora.Bits.Minigame.View;

/// <summary>The assistant with his lines, the button that starts a run, and the countdown to the next one.</summary>
public sealed class MiniGameDialogueView : MiniGamePart
{
    private const string ClosesByTap = "1";
    private const int CooldownInDaysAbove = 2;
    private const double SecondsBeforeNextTry = 1.5;

    private static readonly TimeSpan betweenVoices = TimeSpan.FromSeconds(7);
    /// <summary>
    /// Goes through TryShow like any line, which clears the previous text, button and timer. Its
    /// closeId is null, so it can't be tapped away.
    /// </summary>
    private static readonly MiniGameAssistant emptyAssistant = new(null, null, null);

    private readonly Queue<MiniGameAssistant> assistantQueue = new();
    /// <summary>
    /// Kept for OnEnabled, which draws it again. It isn't cleared when the queue runs out, so the
    /// last line taken comes back.
    /// </summary>
    private MiniGameAssistant? _currentAssistant;
    private Helpers.Timer? _timer;

    /// <summary>How often the server has been asked in vain whether the rest is over.</summary>
    private int questions;
    private DateTimeOffset _lastSound = DateTimeOffset.MinValue;

    public Node _container = null!;

    /// <summary>The speech, with the start button.</summary>
    public Node _contentContainer = null!;
    public Group _assistantContainer = null!;
    public Node? _darkness;
    public Text _title1 = null!;
    public Node _clickToContinueText = null!;
    public Button _btnStart = null!;
    public Button _btnBackground = null!;
    public Node gemsStartIcon = null!;
    public Text gemsStartText = null!;
    public Node ticketsIcon = null!;
    public Text ticketsText = null!;
    public Text _timerText = null!;

    /// <summary>Seconds in which the assistant fades away.</summary>
    public float fadeTime = .25f;

    [Names(ContentKind.Cue)]
    public string? _parrotClips = "MiniGameDialogueView._parrotClips";

    protected override void OnCreated()
    {
        // A double click must not pay twice: the server refuses the second fee once the run has begun.
        _btnStart.Guard = SecondsBeforeNextTry;
        _btnStart.Clicked += () => Controller.SendStartPayment();
        _btnBackground.Clicked += NextMessage;
    }

    protected override void OnEnabled()
    {
        // OnDisabled has disposed of the timer, so the state must be drawn again for a countdown
        // to go on. The component may also be enabled before it has a model.
        if (_model != null)
            SetState(_currentAssistant);
    }

    protected override void OnDisabled() => Helpers.Timer.Dispose(ref _timer);

    protected override void Listen(MiniGameModel model, bool isOn)
    {
        Wire(ref model.onAssitantChanged, OnAssistantChanged, isOn);
        Wire(ref model.onRefreshModel, OnAssistantChanged, isOn);
        Wire(ref model.onChestsAppear, NextMessage, isOn);
        Wire(ref model.onChestOpened, NextMessage, isOn);
        Wire(ref model.onDisqualifiedScreenOpened, NextMessage, isOn);
        Wire(ref model.onMessagePromptOpen, Hide, isOn);
        Wire(ref model.onAssistantPromptHide, Hide, isOn);
        Wire(ref model.onMessagePromptClose, Show, isOn);
        Wire(ref model.onAssistantPromptShow, Show, isOn);
        Wire(ref model.onMainCurrecyBalanceChanged, ShowEntryFee, isOn);
    }

    protected override void OnModelSet(MiniGameModel model)
    {
        DisableAll();
        OnAssistantChanged();
    }

    private void Show() => _container.Active = true;

    private void Hide() => _container.Active = false;

    private void DisableAll()
    {
        Helpers.Timer.Dispose(ref _timer);
        _darkness?.Active = false;
        _contentContainer.Active = _title1.Node.Active = _timerText.Node.Active = _clickToContinueText.Active = _btnStart.Node.Active = _btnBackground.Node.Active = false;
    }

    /// <summary>While stages are played the lines wait for the boxes.</summary>
    private void OnAssistantChanged()
    {
        // A refresh leads here too, so the lines start again from the first one.
        assistantQueue.Clear();
        _model!.Assistant.ForEach(assistantQueue.Enqueue);
        // No line is taken from the queue here, so the first onChestsAppear or onChestOpened gets
        // the first line.
        if (_model.State == MINIGAME_STATE_IN_PROGRESS)
            SetState(_currentAssistant = emptyAssistant);
        else
            NextMessage();
    }

    private void NextMessage()
    {
        if (assistantQueue.TryDequeue(out var next))
            SetState(_currentAssistant = next);
        else
            SetState(null);
    }

    private void SetState(MiniGameAssistant? prompt)
    {
        if (prompt != null && !TryShow(prompt))
            return;
        // With two lines in the pending state, one still waits after the first is shown, so there
        // is no button. After the second the count is 0 and the button appears. In a cooldown it
        // appears with any line.
        var isWaitingForPlayer = _model!.State == MINIGAME_STATE_COOLDOWN || (_model.State == MINIGAME_STATE_PENDING && assistantQueue.Count == 0);
        if (!isWaitingForPlayer)
            return;
        // TryShow hides this container when there is no line, and the button inside would stay
        // hidden with it.
        _contentContainer.Active = _btnStart.Node.Active = true;
        ShowEntryFee();
    }

    /// <returns>False if the run is lost or completed, where other screens have the word.</returns>
    private bool TryShow(MiniGameAssistant prompt)
    {
        // Comes before the check of the state, so that a lost or completed run also stops the
        // timer and removes the old line.
        DisableAll();
        if (_model!.State is MINIGAME_STATE_COMPLETED_TIER or MINIGAME_STATE_DISQUALIFIED)
        {
            HideCharacter();
            return false;
        }
        // A fade from HideCharacter may still be running and would go on hiding the character that
        // is shown here.
        _assistantContainer.CancelTweens();
        _assistantContainer.Opacity = 1;
        _assistantContainer.Node.Active = true;
        var line = _model.TextOf(prompt);
        if (line != null && _container.IsActive)
            PlayAssitantSound();
        _contentContainer.Active = _title1.Node.Active = line != null;
        _title1.Content = line ?? "";
        // The count goes back to 0 only outside the cooldown, so the questions within one cooldown
        // add up.
        if (_model.State != MINIGAME_STATE_COOLDOWN)
            questions = 0;
        else if (_model.IsInCoolDown())
            CreateTimer();
        else
            AskLater();
        _btnBackground.Node.Active = _clickToContinueText.Active = prompt.closeId == ClosesByTap;
        return true;
    }

    private void ShowEntryFee()
    {
        var (tickets, gems) = (_model!.MainCurrency, _model.SecondaryItemCurrency);
        var paysTickets = _model.Plan == PlanType.Ticket && tickets.isSufficientBalance;
        // The ticket plan shows tickets if the balance suffices, otherwise gems. The lobby plan
        // shows gems only while it is cooling down. Any other plan shows neither icon, though both
        // texts are still filled.
        var paysGems = _model.Plan == PlanType.Lobby ? _model.IsInCoolDown() : _model.Plan == PlanType.Ticket && !paysTickets;
        ticketsIcon.Active = paysTickets;
        gemsStartIcon.Active = paysGems;
        ticketsText.Content = $"{tickets.entryFeeThreshold}";
        gemsStartText.Content = $"{gems.entryFeeThreshold}";
    }

    private void PlayAssitantSound()
    {
        // A line that comes within seven seconds stays silent and doesn't move _lastSound, so a
        // quick series of lines can't put off the next sound for good.
        if (Host.Time.Now - _lastSound <= betweenVoices)
            return;
        _lastSound = Host.Time.Now;
        Play(_parrotClips);
    }

    private void HideCharacter() => _assistantContainer.FadeTo(0, fadeTime).Then(() =>
    {
        _assistantContainer.Node.Active = false;
        _assistantContainer.Opacity = 1;
    });

    /// <summary>The timer only wakes the view: what is left follows from the clock, because each of its seconds is a little long.</summary>
    private void CreateTimer()
    {
        // Assigned before UpdateTimerText is called, which may dispose of it through DisableAll.
        // That direct call shows the time at once, without waiting a second for the first tick.
        _timer = new(1, repeatCount: 0, onRepeat: UpdateTimerText);
        _timer.Start();
        UpdateTimerText();
    }

    /// <summary>By this clock the rest is over. But the server's has fractions of a second, and this one may be fast.</summary>
    private void AskLater()
    {
        // The first question waits for GrowingPause.After(1), the next for After(2). The count
        // rises only when the timer completes, so one that is disposed of early doesn't count.
        _timer = new((float)GrowingPause.After(questions + 1), repeatCount: 1, onComplete: () =>
        {
            questions++;
            AskForProgress(_model!);
        });
        _timer.Start();
    }

    private void UpdateTimerText()
    {
        var left = TimeSpan.FromSeconds(_model!.CooldownEndDate - _model.UnixTimestamp);
        if (left <= TimeSpan.Zero)
        {
            // Disposes of the repeating timer before asking, or each further second would send
            // another question.
            DisableAll();
            AskForProgress(_model);
            return;
        }
        _timerText.Node.Active = true;
        _timerText.Content = DateUtils.TimespanToHoursDate(left, CooldownInDaysAbove);
    }
}
