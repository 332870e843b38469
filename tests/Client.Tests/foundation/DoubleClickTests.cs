using System.Numerics;
using cardGames.quests;
using common;
using Engine;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>Players double-click by habit. The second click meets what the first has opened or uncovered, and must do nothing there.</summary>
public sealed class DoubleClickTests
{
    [Theory]
    [InlineData("MenuButton")]
    [InlineData("MoreGamesTab")]
    public void BesideAPanelOfTheLobbyItOnlyClosesThePanel(string opener)
    {
        using var world = new TestWorld();
        var game = EnterLobby(world);
        var table = LobbyMainPanelView.Instance!.MatchViews.Select(tile => tile.Node)
            .Where(game.Host.CanClick).MinBy(tile => Vector2.Distance(tile.Middle, game.Host.Root.Middle))!;
        game.Press(opener);
        world.Run(1);
        Assert.False(game.Host.CanClick(table));

        DoubleClick(game, table.Middle);

        Assert.True(game.Host.CanClick(table));
        Assert.False(PopupManager.Instance.IsPopupShown || GameController.Instance.SearchingForPlayers);
    }

    [Theory]
    [InlineData("MenuButton")]
    [InlineData("DecksButton")]
    public void AtATableItOpensAPanelAndBesideItTakesNoCard(string opener)
    {
        using var match = LiveMatch.AtOwnTurn();
        match.World.Run(1);
        var game = match.Game;
        var pile = LiveMatch.Surface!.PilePoint;
        var uncovered = game.Host.Input.Find(pile)[0];

        DoubleClick(game, game.Host.FindButton(opener)!.Node.Middle);
        Assert.NotSame(uncovered, game.Host.Input.Find(pile)[0]);

        DoubleClick(game, pile);
        Assert.Same(uncovered, game.Host.Input.Find(pile)[0]);
        Assert.False(match.OnServer.HasDrawn);
    }

    [Fact]
    public void InTheChatItSaysOneThingAndTakesNoCard()
    {
        using var match = LiveMatch.AtOwnTurn();
        match.World.Run(1);
        var game = match.Game;
        DoubleClick(game, game.Host.FindButton("ChatButton")!.Node.Middle);
        Assert.True(ChatController.Instance!.isMenuOpen);

        // Some moods lie over the pile.
        DoubleClick(game, game.Host.ReachableButtons().Select(button => button.Node.Middle).MinBy(point => Vector2.Distance(point, LiveMatch.Surface!.PilePoint)));

        Assert.False(ChatController.Instance.isMenuOpen);
        Assert.False(match.OnServer.HasDrawn);
    }

    [Fact]
    public void OnAPriceItOnlyOpensThePayment()
    {
        using var world = new TestWorld();
        var game = EnterLobby(world);
        game.GiveSample("store-sale");
        SampleMessages.OpenStore();
        world.RunUntil(() => game.Host.FindButton("$19.99") != null);
        world.Run(1);

        // "Pay" opens under the upper part of this price.
        var price = game.Host.FindButton("$19.99")!.Node.PointAt(.5f, .1f);
        DoubleClick(game, price);

        Assert.True(game.Host.FindButton("Pay") is { } pay && PointingAreaView.Holds(pay.Node, price));
    }

    [Fact]
    public void OnATableOfTheQuestItDoesNotCancelTheSearch()
    {
        using var world = new TestWorld();
        var game = EnterLobby(world);
        game.Do(() => QuestsController.Instance.OpenQuestPopup());
        world.RunUntil(() => game.Host.FindButton("Button_1") != null);
        world.Run(2);
        var table = game.Host.FindButton("Button_1")!.Node.Middle;

        game.Host.Click(table);
        world.RunUntil(() => game.Host.FindButton("Cancel") != null, gameSeconds: .45);
        Assert.True(PointingAreaView.Holds(game.Host.FindButton("Cancel")!.Node, table));
        game.Host.Click(table);

        world.RunUntil(() => GameController.Instance is { GameEnded: false, currentTable.State: > RummyGameState.Deal }, gameSeconds: 30);
    }

    private static TestGame EnterLobby(TestWorld world)
    {
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        PopupManager.Instance.RemoveAllPopups();
        world.Run(3);
        return game;
    }

    private static void DoubleClick(TestGame game, Vector2 point)
    {
        game.Host.Click(point);
        game.World.Run(.2);
        game.Host.Click(point);
        game.World.Run(2);
    }
}
