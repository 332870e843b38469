using System.Collections;
using System.Globalization;
using System.Numerics;
using common;
using Engine;
using rummy.models;

namespace rummy.views;

/// <summary>Moves the lobby from one world to the next, by a flick or by the arrows. Distances are in pixels of the window.</summary>
[Element]
public sealed class StepSwipe : Component
{
    public enum Limit { First, Last, Between }

    private const float DEFAULT_MIN_SWIPE_DIST = 15;
    private const double MAX_SWIPE_TIME = .35;

    /// <summary>A pointer that moves sideways by fewer canvas units than this in a frame is resting.</summary>
    private const float Stillness = .1f;

    // A gesture is timed from its press only between these heights, of 1080 from the lower edge.
    private const float BandBottom = 110;
    private const float BandTop = 980;

    private float MIN_SWIPE_DIST;
    private int m_screen_index = 1;
    private bool m_enable_swipe;
    private double fingerStartTime;
    private Vector2 m_fingerStartPos;
    private Vector2 m_fingerCurrStartPos;
    private float previousX;
    private Action? m_button_delegate;
    private Routine? worldChange;

    /// <summary>How many worlds to the right the arrows have still to lead, since they were pressed faster than the worlds change. Negative to the left.</summary>
    private int stepsToGo;

    /// <summary>From then on the worlds are built anew before the player's eyes, as after a sign-in, and the new one stands at once.</summary>
    private bool hasEntered;

    public PageDots dots = null!;

    /// <summary>Switches gestures and immediate page switches off.</summary>
    public bool isAlwaysLocked;

    /// <summary>Gestures can then only be taps.</summary>
    public bool m_is_web_gl;

    /// <summary>Null while no lobby is loaded.</summary>
    public static StepSwipe? Instance => Singles.Find<StepSwipe>();

    /// <summary>Raised with the place of the current world among the others. A single world counts as the first.</summary>
    public event Action<Limit>? OnReachLimit;

    /// <summary>The index of the world view on screen, from 0.</summary>
    public int currentWorld { get; private set; }

    public bool tableSwitchInProgress => worldChange is { IsRunning: true };

    private List<WorldView> Views => Node.Get<LobbyMainPanelView>()!.worldViews;

    private bool IsLocked => isAlwaysLocked || PopupManager.Instance.IsPopupShown || OverlaysManager.Instance.IsOverlayShown;

    // The density is read each time, because the window can change its shape.
    private Vector2 Finger => Host.Input.Pointer.Position * Host.Density;

    private bool IsInTime => Host.Time.Game - fingerStartTime < MAX_SWIPE_TIME;

    /// <summary>What goes up or down is none, since the worlds lie side by side.</summary>
    private bool IsFlick => IsInTime && Finger - m_fingerCurrStartPos is var way && way.Length() > MIN_SWIPE_DIST && Math.Abs(way.X) > Math.Abs(way.Y);

    protected override void OnCreated() => Singles.Newest(this);

    /// <summary>Begins with new world views, and lets the one with this index enter.</summary>
    /// <param name="initialWorldIndex">Counted from 1.</param>
    public void UpdateNumberOfScreens(int numOfWorlds, int initialWorldIndex)
    {
        // The settings arrive during the login, when the lobby's scene is already there.
        var setting = LocalDataController.instance.GetSetting("LobbyMinSwipeDistance", "");
        MIN_SWIPE_DIST = float.TryParse(setting, NumberStyles.Float, CultureInfo.InvariantCulture, out var distance) ? distance : DEFAULT_MIN_SWIPE_DIST;

        worldChange?.Stop();
        stepsToGo = 0;
        m_screen_index = isAlwaysLocked ? RummyModelManager.Instance.InitalWorldId : initialWorldIndex;
        currentWorld = initialWorldIndex - 1;
        dots.SetCount(numOfWorlds);
        if (Views.ElementAtOrDefault(currentWorld)?.Animator is { } world)
        {
            if (hasEntered)
                world.Play("EntranceRight").Finish();
            else
                world.SetTrigger("EntranceRight");
            hasEntered = true;
        }
        ManageArrows();
    }

    /// <summary>Goes to the world view with this index, counted from 1, without a sound and whatever is locked.</summary>
    public void JumpTo(int screen)
    {
        if (screen - 1 == currentWorld || screen > Views.Count)
            return;
        ChangeWorld(screen - 1, left: true);
    }

    public void ManageArrows()
    {
        var limit = Limit.Between;
        if (currentWorld == 0)
            limit = Limit.First;
        else if (currentWorld == Views.Count - 1)
            limit = Limit.Last;
        dots.Light(currentWorld);
        Host.Raise(OnReachLimit, limit);
    }

    public void SideArrowsClicked(bool left)
    {
        var step = left ? -1 : 1;
        if (tableSwitchInProgress)
        {
            stepsToGo += step;
            return;
        }
        var next = currentWorld + step;
        if (PageView.InTransitionAnimation || next < 0 || next >= Views.Count)
            return;
        RummySoundsController.Instance.PlaySwish();
        ChangeWorld(next, left);
    }

    /// <param name="button_delegate">Runs if the gesture turns out to be a tap.</param>
    public void StartSwipe(Action? button_delegate = null)
    {
        if (IsLocked || PageView.InTransitionAnimation)
            return;
        m_button_delegate = button_delegate;
        m_enable_swipe = true;
        m_fingerStartPos = m_fingerCurrStartPos = Finger;
        previousX = Host.Input.Pointer.Position.X;
        var height = (1 - Host.Input.Pointer.Position.Y / Host.Root.Height) * Host.CanvasHeight;
        if (height is > BandBottom and < BandTop)
            fingerStartTime = Host.Time.Game;
    }

    /// <summary>Call it when a drag begins. While it is too short for a flick, or where there is no lobby, it is passed on, and so stays a click.</summary>
    public static void PassUnlessFlick(PointerEvent e)
    {
        if (Instance is not { } swipe || Vector2.Distance(e.Position, e.PressPosition) * swipe.Host.Density <= swipe.MIN_SWIPE_DIST)
            e.Pass();
    }

    /// <summary>Call it for every move of a drag. The action replaces that of the press, so null makes sure that a drag is no tap.</summary>
    public void OnFingerDrag(Action? onDragEndEvent)
    {
        if (!m_enable_swipe)
            return;
        m_button_delegate = onDragEndEvent;
        // The gesture stays open while it can still become a flick.
        if (IsFlick || !IsInTime)
            EndSwipe(dont_drag: false);
    }

    /// <param name="dont_drag">True ends the gesture without a change of world.</param>
    public void EndSwipe(bool dont_drag)
    {
        if (!m_enable_swipe)
            return;
        var onTap = m_button_delegate;
        m_enable_swipe = false;
        m_button_delegate = null;
        if (IsLocked || PageView.InTransitionAnimation || tableSwitchInProgress)
            return;
        if (IsFlick && !m_is_web_gl && !dont_drag)
            Flick(left: Finger.X > m_fingerStartPos.X != Host.RightToLeft);
        if (Host.Input.Pointer.MayClick && Vector2.Distance(Finger, m_fingerStartPos) < MIN_SWIPE_DIST)
            onTap?.Invoke();
    }

    /// <summary>A flick is timed and measured from where the pointer last rested.</summary>
    protected override void OnUpdate()
    {
        if (IsLocked)
            stepsToGo = 0;
        if (stepsToGo != 0 && !tableSwitchInProgress)
        {
            var left = stepsToGo < 0;
            stepsToGo += left ? 1 : -1;
            SideArrowsClicked(left);
        }
        if (!m_enable_swipe || m_is_web_gl || IsLocked)
            return;
        var x = Host.Input.Pointer.Position.X;
        if (Math.Abs(x - previousX) < Stillness)
        {
            fingerStartTime = Host.Time.Game;
            m_fingerCurrStartPos = Finger;
        }
        previousX = x;
    }

    // Only flicks move the screen index. It has a swish of its own, so a flick usually sounds twice.
    private void Flick(bool left)
    {
        SideArrowsClicked(left);
        var before = m_screen_index;
        m_screen_index = Math.Clamp(before + (left ? -1 : 1), 1, Math.Max(1, Views.Count));
        if (m_screen_index != before)
            RummySoundsController.Instance.PlaySwish();
    }

    /// <param name="left">To the world before, which lies to the right in languages that are written from there.</param>
    private void ChangeWorld(int next, bool left)
    {
        left ^= Host.RightToLeft;
        Views[currentWorld].Animator.SetTrigger(left ? "ExitLeft" : "ExitRight");
        currentWorld = next;
        worldChange?.Stop();
        worldChange = Run(Enter(Views[next].Animator, left ? "EntranceRight" : "EntranceLeft"));
        ManageArrows();
    }

    private static IEnumerator Enter(Animator world, string trigger)
    {
        world.SetTrigger(trigger);
        yield return Wait.Seconds(.2);
        while (world.Current is { IsRunning: true })
            yield return Wait.Seconds(.1);
    }
}
