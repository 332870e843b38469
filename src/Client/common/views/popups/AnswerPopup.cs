using Engine;

namespace common;

/// <summary>A popup that one click answers: the buttons of which only the first click counts.</summary>
public abstract class AnswerPopup : PopupBase
{
    private bool isClicking;

    /// <summary>It lies above the stack, and whoever opened it takes it away.</summary>
    public bool IsOverPopups { get; set; }

    protected void Answer(Action? action)
    {
        if (isClicking)
            return;
        isClicking = true;
        Host.Raise(action);
        if (!IsOverPopups)
            Leave();
    }

    protected static void SetTitle(Text label, Node plate, string? title)
    {
        plate.Active = title != null;
        label.Content = title ?? "";
    }
}
