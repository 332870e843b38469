/*
 * Copies the opponent's card count, the table's state and the player's state into three texts
 * while the panel is open. ShowHideDebug subscribes on opening and unsubscribes on closing, and
 * the panel's Active flag is the record of which is due. The game and table found on opening are
 * kept, so that the handlers are taken off the same objects later.
 */
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>Shows a tester live values of the Contract or tile table that is on screen when he opens it.</summary>
[Element]
public sealed class Rummy51DebugController : Component
{
    public Node textPanel = null!;
    public Text oppoNumCards = null!;
    public Text gameState = null!;
    public Text playerState = null!;

    private GameController? game;
    private TableAnimationsViewRummy51? table;

    public void BUTTON_ShowHideClick() => ShowHideDebug();

    public void ShowHideDebug()
    {
        // Read before the flag is flipped below: an active panel is about to close.
        if (textPanel.Active)
            UnRegisterToAllEvents();
        else
            RegisterToAllEvents();
        textPanel.Active = !textPanel.Active;
    }

    public void HandleOppoNumCardsChanged(int count) => oppoNumCards.Content = "oppoNumCards:" + count;

    public void HandleGameState(RummyGameState state) => gameState.Content = "Game State : " + state;

    public void HandlePlayerState(string name, string state, string position) => playerState.Content = $"player name : {name}\nplayer position : {position}\nState : {state}";

    protected override void OnCreated() => Singles.First(this);

    protected override void OnDestroyed() => UnRegisterToAllEvents();

    private void RegisterToAllEvents()
    {
        game = GameController.Instance;
        table = TableAnimationsViewRummy51.Instance;
        game.oppoNumCardChanged += HandleOppoNumCardsChanged;
        table?.tableStateChanged += HandleGameState;
        table?.playerInfo += HandlePlayerState;
        // The events tell of changes, so the first values are fetched here. The player's state has
        // no such start and waits for its event.
        HandleOppoNumCardsChanged(game.oppCardsInHand);
        HandleGameState(game.currentTable?.State ?? RummyGameState.Initial);
    }

    private void UnRegisterToAllEvents()
    {
        // Also runs on destruction when the panel is closed; removing a handler that is not
        // attached does nothing.
        game?.oppoNumCardChanged -= HandleOppoNumCardsChanged;
        table?.tableStateChanged -= HandleGameState;
        table?.playerInfo -= HandlePlayerState;
        table = null;
    }
}
