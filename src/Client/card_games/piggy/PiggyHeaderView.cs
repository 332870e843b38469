/*
 * Draws the header's piggy from the events of PiggyController and from the piggy object that it
 * holds. A new piggy comes in through UpdatePiggy, which stores it and then redraws pose, sparks,
 * countdown and boost; a refresh, a lock or a logout puts the header back into its quiet state.
 * Poses go through Trigger, which ignores requests while isDepositing is set, so
 * OnPiggyAnimationDone has to clear that flag before it redraws.
 */
using cardGames.models;
using cardGames.piggy.controllers;
using common;
using common.utils;
using Engine;
using Velmora.Bits.Minigame;

namespace cardGames.piggy.views;

/// <summary>The piggy's button in the headers of lobby and end screen: locked, filling, full or asleep, with its countdown and the rocket of a boost.</summary>
[Element]
public sealed partial class PiggyHeaderView : Component
{
    private const int UvsLevelWithoutBoostEnd = 2;

    /// <summary>Too small to see, and a seventh of the frames that an even fade would need.</summary>
    private const int StepsOfSparks = 48;

    private static readonly string[] triggers = ["reset", "asleep", "full", "deposit", "reject"];

    /// <summary>
    /// Null until a piggy has come and again after a reset; the click and the deposit both depend
    /// on that.
    /// </summary>
    private UserPiggyData? piggyData;
    private Subscription? piggySubscription;
    private bool buttonDesactivate;
    private Tween? sparksTween;
    private Engine.Timer? startBoostTimer;
    private Engine.Timer? endBoostTimer;

    public Picture sparks = null!;
    public Node lockIcon = null!;
    public PiggyTimerView timer = null!;
    public PiggyHeaderRocketView boostBadge = null!;
    public double sparksLoopTime = 5;

    public Animator Animator => Node.Get<Animator>()!;

    private static PiggyController Controller => PiggyController.Instance;

    protected override void OnStarted()
    {
        Listen(Controller);
        ActivatePiggy();
        DisablePiggy();
        LockPiggy();
        // A piggy stored before this header started raises no further event for it, so it is
        // fetched here, after the quiet and locked looks that it may replace.
        UpdatePiggy(ModelManager.Instance.GetPiggy(), piggyWasActive: false);
    }

    public void BlockButton(bool block) => buttonDesactivate = block;

    public void OpenPiggyPopup()
    {
        if (buttonDesactivate)
            return;
        var popups = CardGamesPopupManager.Instance;
        if (Controller.IsLocked)
            popups.ShowMessagePopup($"CONTENT LOCKED\nThis feature will unlock\nas soon as you reach Level {Controller.MinPiggyLevel}!", AddMode.ShowAndRemove);
        else if (piggyData != null)
            popups.ShowPiggyOfferPopup(close_delegate: null);
        else
            popups.ShowMessagePopup("Piggy bank is currently not available.\nPlease try again soon.", AddMode.ShowAndRemove);
    }

    private void Listen(PiggyController controller)
    {
        controller.OnPiggyUpdated += UpdatePiggy;
        controller.OnPiggyRefreshing += DisablePiggy;
        controller.OnUnlockCheck += Unlock;
        controller.ActivatePiggy += ActivatePiggy;
        controller.OnPiggyFilled += ShowPiggyFilled;
        controller.ResetOnLoginLogOut += ResetPiggy;
        controller.StopReadingTimer += timer.Hide;
        controller.BlockPiggyHeaderButton += BlockButton;
        // The controller's events would otherwise go on calling a header that has ended.
        AtEnd(() =>
        {
            controller.OnPiggyUpdated -= UpdatePiggy;
            controller.OnPiggyRefreshing -= DisablePiggy;
            controller.OnUnlockCheck -= Unlock;
            controller.ActivatePiggy -= ActivatePiggy;
            controller.OnPiggyFilled -= ShowPiggyFilled;
            controller.ResetOnLoginLogOut -= ResetPiggy;
            controller.StopReadingTimer -= timer.Hide;
            controller.BlockPiggyHeaderButton -= BlockButton;
        });
    }

    private void ActivatePiggy()
    {
        Node.Active = Controller.IsPiggyActiveForUser;
        // Hiding cancels a deposit's clip, which then never reports its end.
        if (!Node.Active)
            OnPiggyAnimationDone();
    }

    /// <summary>The quiet state, in which the piggy waits for an answer.</summary>
    private void DisablePiggy()
    {
        sparksTween?.Pause();
        sparks.Node.Active = false;
        timer.Hide();
        StopBoost();
    }

    private void LockPiggy()
    {
        UpdatePiggyGraphics();
        lockIcon.Active = Controller.IsLocked;
        lockIcon.GetBelow<Text>()!.Content = $"lvl {Controller.MinPiggyLevel}";
    }

    /// <summary>
    /// True touches only the lock, because the rest is drawn when a piggy arrives; false also takes
    /// away sparks, countdown and rocket.
    /// </summary>
    private void Unlock(bool unlocked)
    {
        if (unlocked)
        {
            lockIcon.Active = Controller.IsLocked;
            return;
        }
        DisablePiggy();
        LockPiggy();
    }

    private void UpdatePiggy(UserPiggyData? piggy, bool piggyWasActive)
    {
        if (piggy == null)
        {
            // Without a user a missing piggy is normal, so only the other case is logged.
            if (ModelManager.Instance.GetUser() != null)
                LoggerController.Write("tried to update piggy in header with no piggy data");
            return;
        }
        Hold(piggy);
        if (Controller.IsLocked)
        {
            LockPiggy();
            LoggerController.Error("UpdatePiggy occured while it is locked!");
            return;
        }
        UpdatePiggyGraphics();
        AnimateSparks(piggy);
        timer.SetTimer(piggy);
        SetBoost();
        Unlock(true);
    }

    private void ResetPiggy()
    {
        Hold(null);
        DisablePiggy();
        LockPiggy();
    }

    private void Hold(UserPiggyData? piggy)
    {
        // The same object can come twice, as when the controller puts the stored piggy to sleep;
        // without this its handler would be added a second time.
        piggySubscription?.Dispose();
        piggyData = piggy;
        if (piggy == null)
            return;
        piggy.OnPiggyUpdated += RefreshPiggy;
        piggySubscription = new(this, () => piggy.OnPiggyUpdated -= RefreshPiggy);
    }

    private void RefreshPiggy(long coinsDelta) => UpdatePiggyGraphics();

    /// <summary>
    /// No piggy and every state but full and cooldown give the plain pose.
    /// </summary>
    private void UpdatePiggyGraphics() => Trigger(piggyData?.PiggyState switch
    {
        PiggyState.Full => "full",
        PiggyState.Cooldown => "asleep",
        _ => "reset",
    });

    private void ShowPiggyFilled() => Trigger("filled");

    private void Trigger(string name)
    {
        if (isDepositing)
            return;
        // A trigger that is still pending could otherwise fire after the new one and replace its
        // pose.
        triggers.Each(Animator.ClearTrigger);
        Animator.SetTrigger(name);
    }

    private void AnimateSparks(UserPiggyData piggy)
    {
        sparksTween?.Cancel();
        sparksTween = null;
        sparks.Node.Active = !piggy.IsAsleep;
        if (piggy.IsAsleep)
            return;
        sparks.Opacity = 0;
        // With the default of 5 seconds each way, 48 steps change the opacity about every tenth of
        // a second.
        sparksTween = sparks.FadeTo(1, sparksLoopTime, Ease.Sine.InOut.InSteps(StepsOfSparks)).Loop(Looping.BackAndForth);
    }

    /// <summary>
    /// Starts from no rocket and no timers, so it can be called again at any time. A boost that
    /// begins in 60 seconds and ends in 600 gets one timer for each; one that is already running
    /// shows its rocket at once.
    /// </summary>
    private void SetBoost()
    {
        StopBoost();
        var now = Host.Time.Now.UtcDateTime;
        if (isDepositing || piggyData is not { CoinsMultiplier: > 1, IsAsleep: false } piggy || piggy.CoinsMultiplierEndDate <= now)
            return;
        if (piggy.IsBoostActive())
        {
            AnimateRocket(true);
            // A missing user compares as false here, so the end timer is still set. With a plan
            // and the level reached, no timer hides the rocket, which stays until the next
            // StopBoost or deposit.
            var playsMiniGame = ModelManager.Instance.GetUser()?.Uvs_level >= UvsLevelWithoutBoostEnd && MiniGameModel.Instance.Plan != MiniGameModel.PlanType.None;
            if (playsMiniGame || !Controller.IsPiggyActiveForUser)
                return;
        }
        else
            startBoostTimer = Delay((piggy.CoinsMultiplierStartDate - now).TotalSeconds, () => AnimateRocket(true), Clock.Wall);
        endBoostTimer = Delay((piggy.CoinsMultiplierEndDate - now).TotalSeconds, () => AnimateRocket(false), Clock.Wall);
    }

    private void StopBoost()
    {
        startBoostTimer?.Cancel();
        endBoostTimer?.Cancel();
        AnimateRocket(false);
    }

    private void AnimateRocket(bool start)
    {
        boostBadge.Node.Active = start;
        // Needed when hiding too, since it cancels the pause that would start the next cycle.
        boostBadge.Reset();
    }
}
