using cardGames;
using cardGames.piggy.views;
using cardGames.quests;
using common;
using common.comm;
using common.ims;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>The screen at the end of a match: both players, the score, the new balance, and the way on.</summary>
public sealed partial class ModularEndGameOverlay : OverlayBase
{
    private const double SecondsUntilTableIsCleared = 1;
    private const double SkipButtonFade = .2;
    private const int OpponentSeat = 1;

    private EndAs endedAs;
    private bool client_won;
    private bool showKavrelsAwardingSummary;
    private bool hasControl;
    private Action? outcomeShown;
    private Engine.Timer? clearing;

    public ModularEndgameAvatar playerAvatar = null!;
    public ModularEndgameAvatar opponentAvatar = null!;
    public Text m_verdict = null!;
    public Text m_score = null!;

    /// <summary>Shown to a winner only.</summary>
    public Node m_glory = null!;

    /// <summary>Stands in the glory's place for everybody else.</summary>
    public Node m_consolation = null!;

    public Picture m_tableGraphics = null!;
    public EndGameBannerView m_endGameBannerView = null!;
    public Node m_imsBannerCloseButton = null!;
    public LobbyHeaderView header = null!;

    /// <summary>Hidden until the header is first faded in.</summary>
    public PiggyHeaderView m_piggyHeaderView = null!;

    public Node m_headerBlocker = null!;
    public Group m_skipButton = null!;
    public EndGameUserControls EndGameUserControls = null!;

    public bool IsSkipping { get; private set; }

    public Animator Animator => Node.Get<Animator>()!;

    private static EndGameController Phases => EndGameController.Instance;

    private static RummySoundsController Sounds => RummySoundsController.Instance;

    private static RummyUser Player => (RummyUser)RummyModelManager.Instance.GetUser()!;

    /// <param name="table">The art of the match's felt; null keeps the brand's.</param>
    public void Init(EndAs endAs, bool isKavrelsMatch, (int Client, int Opponent) score, string? table)
    {
        endedAs = endAs;
        client_won = endAs.IsWin();
        showKavrelsAwardingSummary = isKavrelsMatch;
        m_lastProgress = RummyModelManager.Instance.LastProgress!;
        m_tableGraphics.Art = table ?? m_tableGraphics.Art;
        m_glory.Active = client_won;
        m_consolation.Active = !client_won;
        m_score.Content = $"{score.Client} : {score.Opponent}";
        m_verdict.Content = endAs switch
        {
            EndAs.Win or EndAs.OpponentQuit => "You win!",
            EndAs.Quit when RummyModelManager.Instance.GetTable() is { HasRunOutOfTime: true } => "Time's up",
            EndAs.Quit => "You left",
            EndAs.Lose => "You lose",
            _ => "It's a tie",
        };
    }

    public override void Show(OverlaysManager manager, OverlayClosedDelegate? close_delegate)
    {
        base.Show(manager, close_delegate);
        // After a quit the table may still count as being played, and the layer would then let all presses through.
        manager.BlockRayCasting();
        Listen();
        // Until the last phase the coin box is still counting, and the coins of a bought piggy would be added to it twice.
        m_piggyHeaderView.BlockButton(true);
        Sounds.StopTurnTimerAlert();
        Phases.VerifyCloseMenuPanel();
        ExplainFirstKavrelsWin();
        var table = RummyModelManager.Instance.GetTable()!;
        playerAvatar.Show(table.GetPlayer(GameController.CLIENT)!, client_won);
        opponentAvatar.Show(table.GetPlayer(OpponentSeat)!, !client_won);
        if (GameController.Instance.IsJokersGame && GameController.IsJokersTable(table))
            opponentAvatar.ShowAsJoker();
        header.LoadProgress(m_lastProgress, Player.GetMAvatar());
        stagePrize = Player.HoldCoins(this, QuestsController.Instance.EndGameExtra_Data?.CoinsDelta ?? 0);
        uncounted = Player.HoldCoins(this, Player.ShownCoins - m_lastProgress.Coins);
        clearing = Delay(SecondsUntilTableIsCleared, ClearTable, Clock.Real);
        ReleaseGameQueue();
    }

    /// <summary>The first phase. Its clip ends it.</summary>
    public void Play(Action done)
    {
        outcomeShown = done;
        Animator.Play("Outcome");
        EnableSkipButton(true);
    }

    public void PlayAvatarsEnterSFX()
    {
        if (showKavrelsAwardingSummary)
            Sounds.PlayEndGameKavrelsEntrance(client_won);
        else if (client_won)
            Sounds.PlayEndGameAvatarsAppearWin();
        else
            Sounds.GameLose();
    }

    public void PlayBobblesApperance()
    {
        if (showKavrelsAwardingSummary)
            Sounds.PlayEndGameKavrelsBobblesDiff(client_won);
    }

    public void PlayOutcomeSound()
    {
        if (!client_won)
        {
            Sounds.PlayEndGameLose();
            return;
        }
        Sounds.PlayEndGameWin();
        m_glory.GetBelow<Particles>()!.Play();
    }

    public void FinishedInitalResultAnimation() => IMSController.Instance.TriggerEvent(IMSController.EVENT_PRE_END_GAME, deleteAfterTriggering: true);

    public void SummaryBG_FadeIn_Anim_Done()
    {
        ReleaseGameQueue();
        outcomeShown?.Invoke();
    }

    /// <summary>Skips the phase that is playing, and those that follow. All that flies or is heard belongs to them.</summary>
    public void Skip()
    {
        IsSkipping = true;
        OverlaysManager.Instance.HideOverlays<CometOverlay>();
        Sounds.CleanAllSFXChannels();
        // The button has no sound of its own, as that would end with the others.
        Sounds.ButtonClicked();
        ShowMatchBalance();
        // It switches the strip off, whose panels the skipped phases bring back at once.
        if (clearing is { IsPending: true })
        {
            clearing.Cancel();
            ClearTable();
        }
        Animator.Play("Shown");
        EnableSkipButton(false);
        Phases.SkipAnimations();
        ShowSkippedHeader();
        ExperiencePointsTooltip();
    }

    /// <summary>Once the player has skipped, the button stays away.</summary>
    public void EnableSkipButton(bool enable)
    {
        enable &= !IsSkipping;
        m_skipButton.Reacts = m_skipButton.Blocks = enable;
        m_skipButton.FadeTo(enable ? 1 : 0, SkipButtonFade);
    }

    public void DisableSkipButton() => m_skipButton.Node.Active = false;

    public void PlayPiggyAnimation(Action done)
    {
        m_piggyHeaderView.Blocker = m_headerBlocker;
        m_piggyHeaderView.AnimatePiggyDeposit(done);
    }

    /// <summary>The last phase.</summary>
    public void ReturnControlToUser(bool showContestsButton, bool partnerAgainEnabled)
    {
        hasControl = true;
        m_piggyHeaderView.BlockButton(false);
        EnableSkipButton(false);
        EndGameUserControls.Show();
        if (showContestsButton)
            Phases.ReActivateContestsPanel();
        FadeInHeader(true);
        uncounted?.Coins = 0;
        stagePrize?.Coins = 0;
        header.UpdateCoinsWithoutComet();
        ProgressView.ShowInitialData();
        ShowLastNotes();
        IMSController.Instance.RemoveBannerByLocations("T1", "T2");
        IMSController.Instance.TriggerEvent(IMSController.EVENT_END_GAME, deleteAfterTriggering: true);
        m_imsBannerCloseButton.Active = false;
        m_endGameBannerView.OpenBanner();
        Phases.ReleaseDelayedRematchAnswers();
        if (partnerAgainEnabled)
            InitPartnerAgain();
        QuestsController.Instance.ClearEndGameExtraData();
        // A rematch should count for it.
        if (TurnsController.Instance.IsNextDue)
            TurnsController.Instance.FetchNext();
        QuestsController.Instance.HandleUnlock();
        TableBannerView.Instance?.MakeTopicalPanelClickable();
    }

    /// <summary>A rematch is dealt at the table below meanwhile.</summary>
    protected override void Vanish() => FadeAway();

    private static void ReleaseGameQueue([System.Runtime.CompilerServices.CallerMemberName] string caller = "") =>
        GameServerManager.Instance.Commands_manager.EnableCommandsQueue(CommandsManager.QueueTypes.Game, caller);

    /// <summary>A closed screen lives to the end of the step, when a rematch may have been dealt at the table.</summary>
    private void ClearTable()
    {
        if (m_manager != null)
            Phases.RefreshTable();
    }

    private void Listen()
    {
        var phases = Phases;
        var background = BackgroundController.Instance;
        var server = GameServerManager.Instance;
        var quests = QuestsController.Instance;
        phases.OnRematchAnswer += OnRematchAnswer;
        phases.OnRematchVerdict += OnRematchVerdict;
        background.OnBackFromBackground += OnBackFromBackground;
        server.Socket_Disconnected_Event += OnDisconnected;
        quests.OnEndGameQuestUpdated += HoldStagePrize;
        AtEnd(() =>
        {
            phases.OnRematchAnswer -= OnRematchAnswer;
            phases.OnRematchVerdict -= OnRematchVerdict;
            background.OnBackFromBackground -= OnBackFromBackground;
            server.Socket_Disconnected_Event -= OnDisconnected;
            quests.OnEndGameQuestUpdated -= HoldStagePrize;
            // A closed screen is destroyed at the end of the step, when the next one may have its phases already.
            if (Singles.Find<OverlaysManager>()?.GetActiveOverlay<ModularEndGameOverlay>() is { } shown && shown != this)
                return;
            phases.waitingForRematch = false;
            phases.ResetPhases();
        });
    }

    private void OnBackFromBackground(bool sessionTimedOut, TimeSpan timeAway)
    {
        if (!sessionTimedOut)
            Phases.ReleaseDelayedRematchAnswers();
    }

    private void OnDisconnected(bool autoRetrying) => Phases.ForceDecline();
}
