using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>A view of the play surface that follows the table model while it is switched on.</summary>
[Element]
public abstract class TableFollower : Component
{
    /// <summary>The table whose events the view has subscribed to; null while it is not listening.</summary>
    private RummyTable? followed;

    protected static GameController Game => GameController.Instance;

    protected static RummySoundsController Sounds => RummySoundsController.Instance;

    protected static RummyTable? CurrentTable => RummyModelManager.Instance.GetTable();

    protected RummyTable table => followed ?? CurrentTable ?? throw new InvalidOperationException($"{this} needs a table, but no game has been created.");

    /// <summary>Follows the current table, and leaves an earlier one. Nothing is subscribed twice.</summary>
    public void StartListeningToTableEvents()
    {
        if (CurrentTable is not { } current || current == followed)
            return;
        Leave();
        followed = current;
        current.OnStateEnter += HandleEnterGameState;
        current.OnStateExit += HandleExitGameState;
        Subscribe(current);
    }

    public virtual void StopListeningToTableEvents() => Leave();

    /// <summary>Moves on to the table of the next match.</summary>
    public virtual void RematchRefresh()
    {
        StopListeningToTableEvents();
        StartListeningToTableEvents();
    }

    public abstract void HandleEnterGameState(RummyGameState state);

    public abstract void HandleExitGameState(RummyGameState state);

    /// <summary>For events other than the changes of state.</summary>
    protected virtual void Subscribe(RummyTable model) { }

    protected virtual void Unsubscribe(RummyTable model) { }

    protected override void OnEnabled() => StartListeningToTableEvents();

    protected override void OnDisabled() => Leave();

    protected override void OnDestroyed() => Leave();

    private void Leave()
    {
        if (followed is not { } old)
            return;
        followed = null;
        old.OnStateEnter -= HandleEnterGameState;
        old.OnStateExit -= HandleExitGameState;
        Unsubscribe(old);
    }
}
