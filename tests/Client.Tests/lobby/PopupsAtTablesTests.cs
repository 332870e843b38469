using common;
using LocalServer;
using rummy.views.popups;

namespace Client.Tests;

/// <summary>The menus of the Contract table and the tile table lead to the settings and the rules.</summary>
public sealed class PopupsAtTablesTests : ContractTableRun
{
    private bool isTiles;

    protected override string Brand => isTiles ? "tessora" : "brisko";

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void SettingsAndBookOpenAndOnlyAContractHasRulesOfItsOwn(bool playsTiles)
    {
        isTiles = playsTiles;
        Sit(deal: null, playsTiles ? TestTables.Tiles : TestTables.Rummy51);

        Assert.False(Open<RummySettingsPopup>("MenuButton", "Settings").m_google_button.Interactable);
        Game.Press("CloseButton");
        var book = Open<HowToPlayPopup>("MenuButton", "HowToPlay");
        Assert.Equal((false, "This match: 100 entry."), (book.readMoreButton.Active, book.costOfMatch.Content));
        Game.Press("CloseButton");
        if (playsTiles)
            Assert.False(Host.Root.Find("GameRulesButton")!.Active);
        else
            Assert.Equal("Win the game", Open<GameRulesPopup>("GameRulesButton").m_title.Content);
    }

    protected override ContractRobot AddRobot(TableOffer? table) => isTiles ? TileRobot.SitDown(Game, Game.FetchTable(table!)) : base.AddRobot(table);

    private T Open<T>(params string[] buttons)
    {
        foreach (var button in buttons)
            Game.Press(button);
        World.Run(.5);
        return Assert.IsType<T>(PopupManager.Instance.GetOpenPopup);
    }
}
