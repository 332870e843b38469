using Engine;

namespace common;

/// <summary>A message with up to three buttons. It grows with its text.</summary>
public sealed class GenericMessagePopup : AnswerPopup
{
    private const float Height = 665;
    private const float TextHeight = 400;
    private const float TopWithoutTitle = 60;

    public Node m_title_plate = null!;
    public Text m_title = null!;
    public Text m_subtitle = null!;
    public Text m_message = null!;

    /// <summary>The room in which the texts stand.</summary>
    public Node m_text_room = null!;

    /// <summary>As high as its texts.</summary>
    public Node m_texts = null!;
    public Node m_buttons = null!;
    public Button m_regular = null!;
    public Button m_CTA = null!;
    public Button m_quit = null!;

    public Action? Regular_Action { get; set; }

    /// <summary>Of the button that the player is meant to press.</summary>
    public Action? CTA_Action { get; set; }
    public Action? Quit_Action { get; set; }

    public void SetTexts(string? title, string messageText, string? regularButtonText, string? subTitleText, string? ctaBtnText, string? quitBtnText)
    {
        SetTitle(m_title, m_title_plate, title);
        if (title == null)
            m_text_room.SetTop(TopWithoutTitle);
        m_subtitle.Node.Active = subTitleText != null;
        m_subtitle.Content = subTitleText ?? "";
        m_message.Content = messageText;
        Node.Height = Height + Math.Max(0, m_texts.Height - TextHeight);
        ManageButtons(regularButtonText, ctaBtnText, quitBtnText);
    }

    public void OnRegularButtonClicked() => Answer(Regular_Action);

    public void OnCTAButtonClicked() => Answer(CTA_Action);

    public void OnQuitButtonClicked() => Answer(Quit_Action);

    /// <summary>Closes without an answer.</summary>
    public override void OnBackButtonClicked() => Leave();

    private void ManageButtons(string? regularBtnText, string? ctaBtnText, string? quitBtnText)
    {
        (Button, string?)[] buttons = [(m_regular, regularBtnText), (m_CTA, ctaBtnText), (m_quit, quitBtnText)];
        foreach (var (button, text) in buttons)
        {
            button.Node.Active = !text.IsNullOrEmpty();
            button.Caption = text ?? "";
        }
        m_buttons.Active = buttons.Any(button => button.Item1.Node.Active);
    }
}
