using cardGames;
using cardGames.models;
using Engine;
using rummy;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Gallery.table;

/// <summary>A Gin table that no server plays: its model is filled by hand, and the screen is rebuilt from it as after a reconnect.</summary>
public sealed class SampleTable
{
    public const string TenCards = "9S9D9C5H6H7H8HAC2D3S";
    public const int TurnSeconds = 30;

    private const int NoTimeBank = -1;

    /// <summary>The player must be logged in, and the wardrobe loaded.</summary>
    /// <param name="match">Null for a table to 100 points.</param>
    /// <param name="timeBank">Seconds for each player.</param>
    public SampleTable(Node parent, RummySitAndGoMatch? match = null, int timeBank = NoTimeBank)
    {
        match ??= new() { GameType = GameType.Gin, Buy_in = 2500, Target = 100, World_id = "2" };
        var store = RummyModelManager.Instance;
        Model = new(RummyTable.GIN_NUM_OF_PLAYERS, match) { Server_to_local_pos = 1, Game_id = "48213", DelayBetweenRounds = 5 };
        var opponent = new RummyUser { DeckModel = new() { BackPlayerCards = "Decks/wine-back.svg" } };
        opponent.SetMAvatar(SampleAvatars.Mirela);
        Seat(GameController.CLIENT, (RummyUser)store.GetUser()!, "Anouk", score: 64);
        Seat(1, opponent, "Mirela", score: 48);
        Model.SetRoundNumber(3);
        Model.SetGlobalTimer(timeBank);
        store.SetActiveMatch(new RummyActiveMatch(match) { Game_id = Model.Game_id });
        store.SetRummyMatch(match);
        store.SetTable(Model);
        DeckController.Instance.ListBuiltInDecks();
        Controller.SetRules(match);
        Controller.currentTable = Model;
        Controller.GameEnded = false;
        Screen = parent.Host.Templates.Open(GameScenes.GinTable + "Screen", parent).Get<TableView>()!;
    }

    public RummyTable Model { get; }

    public TableView Screen { get; }

    private static GameController Controller => GameController.Instance;

    /// <summary>Puts the model into a state, and rebuilds the screen.</summary>
    public void Refresh(GameState serverState, RummyGameState state, float secondsLeft = 21, bool isFull = true)
    {
        // As in a reconnect, the views don't see the model change.
        Screen.StopListeningToTable();
        var isFirstTurn = serverState is GameState.Deal or GameState.Pass;
        Model.DiscardPile = new(isFirstTurn ? "JC" : "KS0DJC");
        Model.FirstFacedUpCardInRound = Model.DiscardPile[0];
        Model.CardsRemainingInDeck = isFirstTurn ? 31 : 24;
        Model.TopDeckCard = new("4C");
        Model.Total_time_on_timer = TurnSeconds;
        Model.Time_left_on_timer = secondsLeft;
        Model.State = state;
        Model.CurrentPlayer = Model.IsOpponentTurn ? 1 : GameController.CLIENT;
        var hand = new CardsList(state == RummyGameState.PlayerTurnDiscard ? TenCards + "QD" : TenCards);
        Controller.GetClientPlayer().SetCards(hand);
        Controller.GameState = serverState;
        Controller.BeginReturn(isFull);
        Screen.RefreshViews(hand);
        Controller.SetEndReconnection();
        OppoHandCardsInfo.Instance?.Show(serverState < GameState.BetweenRounds);
    }

    private void Seat(int seat, RummyUser user, string name, int score)
    {
        var player = new RummyPlayer(Model, seat, PlayerState.Connected, user) { Score = score };
        player.OverrideName(name);
        Model.SetPlayer(seat, player);
    }
}
