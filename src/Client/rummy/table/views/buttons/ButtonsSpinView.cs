using common;
using Engine;
using rummy.controllers;

namespace rummy.views;

/// <summary>The sort, hunt and going-out buttons, which share one place. Its clips spin one into the other.</summary>
[Element]
public class ButtonsSpinView : Component
{
    private const float FadeForHuntTime = .8f;
    private const string SortClip = "Sort";

    public Button btnHunt = null!;
    public Button btnGoingOut = null!;
    public SortButtonView? SortButtonView;
    public Node? buttonArea;
    public Node? tutorialGoOutHint;
    public Node? tutorialHuntHint;
    public Text? huntText;
    public Text? goingOutText;

    public bool isHuntButtonOn { get; private set; }

    public bool isGoingOuttButtonOn { get; private set; }

    public bool IsAnyButtonOn => isHuntButtonOn || isGoingOuttButtonOn;

    private static TableAnimationsViewRummy51? Controller => TableAnimationsViewRummy51.Instance;

    private Animator animator => Node.Get<Animator>() ?? throw new InvalidOperationException($"{this} has no clips.");

    /// <summary>Both buttons start the same sequence, which finds out for itself whether it is a hunt.</summary>
    public void OnButtonClicked(Button button)
    {
        // The last card may be on its way to the pile, or the pointer may carry a piece while the button is pressed by keyboard.
        if (GameController.Instance.IsInReconnect || Controller is not { isInUndoPhase: false, isDragging: false, HandView.NumOfCardsInHand: > 0 } controller)
            return;
        animator.Finish();
        button.Reacts = false;
        button.Node.GetOrAdd<Group>().FadeTo(0, FadeForHuntTime);
        controller.FadeOutElementsForHunt(isFadeOut: true, FadeForHuntTime);
        controller.Hunt();
    }

    public void SetHuntButton(bool state)
    {
        if (isHuntButtonOn == state || TableAnimationsViewRummy51.IsGoingOut)
            return;
        isHuntButtonOn = state;
        Spin(btnHunt, state, state ? "Best Sort To Hunt" : "Hunt To Best Sort", RummySoundsController.Instance.PlayShowHuntButton);
    }

    public void SetGoingOutButton(bool state)
    {
        if (isGoingOuttButtonOn == state || TableAnimationsViewRummy51.IsGoingOut)
            return;
        isGoingOuttButtonOn = state;
        Spin(btnGoingOut, state, state ? "Best Sort To GoingOut" : "GoingOut To Sort", RummySoundsController.Instance.PlayShowGoingOutButton);
    }

    /// <summary>Called by the clips at the end of a spin.</summary>
    public void OnAnimationDone()
    {
        btnHunt.Reacts = btnGoingOut.Reacts = true;
        SetSortButtonInteractability(true);
        Rummy51HandView.Instance?.DetectMelds();
    }

    /// <summary>Shows the sort button without a spin, and looks at the hand anew.</summary>
    public void ResetHuntSortButton()
    {
        SetAnimatorEnabled(true);
        ResetsBtnSpinAnimatorState();
        OnAnimationDone();
    }

    public void ResetsBtnSpinAnimatorState()
    {
        isHuntButtonOn = isGoingOuttButtonOn = false;
        animator.Play(SortClip);
    }

    public void FadeInGoingOutButton(float fadeTime) => btnGoingOut.Node.GetOrAdd<Group>().FadeTo(1, fadeTime);

    public void SetAnimatorEnabled(bool state) => animator.Enabled = state;

    public void SetSortButton(bool state) => SortButtonView?.Node.Active = state;

    public void SetSortButtonInteractability(bool interactable) => SortButtonView?.SetInteractability(interactable);

    public Group? GetSortButtonCanvas() => SortButtonView?.Node.GetOrAdd<Group>();

    public Node? GetSortButtonForTutorial() => SortButtonView?.Node;

    public void TurnOnTutorialHint()
    {
        tutorialGoOutHint?.Active = true;
        tutorialHuntHint?.Active = true;
    }

    protected override void OnCreated()
    {
        var settings = LocalDataController.instance;
        huntText?.Content = settings.GetSetting("HuntButtonText", huntText.Content);
        goingOutText?.Content = settings.GetSetting("GoingOutButtonText", goingOutText.Content);
        btnHunt.Clicked += () => OnButtonClicked(btnHunt);
        btnGoingOut.Clicked += () => OnButtonClicked(btnGoingOut);
    }

    private void Spin(Button button, bool isOffered, string clip, Action playOfferSound)
    {
        if (isOffered)
        {
            SetSortButtonInteractability(false);
            playOfferSound();
        }
        else
        {
            button.Reacts = false;
        }
        animator.Play(clip);
    }
}
