using System.Collections;
using Engine;
using rummy.models;

namespace rummy.views;

/// <summary>The glows around deck and pile that suggest the player's next move.</summary>
[Element]
public sealed class DeckIndicationsView : Component
{
    private const float PauseSeconds = 3;
    private const int DeckPulses = 3;
    private const float DeckFadeTime = .5f;
    private const float DiscardHelpDelay = .5f;
    private const int PilePulses = 2;
    private const float PileFadeTime = 1;
    private const float HelpFadeOutTime = .3f;
    private const float GroupFadeTime = .2f;

    /// <summary>Deck and pile as a whole, for a table that fades them in. They are invisible until it does.</summary>
    public Group? pileAndStackCV;

    /// <summary>The deck's glow. If its node has a group, that fades along.</summary>
    public Visual blinkImage = null!;

    public Visual discardBlinkImage = null!;

    /// <summary>Shown while a piece is dragged over the pile.</summary>
    public Node overDiscardImage = null!;

    private Routine? blinking;
    private Routine? discardHelp;
    private Tween? pileFade;

    private static RummyGameState? State => RummyModelManager.Instance.GetTable()?.State;

    public void ShowPileAndStack(bool show) => pileAndStackCV?.FadeTo(show ? 1 : 0, GroupFadeTime);

    public void StartBlinking()
    {
        StopDeckBlink();
        blinking = Run(BlinkDeck());
    }

    /// <summary>Clears the pile's glow. The deck stops blinking by itself when the player has drawn.</summary>
    public void StopBlinking() => FadeOutDiscardBlinkImg(0);

    /// <summary>Does nothing again until it has been stopped.</summary>
    public void StartDiscardHelpAnimation() => discardHelp ??= Run(PulsePile());

    public void StopDiscardHelpAnimation()
    {
        if (discardHelp == null)
            return;
        discardHelp.Stop();
        discardHelp = null;
        FadeOutDiscardBlinkImg(HelpFadeOutTime);
    }

    public void FadeOutDiscardBlinkImg(float time)
    {
        if (discardBlinkImage.Opacity == 0)
            return;
        pileFade?.Cancel();
        pileFade = discardBlinkImage.FadeTo(0, time);
    }

    public void SetDragOverDiscard(bool state) => overDiscardImage.Active = state;

    public void ResetAllHighlights()
    {
        StopDiscardHelpAnimation();
        StopBlinking();
        StopDeckBlink();
        SetDragOverDiscard(false);
    }

    protected override void OnCreated()
    {
        pileAndStackCV?.Opacity = 0;
        ResetAllHighlights();
    }

    private void StopDeckBlink()
    {
        blinking?.Stop();
        ShowDeckGlow(0);
    }

    private void ShowDeckGlow(float level)
    {
        blinkImage.Opacity = level;
        blinkImage.Node.Get<Group>()?.Opacity = level;
    }

    private IEnumerator BlinkDeck()
    {
        static bool IsDrawing() => State == RummyGameState.PlayerTurnDraw;

        do
        {
            yield return Wait.Seconds(PauseSeconds);
            for (var pulse = 0; pulse < DeckPulses && IsDrawing(); pulse++)
            {
                foreach (var step in Pulse(DeckFadeTime, ShowDeckGlow, RummySoundsController.Instance.PlayDeckBlink).TakeWhile(_ => IsDrawing()))
                    yield return step;
                ShowDeckGlow(0);
            }
        }
        while (IsDrawing());
    }

    private IEnumerator PulsePile()
    {
        yield return Wait.Seconds(DiscardHelpDelay);
        while (RummyModelManager.Instance.GetTable() is { HasPlayerTaken: true })
        {
            for (var pulse = 0; pulse < PilePulses; pulse++)
            {
                foreach (var step in Pulse(PileFadeTime, level => discardBlinkImage.Opacity = level, atTop: null))
                    yield return step;
            }
            yield return Wait.Seconds(PauseSeconds);
        }
    }

    /// <summary>One step for each frame of a rise and a fall.</summary>
    private IEnumerable<Wait> Pulse(float fadeTime, Action<float> show, Action? atTop)
    {
        foreach (var isRising in (bool[])[true, false])
        {
            for (var elapsed = 0d; elapsed < fadeTime; elapsed += Host.Time.GameStep)
            {
                var part = (float)(elapsed / fadeTime);
                show(isRising ? part : 1 - part);
                yield return Wait.Step;
            }
            if (isRising)
                atTop?.Invoke();
        }
        show(0);
    }
}
