namespace LocalServer;

public enum TurnKind { Quest, TimedEvent }

/// <summary>A quest or timed event that a player has, or had last.</summary>
/// <param name="Number">Counts both kinds, so it serves as an id that never returns.</param>
public sealed record Turn(TurnKind Kind, int Number, DateTimeOffset StartsAt, DateTimeOffset EndsAt);

/// <summary>Quests and timed events take turns: a player has one of them, never both. This is the only place that decides which.</summary>
public sealed class Turns : Feature
{
    public const int FirstQuestLevel = 8;
    public const int FirstEventLevel = 17;
    public static readonly TimeSpan Length = TimeSpan.FromDays(3);

    private sealed class State
    {
        public Turn? Latest;
    }

    /// <summary>Returns the turn that runs now, or null. It begins nothing, so that a match's end can ask too.</summary>
    public Turn? Running(Visit visit) => visit.Player.Of<State>().Latest is { } latest && latest.EndsAt > visit.Now ? latest : null;

    /// <summary>
    /// Begins the next turn if none is running. The requests that bring a quest or event to the lobby call it; null below the level of both.
    /// During a match nothing begins: it counts for what ran at its first deal, and for nothing once that has ended.
    /// </summary>
    public Turn? Bring(Visit visit)
    {
        if (visit.Player.Level < FirstQuestLevel)
            return null;
        return Running(visit) ?? (Get<Tables>().RunningMatchOf(visit.Player) == null ? Begin(visit, NextKind(visit)) : null);
    }

    /// <summary>Begins a turn of this kind in place of the running one.</summary>
    public Turn Begin(Visit visit, TurnKind kind)
    {
        var state = visit.Player.Of<State>();
        return state.Latest = new(kind, Number: (state.Latest?.Number ?? 0) + 1, StartsAt: visit.Now, EndsAt: visit.Now + Length);
    }

    /// <summary>Ends the running turn at this time: at once when all its prizes are paid.</summary>
    public void EndAt(Visit visit, DateTimeOffset end)
    {
        if (Running(visit) is { } running)
            visit.Player.Of<State>().Latest = running with { EndsAt = end };
    }

    /// <summary>Everybody begins with a quest, which the lobby announces. Testers can make a newcomer rise beyond the level of both at once.</summary>
    private static TurnKind NextKind(Visit visit) =>
        visit.Player.Level >= FirstEventLevel && visit.Player.Of<State>().Latest?.Kind == TurnKind.Quest ? TurnKind.TimedEvent : TurnKind.Quest;
}
