using cardGames.models;
using common;
using common.ims.model;
using common.utils;
using Engine;
using static cardGames.MissionController;

namespace cardGames.views;

/// <summary>How a mission's template wants its prizes written.</summary>
public readonly record struct PrizeFormat(bool IsBuyinFormat, bool IsCoinSpriteInjected)
{
    /// <summary>Hides the panels if there is no prize.</summary>
    public void Show(IMSGoodsList? goods, Node panels)
    {
        panels.Active = goods is { IsEmpty: false };
        if (goods is { IsEmpty: false })
        {
            var format = IsBuyinFormat ? IMSGoodsListUtils.TextFormat.BuyIn : IMSGoodsListUtils.TextFormat.Balance;
            IMSGoodsListUtils.InitCorrectSubPanel(goods, panels, format, IsCoinSpriteInjected);
        }
    }
}

/// <summary>
/// One stage or stamp of an ad-hoc mission. Its animator has the states "Locked", "InProgress" and "Completed", and the clips
/// behind the triggers "Unlock" and "Complete" must end with a call of <see cref="AnimationEnded"/>. The second also calls <see cref="PlayStamp"/>.
/// </summary>
[Element]
public sealed class ChallengeView : Component
{
    public const float BarsPerSecond = .25f;

    private Action? onAnimationEnded;

    public Text titleText = null!;
    public Node prizePanels = null!;
    public ProgressBar progressBarFill = null!;
    public Text progressBarText = null!;
    public Picture? icon;

    public Animator challengeAnimator => Node.Get<Animator>()!;

    private ChallengeBar Bar => new(progressBarFill, progressBarText);

    public void SetupChallengeView(Challenge challenge, PrizeFormat format)
    {
        titleText.Content = MissionController.Instance.GetDescriptionFromChallenge(challenge);
        icon?.Art = MissionController.Instance.GetMissionIcon(challenge);
        if (IsChallengeFinished(challenge.Status))
            challengeAnimator.Play("Completed");
        else if (challenge.Status is ChallengeStatus.InProgress or ChallengeStatus.Locked)
            challengeAnimator.Play(challenge.Status.ToString());
        SetFillAndText(challenge.Progress, challenge.TotalProgress);
        format.Show(challenge.GoodsList, prizePanels);
    }

    public void SetFillAndText(int progress, int threshold) => Bar.Show(progress, threshold);

    public void PlayAnimation(string trigger, Action onEnded)
    {
        onAnimationEnded = onEnded;
        challengeAnimator.SetTrigger(trigger);
    }

    public void AnimationEnded()
    {
        var ended = onAnimationEnded;
        onAnimationEnded = null;
        ended?.Invoke();
        LoggerController.Write("AnimationEnded");
    }

    public void PlayStamp() => CardGamesSoundsController.Instance.EndGameKavrelStamp();

    public void PlayChallengeFillAnimation(int oldProgress, int newProgress, int threshold, Action onDone) =>
        Run(Bar.Fill(oldProgress, newProgress, threshold, BarsPerSecond, onDone));
}
