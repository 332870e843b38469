using common;
using common.comm;

namespace cardGames;

// The answers to a rematch. Those that come while the phases run wait until control returns to the player.
public abstract partial class EndGameController
{
    private const string NoAnswers = "rematch answers was not initialized! something went wrong!";

    private RematchAnswersContainer? answers;
    private RematchStage rematch = RematchStage.Refused;

    /// <summary>How far the question for another match with the same opponent has come.</summary>
    private enum RematchStage
    {
        /// <summary>The player hasn't asked. The opponent may have.</summary>
        Open,
        Asked,
        Agreed,
        Refused,

        /// <summary>The connection was lost after the player had asked, so a rematch may be running without him. Only a login tells.</summary>
        LineLost,

        /// <summary>The player has left after he had asked, and the server hasn't said yet that no rematch begins.</summary>
        Left,
    }

    /// <summary>Raised with a local seat and its answer, when that is to be shown.</summary>
    public event Action<int, bool>? OnRematchAnswer;

    /// <summary>Raised with true when all have accepted, and with false when somebody has declined.</summary>
    public event Action<bool>? OnRematchVerdict;

    /// <summary>True from the end of a match until the verdict.</summary>
    public bool IsWaitingForRematch => rematch is RematchStage.Open or RematchStage.Asked;

    public bool ShowRematchAnswers { get; private set; }

    /// <summary>The player has asked, and isn't refused. Offers and the features' buttons do nothing meanwhile.</summary>
    public bool waitingForRematch
    {
        get => rematch is RematchStage.Asked or RematchStage.Agreed;
        set
        {
            if (value != waitingForRematch)
                rematch = value ? RematchStage.Asked : RematchStage.Refused;
        }
    }

    public bool MayHaveMissedRematch => rematch == RematchStage.LineLost;

    public bool MayBeginAfterLeaving => rematch == RematchStage.Left;

    public RematchAnswer AnswerOf(int position) => answers?.Answers[position] ?? RematchAnswer.Undecided;

    public void InitAnswerContainer(int numberOfPlayers)
    {
        answers = new(numberOfPlayers);
        ShowRematchAnswers = false;
    }

    /// <param name="position">A local seat.</param>
    public void HandleRematchAnswer(int position, bool accept)
    {
        if (answers == null)
        {
            LoggerController.Error(NoAnswers);
            return;
        }
        var state = answers.SetAnswerGetState(position, accept);
        // After a lost connection the opponent's yes comes again, when the player has been told of a no and can't agree any more.
        if (!ShowRematchAnswers || (accept && !IsWaitingForRematch))
            return;
        Host.Raise(OnRematchAnswer, position, accept);
        if (state != RematchAnswer.Undecided)
            GiveVerdict(state == RematchAnswer.Accept);
    }

    /// <summary>Shows the answers that have waited. They bring no accepting verdict: that follows the next answer.</summary>
    public void ReleaseDelayedRematchAnswers()
    {
        if (answers == null)
        {
            LoggerController.Error(NoAnswers);
            return;
        }
        ShowRematchAnswers = true;
        foreach (var (position, answer) in answers.Answers.Index().Where(each => each.Item != RematchAnswer.Undecided))
            Host.Raise(OnRematchAnswer, position, answer == RematchAnswer.Accept);
        if (answers.Answers.Contains(RematchAnswer.Decline))
            GiveVerdict(allAccepted: false);
    }

    /// <summary>The player leaves the table, and refuses the rematch for which he may have asked.</summary>
    public void LeaveRematch()
    {
        if (waitingForRematch)
            rematch = RematchStage.Left;
    }

    /// <summary>A refusal, the player's own or the opponent's, has come back from the server: no rematch begins.</summary>
    public void OnRematchRefused()
    {
        if (MayBeginAfterLeaving)
            rematch = RematchStage.Refused;
    }

    /// <summary>The connection is lost, so the opponent's answer counts as a no, even if it was a yes.</summary>
    public void ForceDecline()
    {
        if (waitingForRematch)
            rematch = RematchStage.LineLost;
        if (answers == null)
        {
            if (GameServerManager.Instance.IsConnected)
                LoggerController.Error(NoAnswers);
            return;
        }
        // Every attempt to reconnect that fails reports the loss again, and the opponent says no only once.
        if (!ShowRematchAnswers || AnswerOf(1) != RematchAnswer.Decline)
        {
            ShowRematchAnswers = true;
            HandleRematchAnswer(1, accept: false);
        }
        // The server has forgotten the player's yes, so with the opponent's, which comes again after the return, it must not make a verdict.
        answers.Answers[0] = RematchAnswer.Undecided;
    }

    private void GiveVerdict(bool allAccepted)
    {
        if (allAccepted)
            rematch = RematchStage.Agreed;
        else if (rematch is not (RematchStage.LineLost or RematchStage.Left))
            rematch = RematchStage.Refused;
        Host.Raise(OnRematchVerdict, allAccepted);
    }
}
