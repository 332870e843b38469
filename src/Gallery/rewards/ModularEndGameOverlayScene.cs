/*
 * Shows the end screen of a match at a sample table and plays the answers that can follow. Build
 * puts the table in its final state, and SampleEnd fills and opens the screen. The later steps act
 * on that screen or open a new one for the same table.
 */
using cardGames;
using Gallery.table;
using rummy.controllers;
using rummy.models;

namespace Gallery.rewards;

/// <summary>The end of a match, and the answers to a rematch.</summary>
public sealed class ModularEndGameOverlayScene : SampleTableScene
{
    private static EndGameController Phases => EndGameController.Instance;

    public override void Build(Stage stage)
    {
        var table = new SampleTable(stage.Root);
        table.Refresh(GameState.GameOver, RummyGameState.EndGame);
        new SampleEnd(EndAs.Win).Show(table.Model);
        stage.Step("Wait", () => stage.Host.Run(6));
        // Player 0 is the client and 1 the opponent.
        stage.Step("The player proposes", () => Phases.HandleRematchAnswer(0, accept: true));
        stage.Step("The opponent declines", () => Phases.HandleRematchAnswer(1, accept: false));
        stage.Step("A loss", () => new SampleEnd(EndAs.Lose).Show(table.Model));
        stage.Step("A first game", () =>
        {
            ((RummyUser)RummyModelManager.Instance.GetUser()!).SetGamesPlayed(new(ginGames: 1, 0, 0));
            // Games, experiment and buy-in are set before Show, which reckons the coins from the
            // buy-in. They stay changed for later steps.
            GameController.Instance.experimentFTUE = 12;
            ((RummySitAndGoMatch)table.Model.RummyMatch!).Buy_in = GameController.ALLOWED_FTUE_BUY_IN;
            new SampleEnd(EndAs.Win).Show(table.Model);
        });
        stage.Step("Skip", () => SampleEnd.Screen.Skip());
        stage.Step("A partner asks", () =>
        {
            // Swaps the rematch for the partner's offer before the partner's answer comes.
            SampleEnd.Screen.EndGameUserControls.Init(client_won: false, rematchEnabled: false, partnerAgainEnabled: true, disableRematchForGamesPlayedCount: 0);
            SampleEnd.Screen.PartnerInitiatedPartnerAgain(accept: true);
            SampleEnd.Screen.StartPartnerAgainTimer(10);
        });
    }
}
