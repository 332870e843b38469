using System.Numerics;
using Engine;
using rummy.controllers;

namespace common;

/// <summary>
/// A popup on the stack of a <see cref="PopupManager"/>. It opens and closes with a movement, once each time it is shown;
/// a node named "CloseButton" and the back key are led to it.
/// </summary>
[Element]
public abstract class PopupBase : Component
{
    private const double CloseTime = .25;
    private const float Sinking = 10;

    /// <summary>A higher popup that swings as it opens would leave the screen with its title.</summary>
    private const float HighestThatSwings = 880;

    /// <summary>In seconds: a popup whose pictures take longer is shown without them.</summary>
    private const double LongestWaitForPictures = .5;

    private readonly List<Node> ParticleList = [];
    private readonly List<Animator> AnimatorsList = [];
    private Group m_group = null!;
    private Motion? movement;
    private int depth = Depths.Popup;

    /// <summary>Without it the popup is there at once.</summary>
    public bool playIntroAnim = true;

    /// <summary>
    /// Heard when it opens, in place of the sound of all popups; "" if its own animation brings one. When it comes back from under another one it sounds like them.
    /// </summary>
    [Names(ContentKind.Cue)]
    public string? openingSound;

    /// <summary>Runs each time the popup has closed, also when another one covers it.</summary>
    public PopupClosedDelegate? Close_delegate { get; set; }

    /// <summary>Its drawing order in the window, against the overlays too; never below <see cref="Depths.Popup"/>.</summary>
    public virtual int Depth => depth;

    /// <summary>Only the next popup about the connection takes its place. Any other covers it, whatever its <see cref="AddMode"/>.</summary>
    public virtual bool IsAboutConnection => false;

    /// <summary>Most popups end with the scene in which they were shown. This one goes on over the next.</summary>
    public bool OutlastsScene { get; set; }

    /// <summary>The id of the match in the middle of which it was opened; null for most.</summary>
    public string? Match { get; private set; }

    /// <summary>From the beginning of its closing until its end. Its buttons do nothing meanwhile.</summary>
    public bool IsClosing
    {
        get;
        internal set
        {
            field = value;
            m_group.Reacts = !value;
        }
    }

    protected PopupManager? m_manager { get; private set; }

    /// <summary>It was closed for good, not just covered.</summary>
    internal bool IsDismissed { get; set; }

    internal Group Group => m_group;

    protected override void OnCreated()
    {
        m_group = Node.GetOrAdd<Group>();
        Match = Singles.Find<PopupTiming>()?.RunningMatch;
    }

    protected override void OnStarted()
    {
        if (Node.Find("CloseButton")?.Get<Button>() is { } button)
            button.Clicked += CloseButtonClicked;
    }

    /// <summary>For the stack.</summary>
    public virtual void Show(PopupManager manager)
    {
        Node.Scale = new(1);
        AndroidBackButtonListener.Instance.BackButtonClicked += OnBackButtonClicked;
        SetPopupManager(manager);
        Node.Active = true;
        // Its texts would stand there before the plate on which they are written.
        m_group.AppearsWhole = true;
        Delay(LongestWaitForPictures, () => m_group.AppearsWhole = false, Clock.Real);
        if (playIntroAnim)
        {
            PlayOpenAnimation();
            return;
        }
        m_group.Opacity = 1;
        OnEnterAnimDone();
    }

    public virtual void PlayOpenAnimation()
    {
        movement?.Cancel();
        m_group.Opacity = 0;
        Node.Scale = new(0);
        movement = Node.Sequence(opening => opening
            .Insert(.05, Node.ScaleTo(1, .5, Node.Height > HighestThatSwings ? Ease.Cubic.Out : Ease.Back.Out))
            .Insert(.1, m_group.FadeTo(1, .3, Ease.Expo.Out))).Then(OnEnterAnimDone);
    }

    public virtual void OnBackButtonClicked() => CloseButtonClicked();

    public virtual void OnEnterAnimDone()
    {
        ParticleList.Where(emitter => emitter.IsAlive()).Each(emitter => emitter.Active = true);
        AnimatorsList.Each(animator => animator.Enabled = true);
        ParticleList.Clear();
        AnimatorsList.Clear();
    }

    /// <summary>For the stack. Whoever wants a popup closed tells the stack: <see cref="PopupManager.HidePopup(PopupBase)"/>.</summary>
    public virtual void Close()
    {
        if (IsClosing)
            return;
        IsClosing = true;
        HideAllParticles();
        Singles.Find<AndroidBackButtonListener>()?.BackButtonClicked -= OnBackButtonClicked;
        PlayCloseAnimation();
    }

    /// <summary>Stops what moves or sparkles; it goes on when the popup is shown again.</summary>
    public virtual void HideAllParticles()
    {
        // The lists are added to: a popup can be covered again before its opening has started what the last cover stopped.
        AnimatorsList.AddRange(Node.AllBelow<Animator>(onlyActive: true).Where(animator => animator.Enabled));
        AnimatorsList.Each(animator => animator.Enabled = false);
        ParticleList.AddRange(Node.AllBelow<Particles>(onlyActive: true).Select(particles => particles.Node));
        ParticleList.Each(emitter => emitter.Active = false);
    }

    public virtual void PlayCloseAnimation() => FadeOut(OnExitAnimDone);

    /// <summary>The popup was hidden without being closed.</summary>
    public virtual void onDisactivePopupAction() { }

    /// <summary>The popup can't be seen any more.</summary>
    public virtual void OnExitAnimDone()
    {
        Host.Guard(() => Close_delegate?.Invoke(), this, "what follows a popup");
        m_manager?.OnPopupClosed(this);
    }

    public virtual void CloseButtonClicked() { }

    /// <summary>From the middle of the screen.</summary>
    public virtual Vector2 GetPosition() => default;

    /// <summary>How much of the screen's light the popup takes away, from 0 to 1.</summary>
    public virtual float GetBGDarkness() => .8f;

    public virtual bool IsOverlayPopup() => false;

    /// <param name="depth">One of the <see cref="Depths"/>; 0 for the usual one.</param>
    public void SetDepth(int depth)
    {
        this.depth = Math.Max(depth, Depths.Popup);
        m_manager?.TakeDepthOfShownPopup();
    }

    public void SetPopupManager(PopupManager manager) => m_manager = manager;

    public void UpdatePopupAlpha(float value) => m_group.Opacity = value;

    /// <summary>Brings back what <see cref="PopupManager.HidePopUpWithoutRemoving"/> hid.</summary>
    public void PlayShowAnimationForHiddenPopup()
    {
        if (IsClosing)
            return;
        Node.Active = true;
        PlayOpenAnimation();
    }

    public void PlayCloseAnimationWithoutCloseDelegate()
    {
        // The stack waits for the end of a closing: no other movement may cut it off.
        if (IsClosing)
            return;
        HideAllParticles();
        FadeOut(DisactivePopup);
    }

    public void DisactivePopup()
    {
        Node.Active = false;
        Node.Position = default;
        onDisactivePopupAction();
    }

    /// <summary>Closes this popup, wherever it lies.</summary>
    protected void Leave() => m_manager?.HidePopup(this);

    /// <summary>Makes an opening of the popup's own the movement that a closing cuts off.</summary>
    protected void Move(Motion opening)
    {
        movement?.Cancel();
        movement = opening;
    }

    /// <summary>An opening for popups that fill the screen: growing, they would reach beyond it.</summary>
    protected void FadeIn(double seconds, double delay = 0)
    {
        m_group.Opacity = 0;
        Move(m_group.FadeTo(1, seconds, delay: delay).Then(OnEnterAnimDone));
    }

    protected override void OnDisabled() => Singles.Find<AndroidBackButtonListener>()?.BackButtonClicked -= OnBackButtonClicked;

    private void FadeOut(Action then)
    {
        movement?.Cancel();
        movement = Node.Sequence(closing => closing
            .Append(Node.MoveYBy(Sinking, CloseTime, Ease.Cubic.Out))
            .Join(m_group.FadeTo(0, CloseTime, Ease.Cubic.Out))).Then(then);
    }
}
