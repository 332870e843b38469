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
public sealed class RummyEndGameController : EndGameController
{
    /// <summary>Outside Gin, a rematch is offered only after this many games at the table.</summary>
    private const int GamesWithoutRematch = 3;

    private static GameController Match => GameController.Instance;

    private static RummyTable Table => Match.currentTable ?? throw new InvalidOperationException("A match has ended, but there is no table.");

    public override void InitializeEndGamePhases(EndAs endAs, long xpPayout, long totalCoinsPayout, long c4pPayout, EndGamePiggyData? endGamePiggyData,
        LevelData? levelUp, Contest? contest, Quest? quest, Topical? topical, MissionEndGameExtraData? missionEndGameExtraData, bool startAsSkip)
    {
        // A match may report its end twice.
        if (OverlaysManager.Instance.IsOverlayOfTypeActiveInHierarchy<ModularEndGameOverlay>())
            return;
        base.InitializeEndGamePhases(endAs, xpPayout, totalCoinsPayout, c4pPayout, endGamePiggyData, levelUp, contest, quest, topical, missionEndGameExtraData, startAsSkip: false);
        var outcome = RummyOverlaysManager.Instance.GetModularEndGame(endAs, Table.Score);
        ShowSkipButton = outcome.EnableSkipButton;
        // The button's own skip runs the outcome's skip, so the phase repeats it in the next step and not inside that call.
        AddPhase(outcome.Play, () => outcome.Call(nameof(outcome.Skip)));
        AddPhase(PlayKindSummary, PlayKindSummary);
        AddPhase(PlayAwarding, PlayAwarding);
        AddPhase(PlayPiggy, PlayPiggy);
        AddPhaseIf(levelUp != null, PlayLevelUp);
        AddPhase(CollectAdHocMissions, CollectAdHocMissions);
        AddPhase(UnlockContent, UnlockContent);
        AddPhaseIf(contest != null, PlayContest);
        AddPhaseIf(quest != null, PlayQuest);
        // Skipped, the daily mission waits: one tap on skip advances twice, and the second advance carries the sequence on.
        AddPhase(PlayDailyMission, static () => { });
        AddPhase(PlayTopical, PlayTopical);
        AddPhase(outcome.ReturnControlToUser, outcome.ReturnControlToUser);
        outcome.EndGameUserControls.Init(disableRematchForGamesPlayedCount: Table.RummyMatch!.GameType == GameType.Gin ? 0 : GamesWithoutRematch);
        InvokingUtils.InvokeNextFrame(PlayCurrentPhase, outcome);
    }

    public override bool VerifyCloseMenuPanel()
    {
        var menu = TableView.Instance?.Node.GetBelow<GameMenuView>();
        menu?.CloseMenuPanel(false);
        return menu != null;
    }

    public override void RefreshTable() => RummyGTFactory.Instance?.GetAnimationView()?.HideAndDestroyToRefresh(hideAndDestroyEverything: false);

    public override void NewMatch()
    {
        Match.ClientPoints = Match.OpponentPoints = 0;
        ClearQuitMark();
        Match.ReloadTableForNewGame();
    }

    public override void ReturnToLobby()
    {
        Match.RemtachDeclined();
        BaseAsyncSceneLoader.Instance.LoadLobbyScene(LobbyController.Instance.OnBackToLobbyAfterGame, isReconnectFromGame: false);
    }

    public override bool RematchClicked()
    {
        ClearQuitMark();
        if (!Match.CanPlayAgainAtTable)
            return false;
        Match.SendRequestRematch();
        return true;
    }

    protected override void UnlockContent()
    {
        LobbyController.Instance.HandleUnlockTable();
        base.UnlockContent();
    }

    private static void ClearQuitMark() => TableView.Instance?.TableContentsView.timerView.SetIsQuited(false);

    private void AddPhaseIf(bool applies, Action playAndSkip)
    {
        if (applies)
            AddPhase(playAndSkip, playAndSkip);
        else
            AddEmptyPhase();
    }

    private void PlayKindSummary() => EndAtOnce();

    private void PlayAwarding() => EndAtOnce();

    private void PlayPiggy() => EndAtOnce();

    private void PlayLevelUp() => EndAtOnce();

    private void CollectAdHocMissions() => EndAtOnce();

    private void PlayContest() => EndAtOnce();

    private void PlayQuest() => EndAtOnce();

    private void PlayDailyMission() => EndAtOnce();

    private void PlayTopical() => EndAtOnce();

    /// <summary>The body of a phase whose feature comes later.</summary>
    private void EndAtOnce([System.Runtime.CompilerServices.CallerMemberName] string phase = "")
    {
        NotBuilt.Yet(phase);
        PlayNextPhase();
    }
}
