using rummy.models;

namespace rummy.views;

/// <summary>A view's subscription to the states of a table. It is never doubled, and it leaves the old table when it moves to a new one.</summary>
public sealed class TableStateListener(Action<RummyGameState> onEnter, Action<RummyGameState>? onExit = null)
{
    private RummyTable? table;

    public bool IsListeningTo(RummyTable? other) => table != null && table == other;

    /// <summary>Listening to the same table again keeps the view's place among its listeners.</summary>
    public void Listen(RummyTable? next)
    {
        if (next == table)
            return;
        table?.OnStateEnter -= onEnter;
        table?.OnStateExit -= onExit;
        table = next;
        table?.OnStateEnter += onEnter;
        table?.OnStateExit += onExit;
    }

    public void Stop() => Listen(null);
}
