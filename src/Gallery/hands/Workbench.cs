using Engine;

namespace Gallery.hands;

/// <summary>Where hands are tried out: dealt, typed or put together card by card.</summary>
[Element]
public sealed class Workbench : Component
{
    private bool isTyping;

    public ToggleGroup Games { get; set; } = null!;

    /// <summary>The hand as text.</summary>
    public TextField Codes { get; set; } = null!;

    /// <summary>Says what is wrong with what was typed.</summary>
    public Node Fault { get; set; } = null!;

    public Text FaultText { get; set; } = null!;

    /// <summary>The game that is open.</summary>
    public CardBench Bench => Games.Pages[Games.Chosen].Get<CardBench>()!;

    public void Deal() => Bench.Deal();

    /// <summary>As if somebody had typed it.</summary>
    public void Type(string hand) => Codes.Text = hand;

    protected override void OnStarted()
    {
        foreach (var page in Games.Pages)
            page.Get<CardBench>()!.Changed += ShowCodes;
        Codes.Changed += Read;
        Codes.Ended += EndTyping;
        Codes.Submitted += _ => Host.Input.Select(null);
        Games.Changed += _ => ShowCodes();
    }

    private void Read(string text)
    {
        if (isTyping)
            return;
        isTyping = true;
        var hand = HandText.Read(text, Host.Input.Selected == Codes.Entry.Node, out var fault);
        Complain(hand == null ? fault : Bench.Show(hand));
        isTyping = false;
    }

    /// <summary>What is wrong stays to be mended.</summary>
    private void EndTyping(string text)
    {
        Read(text);
        if (!Fault.Active)
            ShowCodes();
    }

    /// <summary>The text follows the hand, except while the hand follows the text.</summary>
    private void ShowCodes()
    {
        if (isTyping)
            return;
        isTyping = true;
        Codes.Text = HandText.Write(Bench.Hand);
        Complain("");
        isTyping = false;
    }

    private void Complain(string fault)
    {
        Fault.Active = fault != "";
        FaultText.Content = fault;
    }
}
