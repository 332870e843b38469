using Engine;

namespace common;

/// <summary>Asks something with two answers. The back key means yes: that is the safe one, such as "Stay".</summary>
public abstract class YesNoPopup : AnswerPopup
{
    public Node m_title_plate = null!;
    public Text m_title = null!;
    public Text m_question = null!;
    public Button m_yes = null!;
    public Button m_no = null!;

    public Action? Yes_action { get; set; }
    public Action? No_action { get; set; }

    public void SetTitle(string? title) => SetTitle(m_title, m_title_plate, title);

    public void YesButtonClicked() => Answer(Yes_action);

    public void NoButtonClicked() => Answer(No_action);

    public override void OnBackButtonClicked() => YesButtonClicked();

    protected void Ask(string? title, string question, string yes, string no)
    {
        SetTitle(title);
        m_question.Content = question;
        m_yes.Caption = yes;
        m_no.Caption = no;
    }
}
