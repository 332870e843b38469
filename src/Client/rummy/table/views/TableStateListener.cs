using rummy.models;

namespace rummy.views;

/// <summary>A view's subscription to the states of a table. It is never doubled, and it leaves the old table when it moves to a new one.</summary>
public sealed class TableStateListener(Action<RummyGameState> onEnter, Action<RummyGameState>? onExit = null)
{
    /// <summary>Null while it is not listening.</summary>
    public RummyTable? Table { get; private set; }

    public bool IsListeningTo(RummyTable? other) => Table != null && Table == other;

    /// <summary>Listening to the same table again keeps the view's place among its listeners.</summary>
    public void Listen(RummyTable? next)
    {
        if (next == Table)
            return;
        Table?.OnStateEnter -= onEnter;
        Table?.OnStateExit -= onExit;
        Table = next;
        Table?.OnStateEnter += onEnter;
        Table?.OnStateExit += onExit;
    }

    public void Stop() => Listen(null);
}
