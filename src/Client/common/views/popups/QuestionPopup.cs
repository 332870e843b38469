using Engine;

namespace common;

/// <summary>Asks something with two answers. The back key means yes: that is the safe one, such as "Stay".</summary>
public sealed class QuestionPopup : AnswerPopup
{
    private const float Height = 665;

    public Node m_title_plate = null!;
    public Text m_title = null!;
    public Text m_question = null!;
    public Button m_yes = null!;
    public Button m_no = null!;

    public Action? Yes_action { get; set; }
    public Action? No_action { get; set; }

    public void SetTexts(string? title, string question_text, string yes_text, string no_text)
    {
        Node.Height = Height;
        SetTitle(title);
        m_question.Content = question_text;
        m_yes.Caption = yes_text;
        m_no.Caption = no_text;
    }

    public void SetTitle(string? title) => SetTitle(m_title, m_title_plate, title);

    public void YesButtonClicked() => Answer(Yes_action);

    public void NoButtonClicked() => Answer(No_action);

    public override void OnBackButtonClicked() => YesButtonClicked();
}
