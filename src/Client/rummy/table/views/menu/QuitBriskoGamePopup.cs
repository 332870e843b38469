using common;
using Engine;

namespace rummy.views;

/// <summary>Shows how long a quit in the opponent's turn must wait. The menu does the counting.</summary>
public sealed class QuitBriskoGamePopup : PopupBase
{
    public Text quittingInSecondsText = null!;

    public GameMenuView? GameMenuView { get; set; }

    public void ShowSeconds(int quitCounter) => quittingInSecondsText.Content = $"Quitting in <#FFFD00><size=130%>{quitCounter}</color></size> seconds";

    public void OnCancelBTN()
    {
        Leave();
        GameMenuView?.StopQuitCountdown();
    }

    public override void OnBackButtonClicked() => OnCancelBTN();

    protected override void OnCreated()
    {
        base.OnCreated();
        ShowSeconds(GameMenuView.QuitSeconds);
    }
}
