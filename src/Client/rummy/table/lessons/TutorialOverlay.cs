using common;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>What a lesson shows over the table: the darkening, a hint for each step, and the buttons to skip and to mute.</summary>
public sealed partial class TutorialOverlay : OverlayBase
{
    /// <summary>What the funnel is told of a skip before the first step.</summary>
    private const int StepOfEarlySkip = 17;

    /// <summary>The first five index <see cref="masks"/>. <see cref="None"/> darkens everything a little, <see cref="All"/> nothing.</summary>
    public enum TableVisibility { PickUpAndDiscard = 0, BestSort = 1, Draw = 2, PassKnock = 3, Delay = 4, None = 5, All = 6 }

    public float obscuringAlpha = .5f;
    public float fadeTime = .15f;

    /// <summary>Its opacity is the darkening.</summary>
    public Group canvasGroup = null!;

    public LessonShade maskObject = null!;
    public List<LessonMask> masks = [];

    /// <summary>Covers the table, and takes the pointer for the gate.</summary>
    public TouchArea gate = null!;

    /// <summary>Its children are the hints, by step id.</summary>
    public Node hints = null!;

    public Node? sortStepAnimation;
    public Node skipTutorialButton = null!;
    public SoundSource audioSource = null!;
    public Picture muteBTN = null!;

    [Names(ContentKind.Picture)]
    public string mute = "icon-sound";

    [Names(ContentKind.Picture)]
    public string unmute = "icon-sound-off";

    /// <summary>The table has a gate of its own, so the overlay takes no input but that of its buttons.</summary>
    public bool alwaysAllowInteractions;

    private Action? onSkipTutorial;
    private Tween? fade;

    /// <summary>Null where the template is opened without a table.</summary>
    public BaseTableAnimationView? tableAnimationsView { get; private set; }

    /// <summary>Null before <see cref="Init"/>.</summary>
    public TutorialController? tutorialController { get; private set; }

    public TableVisibility currentMask { get; private set; } = TableVisibility.All;

    public Node? GetSortButton { get; private set; }

    public Node? GetGoOutButton { get; private set; }

    private Node? meldAreaRect { get; set; }

    private IReadOnlyList<Node> animationSteps => hints.Children;

    private static bool IsSilent => StateController.Instance.GetSFXSetting() == 0;

    public void Init(TutorialController ginTutorialController, Node? sortButton, Node? passKnockButton, Node? meldArea, bool showSkipTutorial, Action? onSkipTutorial)
    {
        tutorialController = ginTutorialController;
        GetSortButton = sortButton;
        GetGoOutButton = passKnockButton;
        meldAreaRect = meldArea;
        skipTutorialButton.Active = showSkipTutorial;
        this.onSkipTutorial = onSkipTutorial;
        TableBannerView.Instance?.ShowsPanels = false;
        Node.GetOrAdd<LessonSpots>().Init(ginTutorialController.View, sortButton, passKnockButton, () => ginTutorialController.currentStep);
        PassRaycast(alwaysAllowInteractions);
    }

    public void SwitchMask(TableVisibility tableVisibilty)
    {
        LoggerController.Write("set visibility " + tableVisibilty);
        if (tableVisibilty == currentMask)
            return;
        currentMask = tableVisibilty;
        if (tableVisibilty == TableVisibility.All)
            FadeTo(0);
        else if (tableVisibilty == TableVisibility.None)
            Darken(LessonSpot.None, obscuringAlpha);
        else if (masks.ElementAtOrDefault((int)tableVisibilty) is { } mask)
            Darken(mask.spot, 1, mask.second);
    }

    public void PlayAnimation(int stepId)
    {
        if (stepId >= animationSteps.Count)
            LoggerController.Error("No animation set for this stage");
        if (HintOf(stepId) is not { } hint)
            return;
        hint.Active = true;
        // A hint that carries a tile has no gesture of its own: the table moves its hand.
        if (hint.GetBelow<LessonPointer>()?.Node.Get<Animator>() is { } gesture)
        {
            gesture.SetTrigger("Mobile");
            gesture.Node.Get<AnimationCallback>()?.Init(() => tutorialController?.OnAnimationDone(), andRemove: false);
        }
        audioSource.Play();
    }

    public void StopAnimation(int stepId)
    {
        if (stepId == TutorialStep.NoHint)
            return;
        if (tutorialController?.TutorialTable.SortStep is > 0 and var sortStep)
            HintOf(sortStep)?.Active = false;
        HintOf(stepId)?.Active = false;
    }

    public void StopCurrentAnimation() => HintOf(tutorialController?.TutorialTable.GetCurrentStep ?? TutorialStep.NoHint)?.Active = false;

    public void PassRaycast(bool isPass)
    {
        gate.Touchable = !isPass;
        if (isPass)
            m_manager?.PassRayCasting();
        else
            m_manager?.BlockRayCasting();
    }

    public bool IaAlwaysAllowInteractions() => alwaysAllowInteractions;

    public bool HasExternalSortStep() => sortStepAnimation != null;

    public void HideSkipButton() => skipTutorialButton.Active = false;

    public void OnSkipTutorialClicked()
    {
        if (tutorialController is not { IsOver: false } lesson)
            return;
        GameController.SendExtendedFunnelEvent(GameController.FunnelStep.SkipTutorial, lesson.currentStep?.stepId ?? StepOfEarlySkip);
        lesson.SkipTutorial();
        onSkipTutorial?.Invoke();
    }

    public void Mute()
    {
        var volume = IsSilent ? 1 : 0;
        StateController.Instance.SaveMusic(volume);
        StateController.Instance.SaveSFX(volume);
        SoundsController.Instance.ChannelAdjustment(music_channel: true, volume);
        SoundsController.Instance.ChannelAdjustment(music_channel: false, volume);
        FollowVolume();
    }

    /// <summary>Called by the controller when the lesson is over.</summary>
    public void Leave()
    {
        gesture?.Abort(tableAnimationsView!);
        gesture = null;
        SwitchMask(TableVisibility.All);
        // The layer opens by itself only when its last overlay has gone.
        PassRaycast(true);
        m_manager?.HideOverlay(this);
    }

    /// <summary>The layer can close the overlay without asking the lesson, as for a rematch.</summary>
    public override void Close()
    {
        base.Close();
        tutorialController?.SkipTutorial();
    }

    protected override void OnCreated()
    {
        tableAnimationsView = BaseTableAnimationView.Instance;
        FollowVolume();
    }

    protected override void OnDestroyed()
    {
        tutorialController?.Detach();
        TableBannerView.Instance?.ShowsPanels = true;
    }

    private Node? HintOf(int stepId) => stepId == TutorialStep.SeparateSortHint ? sortStepAnimation : animationSteps.ElementAtOrDefault(stepId);

    private void Darken(LessonSpot spot, float opacity, LessonSpot second = LessonSpot.None)
    {
        maskObject.spot = spot;
        maskObject.second = second;
        FadeTo(opacity);
    }

    private void FadeTo(float opacity)
    {
        fade?.Cancel();
        fade = canvasGroup.FadeTo(opacity, fadeTime);
    }

    private void FollowVolume()
    {
        audioSource.Volume = StateController.Instance.GetSFXSetting();
        muteBTN.Art = IsSilent ? unmute : mute;
    }
}

/// <summary>The places that one kind of step leaves in the light.</summary>
public sealed class LessonMask
{
    public LessonSpot spot;
    public LessonSpot second;
}

/// <summary>The overlay of one lesson. All three games have a <see cref="GameController.FTUEType.FirstGame"/>, so the entry names its game too.</summary>
public sealed class TutorialOverlayEntry
{
    public GameType game;
    public GameController.FTUEType ftueType;
    public Template tutorialOverlay = null!;
}
