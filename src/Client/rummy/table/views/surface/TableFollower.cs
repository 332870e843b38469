using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>A view of the play surface that follows the table model while it is switched on.</summary>
[Element]
public abstract class TableFollower : Component
{
    private readonly TableStateListener states;

    protected TableFollower() => states = new(HandleEnterGameState, HandleExitGameState);

    protected static GameController Game => GameController.Instance;

    protected static RummySoundsController Sounds => RummySoundsController.Instance;

    protected static RummyTable? CurrentTable => RummyModelManager.Instance.GetTable();

    protected RummyTable table => states.Table ?? CurrentTable ?? throw new InvalidOperationException($"{this} needs a table, but no game has been created.");

    /// <summary>Follows the current table, and leaves an earlier one. Nothing is subscribed twice.</summary>
    public void StartListeningToTableEvents()
    {
        if (CurrentTable is not { } current || states.IsListeningTo(current))
            return;
        Leave();
        states.Listen(current);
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
        if (states.Table is not { } old)
            return;
        states.Stop();
        Unsubscribe(old);
    }
}
