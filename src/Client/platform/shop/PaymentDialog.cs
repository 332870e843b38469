using Engine;

namespace platform;

/// <summary>Stands for the store's own payment dialog. It is no popup of the game: it lies above all of them, and above the waiting sign.</summary>
public sealed class PaymentDialog : PlatformWindow
{
    private Action? onPay;

    public Text m_package = null!;
    public Text m_price = null!;
    public Node m_buttons = null!;
    public Node m_waiting = null!;

    /// <summary>Hidden unless a developer may choose how the payment ends.</summary>
    public DropDown m_outcome = null!;

    /// <summary>Exactly one of the two actions runs. After Pay the dialog shows that it waits, until the caller destroys it.</summary>
    public void Show(string package, string price, Action pay, Action cancel)
    {
        m_package.Content = package;
        m_price.Content = price;
        onPay = pay;
        Open(() =>
        {
            if (onPay == null)
                return;
            onPay = null;
            Node.DestroyNow();
            cancel();
        });
    }

    public void OfferOutcomes(IReadOnlyList<string> outcomes)
    {
        m_outcome.Options = outcomes;
        m_outcome.Chosen = 0;
        m_outcome.Node.Active = true;
    }

    public void Pay()
    {
        var pay = onPay;
        onPay = null;
        m_buttons.Active = false;
        m_waiting.Active = true;
        pay?.Invoke();
    }
}
