using cardGames;
using common;
using Gallery.table;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Gallery.rewards;

/// <summary>The end of a match, and the answers to a rematch.</summary>
public sealed class ModularEndGameOverlayScene : SampleTableScene
{
    private const long Prize = 4750;

    private static EndGameController Phases => EndGameController.Instance;

    private static ModularEndGameOverlay Screen => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>()!;

    public override void Build(Stage stage)
    {
        var table = new SampleTable(stage.Root);
        table.Refresh(GameState.GameOver, RummyGameState.EndGame);
        End(table.Model, EndAs.Win);
        stage.Step("Wait", () => stage.Host.Run(3));
        stage.Step("The player proposes", () => Phases.HandleRematchAnswer(0, accept: true));
        stage.Step("The opponent declines", () => Phases.HandleRematchAnswer(1, accept: false));
        stage.Step("A loss", () => End(table.Model, EndAs.Lose));
        stage.Step("A first game", () =>
        {
            ((RummyUser)RummyModelManager.Instance.GetUser()!).SetGamesPlayed(new(ginGames: 1, 0, 0));
            GameController.Instance.experimentFTUE = 12;
            End(table.Model, EndAs.Win);
        });
        stage.Step("Skip", () => Screen.Skip());
        stage.Step("A partner asks", () =>
        {
            Screen.EndGameUserControls.Init(client_won: false, rematchEnabled: false, partnerAgainEnabled: true, disableRematchForGamesPlayedCount: 0);
            Screen.PartnerInitiatedPartnerAgain(accept: true);
            Screen.StartPartnerAgainTimer(10);
        });
    }

    /// <summary>Does what the match controller does at the end of a match.</summary>
    public static void End(RummyTable table, EndAs endAs)
    {
        var store = RummyModelManager.Instance;
        var user = store.GetUser()!;
        OverlaysManager.Instance.HideAllOverlays();
        table.Score = endAs == EndAs.Win ? (112, 48) : (64, 103);
        table.GetPlayer(0)!.Score = table.Score.Client;
        table.GetPlayer(1)!.Score = table.Score.Opponent;
        store.TotalNumOfGames = 1;
        store.SetOldLevel(user.GetLevel());
        store.SetOldXP(user.GetXPInLevel());
        store.Old_threshold = user.GetLevelTotalXP();
        store.SaveLastProgress();
        var coins = endAs == EndAs.Win ? Prize : 0;
        user.Add_Coins(coins);
        Phases.InitAnswerContainer(2);
        Phases.InitializeEndGamePhases(endAs, xpPayout: 0, coins, c4pPayout: 0, null, null, null, null, null, null, startAsSkip: false);
    }
}
