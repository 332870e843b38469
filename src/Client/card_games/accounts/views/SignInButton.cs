using Engine;

namespace common;

/// <summary>A button that signs in or out, and shows a spinner in the place of its text while that takes.</summary>
[Element]
public abstract class SignInButton : Component
{
    public const string SIGN_OUT_TEXT = "Sign Out";

    private const float IndicatorSize = 56;

    private Node? waitingIndicator;

    public bool Interactable
    {
        get => Button.Reacts;
        set
        {
            Button.Reacts = value;
            ViewUtils.EnableDisableButtonText(Button);
        }
    }

    protected Button Button => Node.Get<Button>() ?? throw new InvalidOperationException($"{this} needs a Button on its node.");

    protected void Show(string text, bool isWaiting)
    {
        Button.Caption = text;
        Button.Label?.Node.Active = !isWaiting;
        Interactable = !isWaiting;
        if (isWaiting && waitingIndicator == null)
        {
            waitingIndicator = PopupManager.Instance.Loader.Open(Node);
            waitingIndicator.Size = new(IndicatorSize);
        }
        waitingIndicator?.Active = isWaiting;
    }
}
