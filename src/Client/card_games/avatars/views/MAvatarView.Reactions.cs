using common.models;
using Engine;

namespace cardGames.views;

// Moods and movements. The clips stand in the template; operations that begin with TL_ are called by them.
public partial class MAvatarView
{
    private const string IdleClip = "IdleAnim";
    private const double BlinkLength = .14;

    /// <summary>The waiting clip asks twice a second, so an avatar blinks about every six seconds.</summary>
    private const int AsksPerBlink = 12;

    /// <summary>The animator's triggers have these names.</summary>
    public enum AvatarAnimationStateTrigger
    {
        EnterIdleState, Crying, Angry, Love_1, Love_2, Sleepy, Curses, LogicState, Idle, Teleport, ArenaJumpNext,
        Drop, DropLeftJump, DropRightJump, ItemChange, StaticIdle, Shuffle, TakeCards, ArenaDrop, Direct, ResetDrop,
    }

    private static readonly AvatarAnimationStateTrigger[] IgnoredTriggers =
    [
        AvatarAnimationStateTrigger.EnterIdleState, AvatarAnimationStateTrigger.LogicState,
        AvatarAnimationStateTrigger.Idle, AvatarAnimationStateTrigger.StaticIdle,
    ];

    /// <summary>What flies around the head in a mood.</summary>
    public Picture m_mood = null!;

    private bool m_isIdleStateActive = true;
    private Action? OnArenaAvatarStartJumpEvent;
    private Action? OnArenaAvatarDroppedEvent;

    private Animator? AvatarAnimator => Node.Get<Animator>();

    /// <summary>Plays a reaction, unless another one is playing.</summary>
    /// <param name="delay">Seconds of game time.</param>
    public void PlayAnimation(AvatarAnimationStateTrigger trigger, float delay = 0)
    {
        if (!m_isIdleStateActive || IgnoredTriggers.Contains(trigger))
            return;
        if (delay <= 0 || Node.IsActive)
            Delay(delay, () => SetAnimationTrigger(trigger));
    }

    /// <summary>Plays a reaction with its voice, also in the place of one that is playing.</summary>
    public void SetAnimationTrigger(AvatarAnimationStateTrigger trigger)
    {
        if (AvatarAnimator is not { } animator)
            return;
        // Only the end of a clip lets the avatar react again, so a trigger that starts none must not make it busy.
        if (animator.IsRunning && animator.Has(trigger.ToString(), ParameterKind.Trigger))
        {
            m_isIdleStateActive &= trigger == AvatarAnimationStateTrigger.Idle;
            animator.SetTrigger(trigger.ToString());
        }
        if (MAvatarModel != null)
            VoiceOf(trigger)?.Invoke(MAvatarModel.Gender == MAvatarModel.GenderType.Male);
    }

    public void PlayTakeCardsAnim() => AvatarAnimator?.Play("Take cards");

    public void SetTimeDelayedIdleState(float delayTime) => Delay(delayTime, () => AvatarAnimator?.Play(IdleClip));

    public void TL_SetIdleStateActive()
    {
        m_isIdleStateActive = true;
        m_staticFaceView.ShowExpression(null);
        m_mood.Art = null;
    }

    /// <param name="expression">The name of a picture in the art's folder avatar/mood.</param>
    public void TL_PlayFaceAnimation(string expression)
    {
        m_staticFaceView.ShowExpression(expression);
        m_mood.Art = "avatar/mood/" + expression;
        m_dynamicFaceView?.PlayAnimation(expression);
    }

    public void TL_BlinkSometimes()
    {
        if (Host.Random.Next(AsksPerBlink) != 0)
            return;
        m_staticFaceView.ShowExpression("blink");
        Delay(BlinkLength, () =>
        {
            if (m_mood.Art == null)
                m_staticFaceView.ShowExpression(null);
        });
    }

    public void AddArenaAvatarStartJumpListener(Action listener) => OnArenaAvatarStartJumpEvent += listener;

    public void AddArenaAvatarDroppedListener(Action listener) => OnArenaAvatarDroppedEvent += listener;

    public void RemoveAllArenaAvatarStartJumpListeners() => OnArenaAvatarStartJumpEvent = null;

    public void RemoveAllArenaAvatarDroppedListeners() => OnArenaAvatarDroppedEvent = null;

    public void InvokeArenaTweenJump() => Host.Raise(OnArenaAvatarStartJumpEvent);

    public void InvokeArenaAvatarDropped() => Host.Raise(OnArenaAvatarDroppedEvent);

    /// <returns>The cue, which takes true for a man's voice.</returns>
    private static Action<bool>? VoiceOf(AvatarAnimationStateTrigger trigger)
    {
        var sounds = CardGamesSoundsController.Instance;
        return trigger switch
        {
            AvatarAnimationStateTrigger.Crying => sounds.AvatarSad,
            AvatarAnimationStateTrigger.Angry => sounds.AvatarAngry,
            AvatarAnimationStateTrigger.Love_1 => sounds.AvatarHappy,
            AvatarAnimationStateTrigger.Love_2 => sounds.AvatarInLove,
            AvatarAnimationStateTrigger.Sleepy => sounds.AvatarSleepy,
            AvatarAnimationStateTrigger.Curses => sounds.AvatarCursing,
            _ => null,
        };
    }
}
