using common;
using Engine;
using Gallery.lobby;
using Gallery.table;
using LocalServer;
using rummy;
using rummy.controllers;
using rummy.models;
using rummy.views.popups;

namespace Client.Tests;

/// <summary>How to play, and the rules of a variant.</summary>
public sealed class RulesPopupTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;

    public RulesPopupTests()
    {
        game = world.Join(SamplePlayer.Device);
        game.LogIn();
    }

    private static RummyPopupManager Popups => RummyPopupManager.Instance;

    public void Dispose() => world.Dispose();

    [Fact]
    public void OklahomaGoesByTheFirstCardOrElseByTheLimit()
    {
        foreach (var (first, limit, title) in new[] { ("AS", 10, "GIN ONLY"), ("7D", 7, "7"), (null, 7, "7"), (null, 0, "GIN ONLY") })
            Assert.Equal("MAX DEADWOOD TO KNOCK " + title, GameRulesPopupScene.Show(GameType.Gin, Variant.Oklahoma, limit, first).m_title.Content);
    }

    [Fact]
    public void ContractHasFourPagesAndNamesTheTablesContract()
    {
        var rules = GameRulesPopupScene.Show(GameType.Contract, Variant.Kalooki30);
        string Page() => $"{(rules.previousArrow.Active ? "<" : "")}{rules.m_pageText.Content}{(rules.nextArrow.Active ? ">" : "")}";
        Assert.Equal("1/4>", Page());
        game.Press("NextArrow");
        Assert.Equal(("<2/4>", "Your first melds must be worth 30 points or more"), (Page(), rules.m_description.Content));
        game.Press("NextArrow");
        game.Press("NextArrow");
        Assert.Equal("<4/4", Page());
    }

    [Fact]
    public void TheRulesButtonIsThereForTheFirstGamesOfASpecialVariant()
    {
        game.LoadWardrobe();
        var match = new RummySitAndGoMatch { GameType = GameType.Gin, Variant = Variant.Go7, Buy_in = 100, Target = 100, World_id = "1" };
        var table = new SampleTable(game.Host.Scenes.Open("Test", SceneContent.From(_ => { })).Root, match);
        table.Refresh(GameState.Play, RummyGameState.PlayerTurnDraw, isFull: false);
        game.Press("GameRulesButton");
        Assert.Equal("EACH PLAYER IS DEALT 7 CARDS", Assert.IsType<GameRulesPopup>(Popups.GetOpenPopup).m_title.Content);

        bool IsShown()
        {
            table.Screen.TableContentsView.ShowGameRules(true);
            return table.Screen.Node.Find("GameRulesButton")!.Active;
        }
        for (var games = 1; games <= 5; games++)
        {
            RummyStateController.Instance.SetVariantNumberOfGamesPlayed(Variant.Go7);
            Assert.Equal(games <= 4, IsShown());
        }
        match.Variant = Variant.Regular;
        Assert.False(IsShown());
    }

    [Theory]
    [InlineData(true, 9)]
    [InlineData(false, 8)]
    public void TheBookEndsWithKavrelsOnlyIfTheLobbyHasThem(bool hasKavrels, int pages)
    {
        RummyModelManager.Instance.HasKavrelMatches = hasKavrels;
        Popups.ShowHowToPlayPopup();
        var book = Assert.IsType<HowToPlayPopup>(Popups.GetOpenPopup);
        world.Step();
        Assert.False(book.previousArrow.Active);
        for (var page = 1; page < pages; page++)
            game.Press("NextArrow");
        Assert.Equal((false, hasKavrels), (book.nextArrow.Active, book.kavrelsPage.Active));
    }

    [Fact]
    public void AKnockClosesTheBookButNoPopupThatCameAfterIt()
    {
        Popups.ShowHowToPlayPopup();
        world.Step();
        GameController.Instance.RaiseKnockPressed();
        world.Run(.5);
        Assert.Equal(0, Popups.ActivePopupCount);

        Assert.Empty(game.Host.FindLeaks(() =>
        {
            Popups.ShowHowToPlayPopup();
            world.Step();
            Popups.ShowMessagePopup("In its place", AddMode.ShowAndRemove);
            world.Run(.5);
            GameController.Instance.RaiseKnockPressed();
            Assert.False(Popups.GetOpenPopup!.IsClosing);
            Popups.RemovePopups();
            world.Run(.5);
        }));
    }
}
