using cardGames.models;
using common.comm;
using Engine;
using rummy.controllers;
using rummy.models;

namespace Gallery;

/// <summary>Does the least in place of a table's views: it gives the first turn, and releases the Game queue when an animation would have ended.</summary>
public sealed class BareTable : Component
{
    private const double DealSeconds = 1;
    private const double FlightSeconds = .4;

    private RummyTable? table;
    private RummyPlayer? player;

    /// <summary>True while the queue is held for a move that is being shown.</summary>
    public bool IsOpponentMoving => Queues.IsHeld(CommandsManager.QueueTypes.Game);

    private static CommandsManager Queues => GameServerManager.Instance.Commands_manager;

    protected override void OnUpdate()
    {
        var current = GameController.Instance.currentTable;
        if (current == table && current?.GetPlayer(GameController.CLIENT) == player)
            return;
        StopListening();
        table = current;
        player = current?.GetPlayer(GameController.CLIENT);
        if (table == null)
            return;
        table.OnStateEnter += Show;
        player!.OnCardAddedToHand += Confirm;
        Show(table.State);
    }

    protected override void OnDestroyed() => StopListening();

    private void StopListening()
    {
        table?.OnStateEnter -= Show;
        player?.OnCardAddedToHand -= Confirm;
    }

    private void Show(RummyGameState state)
    {
        if (state == RummyGameState.Deal)
            Delay(DealSeconds, GameController.Instance.HandlePassOwnershipAndStartGame);
        else if (state == RummyGameState.OppoTurnDiscard)
            Delay(FlightSeconds, Release);
    }

    private void Confirm(Card card, bool fromDeck)
    {
        // A card that the server has drawn for the player is not in his hand yet.
        if (!player!.Hand.Contains(card))
            player.Hand.Add(card);
        Release();
    }

    private static void Release() => Queues.EnableCommandsQueue(CommandsManager.QueueTypes.Game, nameof(BareTable));
}
