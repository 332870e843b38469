/*
 * Lies over the table and takes the pointer events itself, handing on to the table view those that
 * begin on the pile and pressing the pass button for a press on it. After a press, a release or
 * the end of a drag it looks at the table's state, and hides once the move is waiting for its
 * acknowledgement. Init must have run before the button can be pressed through it.
 */
using common;
using Engine;
using rummy.models;

namespace rummy.views;

/// <summary>Explains the choice at the opening card of Gin. Only the pile and the pass button can be used through it.</summary>
public sealed class PassTutorialOverlay : OverlayBase, IPress, IDrag
{
    public float fadeTime = .15f;
    public Group canvasGroup = null!;

    /// <summary>The bubble.</summary>
    public Node popup = null!;

    private TableAnimationsView? tableAnimationsView;
    private PassKnockButtonView? passKnockButtonView;
    /// <summary>
    /// Set at the end of a drag that still holds a card. The overlay has already faded out by then,
    /// so Close needs no fade of its own.
    /// </summary>
    private bool closeImmediate;
    private bool isShown;
    private bool isClosing;
    /// <summary>
    /// Remembers where the press began, because a release or a drag may be far from the pile when
    /// it is reported.
    /// </summary>
    private bool isPilePressed;

    public void Init(PassKnockButtonView passKnockButton)
    {
        passKnockButtonView = passKnockButton;
        Node.GetOrAdd<LessonSpots>().Init(tableAnimationsView!, sort: null, passKnockButton.Node, static () => null);
    }

    public override void Show(OverlaysManager manager, OverlayClosedDelegate? close_delegate)
    {
        base.Show(manager, close_delegate);
        AnimateMaskIn();
    }

    /// <summary>
    /// Can run again after HideOnGoingToBackground, which clears isShown, but not once closing has
    /// begun. The bubble grows for 0.3 seconds with the default fadeTime, twice as long as the
    /// fade.
    /// </summary>
    public void AnimateMaskIn()
    {
        if (isShown || isClosing)
            return;
        isShown = true;
        popup.Scale = default;
        AnimateTo(1, bubbleTime: 2 * fadeTime);
    }

    /// <summary>
    /// Makes the overlay invisible at once but doesn't close it. With isShown false, presses and
    /// releases do nothing until AnimateMaskIn runs again.
    /// </summary>
    public void HideOnGoingToBackground()
    {
        isShown = false;
        Node.CancelTweens();
        popup.Scale = default;
        canvasGroup.Opacity = 0;
    }

    /// <summary>Further calls do nothing.</summary>
    public void Hide()
    {
        if (!isClosing)
            m_manager?.HideOverlay(this);
    }

    public override void Close()
    {
        isClosing = true;
        isShown = false;
        // While it fades, the table is the player's again.
        Node.GetOrAdd<Group>().Blocks = false;
        if (closeImmediate)
        {
            base.Close();
            return;
        }
        AnimateTo(0, fadeTime);
        // The base closes only after the fade; until then isClosing keeps Hide from asking the
        // manager again.
        Delay(fadeTime, base.Close);
    }

    public bool OverPassKnockButton(PointerEvent eventData) => Node.Get<LessonSpots>()?.IsAtButton(LessonSpot.Action, eventData) == true;

    public void OnPointerDown(PointerEvent e)
    {
        isPilePressed = false;
        if (!isShown || tableAnimationsView is not { } table)
            return;
        isPilePressed = table.OverPileArea(e);
        if (isPilePressed)
            table.OnPointerDown(e);
        else if (OverPassKnockButton(e))
            passKnockButtonView!.Press();
        else
            table.ResetDrag();
        HideIfMoved();
    }

    public void OnPointerUp(PointerEvent e)
    {
        // A release that ends a drag is left to OnEndDrag, so the table doesn't get it twice.
        if (!isShown || !isPilePressed || e.IsDragging)
            return;
        tableAnimationsView!.OnPointerUp(e);
        HideIfMoved();
    }

    public void OnBeginDrag(PointerEvent e)
    {
        if (!isShown || !isPilePressed)
        {
            e.Pass();
            return;
        }
        tableAnimationsView!.OnBeginDrag(e);
        // Only the look fades here. isShown stays true, or OnEndDrag would ignore the drop.
        if (tableAnimationsView.draggedCard != null)
            AnimateTo(0, fadeTime);
    }

    public void OnDrag(PointerEvent e) => tableAnimationsView?.OnDrag(e);

    public void OnEndDrag(PointerEvent e)
    {
        if (!isShown || !isPilePressed)
            return;
        // Must be read before the release is passed on, since handling it may change draggedCard.
        closeImmediate = tableAnimationsView!.draggedCard != null;
        tableAnimationsView.OnPointerUp(e);
        tableAnimationsView.OnEndDrag(e);
        // A popup may have put the card back on the pile.
        if (!closeImmediate)
            AnimateTo(1, fadeTime);
        HideIfMoved();
    }

    protected override void OnCreated()
    {
        tableAnimationsView = TableAnimationsView.Instance;
        var background = BackgroundController.Instance;
        background.OnGoingToBackground += HideOnGoingToBackground;
        AtEnd(() => background.OnGoingToBackground -= HideOnGoingToBackground);
    }

    private void HideIfMoved()
    {
        if (tableAnimationsView!.GetTableModel.State == RummyGameState.WaitingForAck)
            Hide();
    }

    /// <summary>
    /// Running tweens are cancelled first, or a fade in and a fade out could pull at the same
    /// values.
    /// </summary>
    private void AnimateTo(float shown, double bubbleTime)
    {
        Node.CancelTweens();
        popup.ScaleTo(shown, bubbleTime);
        canvasGroup.FadeTo(shown, fadeTime);
    }
}
