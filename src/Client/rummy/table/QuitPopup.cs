using common;

namespace cardGames.views.popups;

/// <summary>Shows what a quit costs, and asks. The back key means "Stay".</summary>
public abstract class QuitPopup : AnswerPopup
{
    protected Action? onStayClicked { get; set; }

    protected Action? onQuitClicked { get; set; }

    public void StayClicked() => Answer(onStayClicked);

    public void QuitClicked() => Answer(onQuitClicked);

    public override void OnBackButtonClicked() => StayClicked();
}
