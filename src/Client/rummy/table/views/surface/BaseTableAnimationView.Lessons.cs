using Engine;
using rummy.models;

namespace rummy.views;

// What the tutorials need of the table.
public abstract partial class BaseTableAnimationView
{
    private const int FirstExperimentWithNewPass = 12;
    private const int HandOrder = 101;
    private const int HandOrderOverTutorial = 20202;

    private PassTutorialOverlay? passTutorial;

    /// <summary>Presses the button that ends a round.</summary>
    public abstract void PressKnockFromTutorial(Node rect);

    /// <summary>Explains the choice at the opening card when the player first has it.</summary>
    public void ShowPassTutorial() => table.OnStateEnter += StartPassTutorial;

    public void StartPassTutorial(RummyGameState state)
    {
        if (state == RummyGameState.PlayerPass && table.GetRoundNumber() == 1 && PassKnockView != null)
        {
            passTutorial = PassTutorialOverlay.Open(isNew: Game.experimentFTUE >= FirstExperimentWithNewPass, PassKnockView);
            if (passTutorial != null)
                HandView.ChangeSortingOrder(HandOrderOverTutorial);
        }
        else if (state is RummyGameState.OppoTurnDraw or RummyGameState.EndGame)
        {
            table.OnStateEnter -= StartPassTutorial;
            if (passTutorial.IsAlive())
                passTutorial.Hide();
            HandView.ChangeSortingOrder(HandOrder);
        }
    }
}
