using cardGames.models;
using cardGames.models.contests;
using cardGames.piggy.controllers;
using cardGames.quests.models;
using cardGames.topicals.models;
using common;
using common.models;
using Engine;

namespace cardGames;

/// <summary>
/// Plays the phases at the end of a match one after another, and skips those that can be skipped after a tap on the skip button.
/// Each phase is given a "done", which ends this phase once and never another.
/// </summary>
public abstract partial class EndGameController : Component
{
    private List<EndGamePhase> endGamePhases = [];
    private int currentphase;
    private Action? contentSeen;

    public static EndGameController Instance => Singles.Get<EndGameController>();

    /// <summary>Raised when the player has chosen to skip.</summary>
    public event Action? OnSkippingToEnd;

    public bool IsSkipping { get; private set; }

    /// <summary>True on an end screen whose phases are all over, so that the player has its buttons.</summary>
    public bool HasShownAll => endGamePhases.Count > 0 && currentphase == endGamePhases.Count;

    /// <summary>Shows or hides the skip button of the current end screen.</summary>
    protected Action<bool>? ShowSkipButton { get; set; }

    public virtual void InitializeEndGamePhases(EndAs endAs, long xpPayout, long totalCoinsPayout, long c4pPayout, EndGamePiggyData? endGamePiggyData,
        LevelData? levelUp, Contest? contest, Quest? quest, Topical? topical, MissionEndGameExtraData? missionEndGameExtraData, bool startAsSkip)
    {
        ResetPhases();
        IsSkipping = false;
        ShowRematchAnswers = false;
        rematch = RematchStage.Open;
        if (ModelManager.Instance.GetUser() != null)
            PiggyController.Instance.RefreshPiggy();
    }

    /// <summary>Ends the sequence, and lets go of its screen.</summary>
    public void ResetPhases()
    {
        endGamePhases = [];
        currentphase = 0;
        ShowSkipButton = null;
        Singles.Find<PopupManager>()?.OnPopupDestroyed -= ProgressUnlockedContent;
    }

    public void SkipAnimations()
    {
        IsSkipping = true;
        PlayCurrentPhase();
        Host.Raise(OnSkippingToEnd);
    }

    /// <summary>Closes the menu of the table.</summary>
    /// <returns>False if no table with a menu is on screen.</returns>
    public abstract bool VerifyCloseMenuPanel();

    /// <summary>Clears the table below the end screen.</summary>
    public abstract void RefreshTable();

    public abstract void NewMatch();

    public abstract void ReturnToLobby();

    /// <returns>False if the player may not play at this table again, and nothing was sent.</returns>
    public abstract bool RematchClicked();

    /// <summary>Gives the contest's panel back to the player.</summary>
    public abstract void ReActivateContestsPanel();

    /// <summary>For games with teams: asks the partner to stay for another match.</summary>
    public virtual void PartnerAgainClicked(Action<bool> reEnableButtonOnWinLose) { }

    /// <returns>1 if the partner wants to stay, 2 if he doesn't, and 0 while he hasn't answered.</returns>
    public virtual int PartnerAgainResponse() => 0;

    public virtual void SubscribeToPartnerReply(Action<bool> action) { }

    protected override void OnCreated() => Singles.First(this);

    /// <param name="playAction">Calls what it is given when the phase is done. That may be within this call.</param>
    /// <param name="skipAction">Shows at once on what the phase would have ended, and the phase is over. Null for a phase that is played also after a skip.</param>
    protected void AddPhase(Action<Action> playAction, Action? skipAction = null) => endGamePhases.Add(new(endGamePhases.Count, playAction, skipAction));

    protected void AddEmptyPhase() => AddPhase(done => done());

    protected void PlayCurrentPhase()
    {
        if (currentphase >= endGamePhases.Count)
            return;
        var phase = endGamePhases[currentphase];
        if (!IsSkipping)
        {
            phase.PlayPhase(Done);
            return;
        }
        try
        {
            phase.SkipPhase(Done);
        }
        catch (Exception e)
        {
            LoggerController.Error($"failed to skip end game animations. current phase :{currentphase} out of {endGamePhases.Count} total phases for this end game\n{e}");
            Done();
        }

        void Done()
        {
            if (endGamePhases.ElementAtOrDefault(currentphase) == phase)
                PlayNextPhase();
        }
    }

    /// <summary>Waits until the popups about newly unlocked content have been closed.</summary>
    protected virtual void UnlockContent(Action done)
    {
        var popups = PopupManager.Instance;
        if (!popups.IsPopupShown)
        {
            done();
            return;
        }
        contentSeen = done;
        ShowSkipButton?.Invoke(false);
        popups.OnPopupDestroyed += ProgressUnlockedContent;
    }

    private void PlayNextPhase()
    {
        endGamePhases[currentphase++].MarkDone();
        PlayCurrentPhase();
    }

    private void ProgressUnlockedContent(int remainingPopups)
    {
        if (remainingPopups > 0)
            return;
        PopupManager.Instance.OnPopupDestroyed -= ProgressUnlockedContent;
        ShowSkipButton?.Invoke(true);
        contentSeen?.Invoke();
    }
}
