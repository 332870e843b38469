using cardGames.models;
using cardGames.models.contests;
using cardGames.piggy.controllers;
using cardGames.quests.models;
using cardGames.topicals.models;
using common;
using common.models;
using Engine;

namespace cardGames;

/// <summary>Plays the phases at the end of a match one after another. After a tap on the skip button, it skips all that are left.</summary>
public abstract partial class EndGameController : Component
{
    private List<EndGamePhase> endGamePhases = [];
    private int currentphase;

    public static EndGameController Instance => Singles.Get<EndGameController>();

    /// <summary>Raised when the player has chosen to skip.</summary>
    public event Action? OnSkippingToEnd;

    public bool IsSkipping { get; private set; }

    /// <summary>Shows or hides the skip button of the current end screen.</summary>
    protected Action<bool>? ShowSkipButton { get; set; }

    public virtual void InitializeEndGamePhases(EndAs endAs, long xpPayout, long totalCoinsPayout, long c4pPayout, EndGamePiggyData? endGamePiggyData,
        LevelData? levelUp, Contest? contest, Quest? quest, Topical? topical, MissionEndGameExtraData? missionEndGameExtraData, bool startAsSkip)
    {
        ResetPhases();
        IsSkipping = false;
        ShowRematchAnswers = false;
        IsWaitingForRematch = true;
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

    /// <summary>Called when a phase has finished; it may be called inside the call that plays that phase. Calls after the last phase are ignored.</summary>
    public void PlayNextPhase()
    {
        if (currentphase >= endGamePhases.Count)
            return;
        endGamePhases[currentphase++].MarkDone();
        PlayCurrentPhase();
    }

    public void SkipAnimations()
    {
        IsSkipping = true;
        try
        {
            PlayCurrentPhase();
            Host.Raise(OnSkippingToEnd);
        }
        catch (Exception e)
        {
            LoggerController.Error($"failed to skip end game animations. current phase :{currentphase} out of {endGamePhases.Count} total phases for this end game\n{e}");
        }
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

    protected void AddPhase(Action playAction, Action? skipAction) => endGamePhases.Add(new(endGamePhases.Count, playAction, skipAction));

    protected void AddEmptyPhase() => AddPhase(PlayNextPhase, PlayNextPhase);

    protected void PlayCurrentPhase()
    {
        if (currentphase >= endGamePhases.Count)
            return;
        if (IsSkipping)
            endGamePhases[currentphase].SkipPhase();
        else
            endGamePhases[currentphase].PlayPhase();
    }

    /// <summary>Waits until the popups about newly unlocked content have been closed.</summary>
    protected virtual void UnlockContent()
    {
        var popups = PopupManager.Instance;
        if (!popups.IsPopupShown)
        {
            PlayNextPhase();
            return;
        }
        ShowSkipButton?.Invoke(false);
        popups.OnPopupDestroyed -= ProgressUnlockedContent;
        popups.OnPopupDestroyed += ProgressUnlockedContent;
    }

    private void ProgressUnlockedContent(int remainingPopups)
    {
        if (remainingPopups > 0)
            return;
        PopupManager.Instance.OnPopupDestroyed -= ProgressUnlockedContent;
        ShowSkipButton?.Invoke(true);
        PlayNextPhase();
    }
}
