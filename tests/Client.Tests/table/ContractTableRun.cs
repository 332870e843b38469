using System.Numerics;
using System.Text.RegularExpressions;
using cardGames.models;
using common;
using Engine;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>The real Contract table against the real server, with a robot that makes the moves that a test names.</summary>
public abstract class ContractTableRun : IDisposable
{
    protected TestWorld World { get; } = new(seed: 5);

    protected TestGame Game { get; private set; } = null!;

    protected ContractRobot Robot { get; private set; } = null!;

    protected virtual string Brand => "kavrels";

    /// <summary>Shows the search and the transition on the way to the table, as players see them. Without them tests are faster.</summary>
    protected bool ShowsSearch { get; set; }

    protected HeadlessHost Host => Game.Host;

    protected LocalServer.MatchView OnServer => Game.MatchOnServer()!;

    protected static TableAnimationsViewRummy51 View => TableAnimationsViewRummy51.Instance!;

    protected static Node PileArea => View.PileView.PileArea;

    protected static RummyTable Table => GameController.Instance.currentTable!;

    protected static string Hand => Rummy51SelectedCardController.GetCardViewListString(View.HandView.Pieces);

    protected static string Selected => Rummy51SelectedCardController.GetCardViewListString(View.Selection.currSelected);

    /// <summary>The player's melds and then the opponent's, as they lie in the area.</summary>
    protected static string Melds =>
        string.Join(' ', View.TableMelds.entireMeldView.GetAllMeldViews().Select(meld => Rummy51SelectedCardController.GetCardViewListString(meld.CardViews)));

    protected static string Panel => Read(View.contractIndicationPanel.contractIndicationPanelView);

    protected static string Toast => Read(ToastManager.Instance.Node);

    public void Dispose()
    {
        World.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>The texts that can be seen below a node, in one line and without their tags.</summary>
    protected static string Read(Node node) => string.Join(" | ", node.AllBelow<Text>(onlyActive: true).Where(text => text.Node.IsActive)
        .Select(text => Regex.Replace(Regex.Replace(text.Content, "<.*?>", ""), @"\s+", " ")));

    protected static Vector2 At(string card) => View.PointOf(new Card(card));

    /// <summary>A point on a piece of the hand or beside it, in parts of its width and height from its upper left corner.</summary>
    protected static Vector2 At(string card, float x, float y) => View.PointOf(new Card(card), x, y);

    /// <summary>Undoes the turn, and tells how far from its place on the table a piece then sets off for the hand.</summary>
    protected float WayFromTheTableAfterUndo(string card)
    {
        var laid = View.TableMelds.entireMeldView.GetAllMeldViews().SelectMany(meld => meld.CardViews).Last(piece => piece.CardModel == new Card(card)).Node.Middle;
        Play("undo", seconds: 0);
        World.RunUntil(() => Hand.Contains(card, StringComparison.Ordinal), gameSeconds: 3);
        return Vector2.Distance(laid, View.HandView.GetCardViewFromCard(new(card)).Node.Middle);
    }

    protected void Sit(string dealName, TableOffer? table = null, string seat = "N") => Sit(PreparedDeal.Named(dealName), table, seat);

    /// <summary>Steps to the player's first turn.</summary>
    protected void Sit(PreparedDeal? deal, TableOffer? table = null, string seat = "N")
    {
        World.Backend.Get<Settings>().Set("TransitionSceneActive", ShowsSearch);
        World.Backend.Get<Matchmaking>().PlayerSeat = seat;
        World.Backend.Get<Tables>().OpponentChats = false;
        if (deal != null)
            World.Backend.Get<Tables>().Prepare(deal);
        Game = World.Join(SamplePlayer.Device, Brand);
        Game.LogIn();
        Robot = AddRobot(table);
        Robot.Strategy = null;
        Robot.ThinkingTime = 0;
        RunToOwnTurn();
    }

    protected virtual ContractRobot AddRobot(TableOffer? table)
    {
        var match = Game.FetchTable(table ?? TestTables.Rummy51);
        if (!ShowsSearch)
            return ContractRobot.SitDown(Game, match);
        RummyModelManager.Instance.SetRummyMatch(match);
        LobbyController.Instance.ConnectToTable(match);
        return TableRobot.Add<ContractRobot>();
    }

    protected void RunToOwnTurn() =>
        World.RunUntil(() => GameController.Instance.currentTable is { IsPlayerTurn: true } && TableAnimationsViewRummy51.Instance is { IsAtRest: true }, gameSeconds: 90);

    /// <summary>Makes the moves, and waits so long for what follows.</summary>
    protected void Play(string moves, double seconds = 1.2)
    {
        Robot.Play(moves);
        World.RunUntil(() => Robot.IsDone, gameSeconds: 120);
        World.Run(seconds);
    }

    protected bool IsHeard(string sound) => Host.Sound.Sounds.Any(heard => heard.Clip.Name == "cues/" + sound);

    protected void RunUntilHeard(string sound) => World.RunUntil(() => IsHeard(sound));

    protected void Refuse(int status) => World.Backend.Peers[0].Send(SocketMessage.Parse($"C4{{{OnServer.GameId},{status}}}")!);

    /// <summary>Also, no piece is left anywhere but in hand, pile and melds, and the hand's pieces can be touched.</summary>
    protected void AssertAgreesWithServer()
    {
        Assert.Null(Game.DifferenceFromServer());
        Assert.Empty(View.HandView.auxiliryHand.AllBelow<GamePieceView>());
        Assert.Empty(View.opponentHolder.AllBelow<GamePieceView>());
        Assert.Equal(OnServer.Melds.Sum(meld => meld.Cards.Length / 2), View.TableMelds.entireMeldView.Node.AllBelow<GamePieceView>().Count());
        Assert.All(View.HandView.Pieces, piece => Assert.True(Host.Input.Find(piece.GripPoint).FirstOrDefault()?.IsWithin(piece.Node), $"{piece} can't be touched."));
    }
}
