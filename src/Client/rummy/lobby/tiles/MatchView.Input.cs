using Engine;

namespace rummy.views;

/// <summary>How a tile takes the pointer, and how it comes and goes with its page.</summary>
public sealed partial class MatchView : IPress, IDrag, IHover
{
    private const float HoverScale = 1.02f;
    private const float EntranceScale = 1.15f;
    private const float ExitScale = .97f;

    private Motion? transition;
    private Motion? hover;

    /// <summary>A mock is only a picture of a tile: it takes no input.</summary>
    public bool isMock;

    public MatchView() => OnMatchSelect += ConnectToTable;

    public event Action? OnMatchSelect;

    public bool isClickable { get; private set; } = true;

    private bool Reacts => isClickable && !isMock;

    private Group Opacity => Node.Get<Group>()!;

    /// <summary>Called by the tile's button, which makes it reachable by keys too. The engine reports no click after a drag.</summary>
    public void OnClick()
    {
        if (Reacts)
            Host.Raise(OnMatchSelect);
    }

    public void Show() => StandStill(shown: true);

    public void Hide() => StandStill(shown: false);

    public void FadeIn(double fadeTime, double delay)
    {
        StandStill(shown: false);
        Node.Scale = new(EntranceScale);
        transition = this.Sequence(fade => fade
            .Insert(delay, Node.ScaleTo(1, fadeTime, Ease.Back.Out))
            .Insert(delay, Opacity.FadeTo(1, fadeTime, Ease.Linear))).Then(() => isClickable = true);
    }

    public void FadeOut(double fadeTime, double delay)
    {
        StopMoving();
        isClickable = false;
        transition = this.Sequence(fade => fade
            .Insert(delay, Node.ScaleTo(ExitScale, fadeTime))
            .Insert(delay, Opacity.FadeTo(0, fadeTime)));
    }

    void IPress.OnPointerDown(PointerEvent e)
    {
        if (Reacts)
            StepSwipe.Instance?.StartSwipe();
    }

    void IDrag.OnBeginDrag(PointerEvent e) => StepSwipe.PassUnlessFlick(e);

    void IDrag.OnDrag(PointerEvent e)
    {
        if (Reacts)
            StepSwipe.Instance?.OnFingerDrag(null);
    }

    // A release only closes the gesture: a flick has already been taken by the drag, and a click must not also change the world.
    void IPress.OnPointerUp(PointerEvent e) => StepSwipe.Instance?.EndSwipe(dont_drag: true);

    void IHover.OnPointerEnter(PointerEvent e)
    {
        if (!isLocked)
            Hover(HoverScale, .15);
    }

    void IHover.OnPointerExit(PointerEvent e) => Hover(1, .075);

    private void Hover(float scale, double seconds)
    {
        if (!Reacts || PageView.InTransitionAnimation)
            return;
        hover?.Cancel();
        hover = Node.ScaleTo(scale, seconds);
    }

    private void StandStill(bool shown)
    {
        StopMoving();
        Node.Scale = new(1);
        Opacity.Opacity = shown ? 1 : 0;
        isClickable = shown;
    }

    private void StopMoving()
    {
        transition?.Cancel();
        hover?.Cancel();
    }
}
