namespace cardGames;

public enum RematchAnswer { Undecided = -1, Decline = 0, Accept = 1 }

/// <summary>What each player has said to a rematch, by local seat.</summary>
public sealed class RematchAnswersContainer(int numberOfPlayers)
{
    public RematchAnswer[] Answers { get; } = [.. Enumerable.Repeat(RematchAnswer.Undecided, numberOfPlayers)];

    /// <returns>Decline if this answer declines; otherwise the first answer that is no yes, or Accept if all are.</returns>
    public RematchAnswer SetAnswerGetState(int playerPosition, bool accept)
    {
        Answers[playerPosition] = accept ? RematchAnswer.Accept : RematchAnswer.Decline;
        return accept ? Answers.FirstOrDefault(answer => answer != RematchAnswer.Accept, RematchAnswer.Accept) : RematchAnswer.Decline;
    }
}
