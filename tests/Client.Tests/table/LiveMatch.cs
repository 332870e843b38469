using cardGames.models;
using common;
using common.comm;
using LocalServer;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using rummy.utils;
using rummy.views;

namespace Client.Tests;

/// <summary>A player who has come through the lobby, at the real table and against the real server. A robot moves for him while he plays.</summary>
internal sealed class LiveMatch : IDisposable
{
    private readonly TableOffer offer;

    /// <summary>A deal doesn't name the deck's size, so the client shows a full one at first.</summary>
    private readonly bool hasShortDeck;

    /// <param name="seat">The player's seat on the server.</param>
    public LiveMatch(string deal, TableOffer? table = null, string seat = "N") : this(PreparedDeal.Named(deal), table, seat) { }

    public LiveMatch(PreparedDeal deal, TableOffer? table = null, string seat = "N")
    {
        offer = table ?? TestTables.Endless;
        hasShortDeck = deal.DeckSize > 0;
        World.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        World.Backend.Get<Matchmaking>().PlayerSeat = seat;
        Tables.OpponentChats = false;
        Tables.Prepare(deal, PreparedDeal.Named("passes"));
        Launch();
    }

    public TestWorld World { get; } = new(seed: 5);
    public TestGame Game { get; private set; } = null!;
    public Tables Tables => World.Backend.Get<Tables>();
    public TableEvents Events => World.Backend.Get<TableEvents>();
    public LocalServer.MatchView OnServer => Game.MatchOnServer()!;

    /// <summary>While it is false, the player makes no move.</summary>
    public bool Plays { get; set; } = true;

    /// <summary>False after a cheat of which only the server knows: then the robot doesn't compare the tables.</summary>
    public bool MustAgree { get; set; } = true;

    /// <summary>The robot's moves so far. Before each, the table was the same as the server's.</summary>
    public int Moves { get; private set; }

    public static GameController Controller => GameController.Instance;
    public static RummyTable? Model => Controller.currentTable;
    public static BaseTableAnimationView? Surface => BaseTableAnimationView.Instance;
    public static int PlayerId => ModelManager.Instance.GetUser()!.GetID();
    public static bool IsQueueHeld => GameServerManager.Instance.Commands_manager.IsHeld(CommandsManager.QueueTypes.Game);
    public static bool IsInLobby => AsyncSceneLoader.Instance is { CurrentScene: BaseAsyncSceneLoader.ActiveScene.Lobby, IsLoading: false };

    /// <summary>The text of the message popup that is shown, if there is one.</summary>
    public static string? Message => PopupManager.Instance.GetOpenPopup switch
    {
        MessagePopup popup => popup.Message,
        AutoMessagePopup popup => popup.m_message.Content,
        _ => null,
    };

    public static void Cut() => RummyGameServerManager.Instance.SimulateDisconnectEditor();

    /// <summary>The player has his first turn, and makes no move.</summary>
    public static LiveMatch AtOwnTurn(TableOffer? offer = null)
    {
        var match = new LiveMatch("passes", offer) { Plays = false };
        match.RunToOwnTurn();
        return match;
    }

    /// <summary>Sends the player a message that the server's match knows nothing of. ID stands for the game's id.</summary>
    public void Receive(string message) => World.Backend.Peers[^1].Send(SocketMessage.Parse(message.Replace("ID", Model!.Game_id))!);

    /// <summary>Shows that the table can be played: the robot makes three more moves.</summary>
    public void PlayOn()
    {
        Plays = true;
        var moves = Moves;
        World.RunUntil(() => Moves == moves + 3, gameSeconds: 60);
    }

    public void RunToOwnTurn() => World.RunUntil(() => Model is { IsPlayerTurn: true } && !IsQueueHeld, gameSeconds: 60);

    /// <summary>Steps until a reconnect has begun and ended.</summary>
    public void RunThroughReconnect()
    {
        World.RunUntil(() => RummyGameServerManager.Instance.BlockIncomingPlayCommands);
        World.RunUntil(() => !RummyGameServerManager.Instance.BlockIncomingPlayCommands);
    }

    /// <summary>Starts the program, and asks for a seat. While the match is running, that leads back to it.</summary>
    public void Launch()
    {
        Game = World.Launch(SamplePlayer.Device).RunToLobby();
        PopupManager.Instance.RemoveAllPopups();
        GinRobot.SitDown(Game, Game.FetchTable(offer)).Strategy = table =>
        {
            if (!Plays)
                return null;
            // An error here is logged by the robot's host, which fails the test.
            if (MustAgree && (!hasShortDeck || table.GetRoundNumber() > 1))
                Assert.Null(Game.DifferenceFromServer());
            Moves++;
            return GinStrategy.Choose(table);
        };
    }

    public void AssertScoresAgree() => Assert.Equal((OnServer.Score, OnServer.OpponentScore), (Model!.GetScore(0), Model.GetScore(1)));

    public void AssertBalanceAgrees()
    {
        var user = ModelManager.Instance.GetUser()!;
        Assert.Equal(World.Backend.Visit(PlayerId, visit => (visit.Player.Coins, visit.Player.Level)), (user.GetCoins(), user.GetLevel()));
    }

    public void Dispose() => World.Dispose();
}
