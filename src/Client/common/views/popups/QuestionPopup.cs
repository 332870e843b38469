namespace common;

public sealed class QuestionPopup : YesNoPopup
{
    private const float Height = 665;

    public void SetTexts(string? title, string question_text, string yes_text, string no_text)
    {
        Node.Height = Height;
        Ask(title, question_text, yes_text, no_text);
    }
}
