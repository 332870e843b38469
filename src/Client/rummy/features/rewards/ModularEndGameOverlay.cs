using cardGames;
using common;
using common.comm;
using common.ims;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>The screen at the end of a match: both players, the score, the new balance, and the way on.</summary>
public sealed class ModularEndGameOverlay : OverlayBase
{
    private const double SecondsUntilTableIsCleared = 1;
    private const double SkipButtonFade = .2;
    private const string Yes = "OK";
    private const string Proposal = "Let's play again";
    private const string No = "Sorry I've got to go";

    private bool client_won;
    private bool hasControl;

    public ModularEndgameAvatar playerAvatar = null!;
    public ModularEndgameAvatar opponentAvatar = null!;
    public Text m_verdict = null!;
    public Text m_score = null!;

    /// <summary>Shown to a winner only.</summary>
    public Node m_glory = null!;

    public LobbyHeaderView header = null!;
    public Group m_skipButton = null!;
    public EndGameUserControls EndGameUserControls = null!;

    public bool IsSkipping { get; private set; }

    private static EndGameController Phases => EndGameController.Instance;

    private static RummySoundsController Sounds => RummySoundsController.Instance;

    private Animator Animator => Node.Get<Animator>()!;

    public void Init(EndAs endAs, (int Client, int Opponent) score)
    {
        client_won = endAs is EndAs.Win or EndAs.OpponentQuit;
        m_glory.Active = client_won;
        m_score.Content = $"{score.Client} : {score.Opponent}";
        m_verdict.Content = endAs switch
        {
            EndAs.Win or EndAs.OpponentQuit => "You win!",
            EndAs.Quit => "You left",
            EndAs.Lose => "You lose",
            _ => "It's a tie",
        };
    }

    public override void Show(OverlaysManager manager, OverlayClosedDelegate? close_delegate)
    {
        base.Show(manager, close_delegate);
        Listen();
        Sounds.StopTurnTimerAlert();
        Phases.VerifyCloseMenuPanel();
        var store = RummyModelManager.Instance;
        var table = store.GetTable()!;
        playerAvatar.Show(table.GetPlayer(GameController.CLIENT)!, client_won);
        opponentAvatar.Show(table.GetPlayer(1)!, !client_won);
        header.LoadProgress(store.LastProgress!, store.GetUser()!.GetMAvatar());
        Delay(SecondsUntilTableIsCleared, Phases.RefreshTable, Clock.Real);
        ReleaseGameQueue();
    }

    /// <summary>The first phase. Its clip ends it.</summary>
    public void Play()
    {
        Animator.Play("Outcome");
        EnableSkipButton(true);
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

    public void FinishedInitalResultAnimation() => IMSController.Instance.TriggerEvent("26", deleteAfterTriggering: true);

    public void SummaryBG_FadeIn_Anim_Done()
    {
        ReleaseGameQueue();
        Phases.PlayNextPhase();
    }

    /// <summary>Skips the phase that is playing, and advances once more by itself.</summary>
    public void Skip()
    {
        IsSkipping = true;
        Animator.Play("Shown");
        Phases.SkipAnimations();
        Phases.PlayNextPhase();
    }

    /// <summary>Once the player has skipped, the button stays away.</summary>
    public void EnableSkipButton(bool enable)
    {
        enable &= !IsSkipping;
        m_skipButton.Reacts = m_skipButton.Blocks = enable;
        m_skipButton.FadeTo(enable ? 1 : 0, SkipButtonFade);
    }

    /// <summary>The last phase, played or skipped.</summary>
    public void ReturnControlToUser()
    {
        if (hasControl)
            return;
        hasControl = true;
        Phases.waitingForRematch = false;
        EnableSkipButton(false);
        EndGameUserControls.Show();
        header.UpdateCoinsWithoutComet();
        header.progressView.ShowInitialData();
        IMSController.Instance.RemoveBannerByLocations("T1", "T2");
        IMSController.Instance.TriggerEvent("2", deleteAfterTriggering: true);
        Phases.ReleaseDelayedRematchAnswers();
        Phases.PlayNextPhase();
    }

    private static void ReleaseGameQueue([System.Runtime.CompilerServices.CallerMemberName] string caller = "") =>
        GameServerManager.Instance.Commands_manager.EnableCommandsQueue(CommandsManager.QueueTypes.Game, caller);

    private void Listen()
    {
        var phases = Phases;
        var background = BackgroundController.Instance;
        var server = GameServerManager.Instance;
        phases.OnRematchAnswer += OnRematchAnswer;
        phases.OnRematchVerdict += EndGameUserControls.DisableRematchButtonOnVerdict;
        background.OnBackFromBackground += OnBackFromBackground;
        server.Socket_Disconnected_Event += OnDisconnected;
        AtEnd(() =>
        {
            phases.OnRematchAnswer -= OnRematchAnswer;
            phases.OnRematchVerdict -= EndGameUserControls.DisableRematchButtonOnVerdict;
            background.OnBackFromBackground -= OnBackFromBackground;
            server.Socket_Disconnected_Event -= OnDisconnected;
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

    private void OnRematchAnswer(int position, bool accept)
    {
        var isOwn = position == GameController.CLIENT;
        var other = Phases.AnswerOf(isOwn ? 1 : GameController.CLIENT);
        var acceptance = other == RematchAnswer.Undecided ? Proposal : Yes;
        if (!accept)
            Phases.waitingForRematch = false;
        if (!isOwn)
        {
            Sounds.ChatOpenClose(true);
            opponentAvatar.Say(accept ? acceptance : No);
            return;
        }
        if (!accept)
            opponentAvatar.StopThinking();
        // After the opponent's no, the player's own is not worth a word.
        if (playerAvatar.IsSpeaking || (!accept && other == RematchAnswer.Decline))
            return;
        playerAvatar.Say(accept ? acceptance : No);
        if (accept && other == RematchAnswer.Undecided)
            opponentAvatar.Think();
    }
}
