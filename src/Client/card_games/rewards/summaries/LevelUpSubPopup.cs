/*
 * Runs the level-up phase inside the end-of-game overlay, which it finds among the nodes above it.
 * Setup fills in the level and the bonus, then Play shows the node and starts the clip, which
 * calls FlyComet at its moment. When the comet's flight is over, either a video is offered or the
 * phase closes by itself. Button_CloseLevelUp is the way out in both cases: it starts the fade,
 * gives the overlay its skip button back and runs the action that was handed to Play.
 */
using cardGames.models;
using common;
using common.controllers;
using common.ims;
using common.models;
using common.utils;
using Engine;
using rummy.views;

namespace cardGames.views;

/// <summary>The phase that announces a new level, flies its bonus to the coin box and may offer a video for more.</summary>
[Element]
public class LevelUpSubPopup : Component
{
    private const double TimeToFade = .5;
    private const double FreezeAfterWatch = 1;

    private long m_coinsAmount;
    private Action? done;

    public Animator animator = null!;
    public Text m_level = null!;
    public Node m_reward_strip = null!;
    public FlexibleCoinsCometOrigin m_reward = null!;

    /// <summary>Continues.</summary>
    public Button m_skipButton = null!;
    public Node m_videoGroup = null!;
    public Text watch_Text = null!;

    private ModularEndGameOverlay EndGameOverlay => Node.GetAbove<ModularEndGameOverlay>()!;

    public void Setup(int level, BonusAwarded? reward)
    {
        m_level.Content = $"{level}";
        // A missing reward counts as 0 coins; its strip is hidden and an error is logged, but the
        // phase can still be played.
        m_coinsAmount = reward?.GoodsList.CoinsValue ?? 0;
        ShowBonus(m_coinsAmount);
        m_reward_strip.Active = reward != null;
        if (reward == null)
            LoggerController.Error("level up sub overlay shown somehow without data");
        m_skipButton.Node.Active = false;
        m_videoGroup.Active = false;
    }

    public void Play(Action done)
    {
        this.done = done;
        LoggerController.Write("playing level up");
        Node.Active = true;
        EndGameOverlay.FadeInHeader(true);
        CardGamesSoundsController.Instance.LevelUp();
        animator.Play("levelUp");
    }

    /// <summary>
    /// Only hides the node; the action given to Play is not run here.
    /// </summary>
    public void Disable() => Node.Active = false;

    /// <summary>Called by the clip.</summary>
    public void FlyComet() => EndGameOverlay.FlyCoinsComet(m_coinsAmount, m_reward.GetOrigin, EndGameOverlay.WhileShown(OfferVideoOrClose));

    /// <summary>
    /// Puts the video offer in the place of the reward. The overlay's own skip button is turned
    /// off, so that the player answers with the buttons here; closing turns it on again.
    /// </summary>
    public void ShowVideoButton(Bonus videoBonus)
    {
        watch_Text.Content = "<sprite=1>" + FormatUtils.FormatBuyIn(videoBonus.IMSGoodsListValue.CoinsValue);
        m_videoGroup.Active = true;
        m_reward.Node.Active = false;
        m_skipButton.Node.Active = true;
        m_skipButton.Caption = "No Thanks";
        EndGameOverlay.EnableSkipButton(false);
    }

    public void WatchVideoClicked()
    {
        m_videoGroup.Active = false;
        m_reward.Node.Active = true;
        m_skipButton.Caption = "Tap To Continue";
        // The video is asked for one frame later, when the reward is back and the continue button
        // is already frozen.
        InvokingUtils.InvokeNextFrame(() => VideoAdController.Instance.ShowRewardedVideo(Bonus.BonusTypes.RewardedVideoLevelUp, originIzone: null), this);
        FreezeContinueButton();
    }

    public void Button_CloseLevelUp()
    {
        // Input is blocked at once, so that a second click during the fade can't close the phase
        // again.
        Node.GetOrAdd<Group>().Reacts = false;
        animator.Play("Level_Up_Fade");
        EndGameOverlay.EnableSkipButton(true);
        EndGameOverlay.Delay(TimeToFade, AfterFade, Clock.Real);
        // Runs right away and not after the fade, so what follows begins while this node is still
        // visible for about half a second.
        done?.Invoke();
    }

    protected virtual void ShowBonus(long coins) => m_reward.SetBalance(coins, addSpace: true);

    protected virtual void AfterFade() => Disable();

    /// <summary>A double click on the video's button must not close the level-up before the video is there.</summary>
    protected virtual void FreezeContinueButton()
    {
        m_skipButton.Reacts = false;
        Delay(FreezeAfterWatch, () => m_skipButton.Reacts = true);
    }

    private void OfferVideoOrClose()
    {
        // A skip also ends the flight.
        if (!Node.IsActive)
            return;
        var video = ModelManager.Instance.FindBonus(Bonus.BonusTypes.RewardedVideoLevelUp, subType: 0);
        // The offer needs both an entitled bonus and a banner for its location; if either is
        // missing, the phase closes without a click.
        if (video is { IsEntitled: true } && IMSController.Instance.BannersByLocations.ContainsKey("V3"))
            ShowVideoButton(video);
        else
            Button_CloseLevelUp();
    }
}
