using LocalServer;
using rummy.controllers;
using rummy.views;

namespace Client.Tests;

/// <summary>What the tests of a Contract round's end look at, and the moves that lead there in the prepared deals.</summary>
public abstract class ContractEndRun : ContractTableRun
{
    protected const string Hunt = "draw, go-out";
    protected const string Opening = "draw, meld KCKDKH, meld 6H7H8H, discard QC";
    protected const string GoOut = Opening + ", draw, sort, go-out";

    protected static GameController Controller => GameController.Instance;

    protected static Rummy51LoserCardView Reveal => (Rummy51LoserCardView)TableView.Instance!.LoserCardView!;

    protected static string? Clip => Reveal.endRoundAnimatior.State;

    protected static string Countdown => Read(TableView.Instance!.TableContentsView.textTimer);

    protected Tables Tables => World.Backend.Get<Tables>();

    /// <summary>The player starts the next round, and can play it: hand, deck and buttons are back.</summary>
    protected void AssertNextRoundPlays(int round = 2)
    {
        Tables.Prepare("contract-hunt");
        World.RunUntil(() => Table.GetRoundNumber() == round, gameSeconds: 60);
        AssertFreshRoundPlays();
    }

    protected void AssertFreshRoundPlays()
    {
        RunToOwnTurn();
        Assert.Equal("", Read(Reveal.Node));
        Play("draw, sort, meld 6H7H8H, undo", seconds: 1);
        AssertAgreesWithServer();
        Assert.Equal(("Hunt", OnServer.Score, OnServer.OpponentScore), (Read(View.tableContentsView.ButtonsView.Node), Table.GetScore(0), Table.GetScore(1)));
        var hud = View.tableContentsView;
        Assert.All([View.DeckView.Node, View.TableMelds.entireMeldView.Node, hud.ButtonsView.btnHunt.Node, hud.kavrelsStatus!.Node], AssertIsOpaque);
    }

    protected void AssertMatchEndsAs(cardGames.EndAs expected)
    {
        World.RunUntil(() => Controller.EndedAs != null, gameSeconds: 60);
        Assert.Equal((expected, (OnServer.Score, OnServer.OpponentScore), false), (Controller.EndedAs, Table.Score, Controller.IsInReconnect));
        AssertBalanceAgrees();
    }

    protected void AssertBalanceAgrees() =>
        Assert.Equal(World.Backend.Visit(LiveMatch.PlayerId, visit => visit.Player.Coins), rummy.models.RummyModelManager.Instance.GetUser()!.GetCoins());

    private static void AssertIsOpaque(Engine.Node node)
    {
        for (var above = node; above != null; above = above.Parent)
            Assert.Equal(1, above.Get<Engine.Group>()?.Opacity ?? 1);
    }
}
