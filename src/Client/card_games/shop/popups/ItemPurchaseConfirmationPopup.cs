using System.Numerics;
using common;
using Engine;

namespace cardGames.views.popups;

/// <summary>Asks before an item is bought, or only shows for a moment that it is being bought.</summary>
public class ItemPurchaseConfirmationPopup : PopupBase
{
    private const double SecondsUntilAutoAccept = 3;

    private static readonly Vector2 sizeWithoutQuestion = new(1050, 400);

    private Engine.Timer? autoAccept;

    public Text m_desc_text = null!;
    public Node m_footer = null!;

    /// <summary>Runs at most once, and not after the popup has been closed without accepting.</summary>
    public Action? OnAccept { get; set; }

    /// <summary>The purchase goes through without the question.</summary>
    public bool AutoAccept { get; set; }

    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        if (!AutoAccept)
            return;
        m_desc_text.Content = "Processing purchase, please wait...";
        m_footer.Active = false;
        Node.Size = sizeWithoutQuestion;
        autoAccept ??= Delay(SecondsUntilAutoAccept, OnAcceptClick, Clock.Real);
    }

    public void OnAcceptClick()
    {
        if (IsDismissed)
            return;
        Leave();
        Host.Raise(OnAccept);
    }

    public override void CloseButtonClicked() => Leave();
}
