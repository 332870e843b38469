namespace LocalServer;

/// <summary>Lets testers choose what the end of a match shows. <see cref="Payouts"/> works out what it pays.</summary>
public sealed class Rewards : Feature
{
    [Switch("The next match that is played to its end is won by this many points, whatever the cards say; null for the real score.")]
    public int? NextGap
    {
        get;
        set => field = value is null or >= 0 ? value : throw new ArgumentException($"A gap of {value} points is not possible. Give 0 or more, or null.");
    }

    [Switch("The player with this id is one point of experience below his next level. His client shows it after its next login.")]
    public void AlmostLevelUp(int playerId) => Backend.Visit(playerId, visit => { visit.Player.Experience = Levels.Threshold(visit.Player.Level) - 1; });

    internal int? TakeNextGap()
    {
        var gap = NextGap;
        NextGap = null;
        return gap;
    }
}
