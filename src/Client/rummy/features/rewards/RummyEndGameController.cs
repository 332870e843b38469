/*
 * Queues what follows a finished match as phases, in the order of the Add calls, and starts them
 * on the next frame. InitializeEndGamePhases first works out the awards, because they decide which
 * overlay is fetched, and the phases then play on that overlay. The last phase gives control back
 * to the player, whose choice leads to RematchClicked, NewMatch or ReturnToLobby. Those three work
 * on the shared GameController, not on the overlay.
 */
using cardGames;
using cardGames.models;
using cardGames.models.contests;
using cardGames.quests.models;
using cardGames.topicals.models;
using common;
using common.models;
using common.utils;
using rummy.models;
using rummy.views;

namespace rummy.controllers;

/// <summary>Builds the twelve phases at the end of a rummy match, and leads from the end screen to a rematch, a new game or the lobby.</summary>
public sealed partial class RummyEndGameController : EndGameController
{
    /// <summary>Outside Gin, a player is offered no rematch in his first matches.</summary>
    private const int GamesWithoutRematch = 3;

    private static GameController Match => GameController.Instance;

    private static RummyTable Table => Match.currentTable ?? throw new InvalidOperationException("A match has ended, but there is no table.");

    /// <summary>
    /// Must run while the table still exists, as the score and the game type are read from it;
    /// without a table the Table property throws.
    /// </summary>
    public override void InitializeEndGamePhases(EndAs endAs, long xpPayout, long totalCoinsPayout, long c4pPayout, EndGamePiggyData? endGamePiggyData,
        LevelData? levelUp, Contest? contest, Quest? quest, Topical? topical, MissionEndGameExtraData? missionEndGameExtraData, bool startAsSkip)
    {
        // A match may report its end twice.
        if (OverlaysManager.Instance.IsOverlayOfTypeActiveInHierarchy<ModularEndGameOverlay>())
            return;
        // The caller's startAsSkip is not used: the base is given false.
        base.InitializeEndGamePhases(endAs, xpPayout, totalCoinsPayout, c4pPayout, endGamePiggyData, levelUp, contest, quest, topical, missionEndGameExtraData, startAsSkip: false);
        var awards = AwardsFor(endAs, xpPayout, totalCoinsPayout, c4pPayout);
        var outcome = RummyOverlaysManager.Instance.GetModularEndGame(endAs, isKavrelsMatch: awards.KavrelsData != null, Table.Score);
        ShowSkipButton = outcome.EnableSkipButton;
        // The skip button itself shows the outcome.
        AddPhase(outcome.Play, skipAction: () => { });
        AddKindSummaryPhase(outcome, awards);
        AddAwardingPhase(outcome, awards);
        AddPiggyPhase(outcome);
        AddLevelUpPhase(outcome, levelUp);
        AddAdHocMissionsPhase(missionEndGameExtraData);
        AddPhase(UnlockContent);
        AddContestPhase(outcome, contest);
        AddQuestPhase(outcome, quest);
        AddPhase(HandleMissionProgress);
        AddTopicalPhase(outcome);
        AddPhase(ReturnControl);
        // The count is 0 for Gin and 3 for the other games. RummyMatch must be set by now.
        outcome.EndGameUserControls.Init(endAs.IsWin(), rematchEnabled: true, partnerAgainEnabled: false,
            disableRematchForGamesPlayedCount: Table.RummyMatch!.GameType == GameType.Gin ? 0 : GamesWithoutRematch);
        // The wait of a frame lets the overlay be set up first.
        InvokingUtils.InvokeNextFrame(PlayCurrentPhase, outcome);

        void ReturnControl(Action done)
        {
            outcome.ReturnControlToUser(showContestsButton: contest != null, partnerAgainEnabled: false);
            done();
        }
    }

    public override bool VerifyCloseMenuPanel()
    {
        // The result tells whether a menu was found, not whether it was open.
        var menu = TableView.Instance?.Node.GetBelow<GameMenuView>();
        menu?.CloseMenuPanel(false);
        return menu != null;
    }

    public override void RefreshTable() => RummyGTFactory.Instance?.GetAnimationView()?.HideAndDestroyToRefresh(hideAndDestroyEverything: false);

    public override void NewMatch()
    {
        // Both scores go back to zero before the table is loaded again.
        Match.ClientPoints = Match.OpponentPoints = 0;
        ClearQuitMark();
        Match.ReloadTableForNewGame();
    }

    public override void ReturnToLobby()
    {
        // A player who may have missed a rematch logs in anew instead of just changing the scene.
        if (MayHaveMissedRematch)
            LobbyController.Instance.LoginAfterSessionTimeoutFromGameScene();
        else
            Match.GoToLobby(LobbyController.Instance.OnBackToLobbyAfterGame);
    }

    public override bool RematchClicked()
    {
        // The mark goes even if the table then refuses the rematch.
        ClearQuitMark();
        if (!Match.CanPlayAgainAtTable)
            return false;
        // True means that the request was sent, not that the opponent has agreed.
        Match.SendRequestRematch();
        return true;
    }

    private static void ClearQuitMark() => TableView.Instance?.TableContentsView.timerView.SetIsQuited(false);
}
