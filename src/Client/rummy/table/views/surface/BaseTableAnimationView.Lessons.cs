using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

// What the tutorials need of the table.
public abstract partial class BaseTableAnimationView
{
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
            var type = Game.HasNewLessons ? GameController.FTUEType.PassNew : GameController.FTUEType.Pass;
            passTutorial = RummyOverlaysManager.Instance.ShowFTUEOverlay(type) as PassTutorialOverlay;
            if (passTutorial == null)
                return;
            passTutorial.Init(PassKnockView);
            HandView.ChangeSortingOrder(HandOrderOverTutorial);
            // The round may end before the opponent ever draws, and the hand must not lie over its result.
            passTutorial.OverrideCloseDelegate(() => HandView.ChangeSortingOrder(HandOrder));
        }
        else if (state is RummyGameState.OppoTurnDraw or RummyGameState.EndGame)
        {
            table.OnStateEnter -= StartPassTutorial;
            HidePassTutorial();
        }
    }

    public void HidePassTutorial()
    {
        if (passTutorial.IsAlive())
            passTutorial.Hide();
    }
}
