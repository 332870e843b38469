/*
 * Checks what the tile of a table shows in the lobby and what a click on it does. Show builds a
 * lobby with a single table, changed by a fragment of JSON, and returns its tile. The tests then
 * change the player, the contests, the vouchers or the packs and read the same tile again, mostly
 * as one line from LobbyRun.TextsOf with bars between the texts. Each test has its own LobbyRun,
 * which Dispose ends.
 */
using cardGames.models.contests;
using common;
using common.models;
using Engine;
using rummy.models;
using rummy.views;

namespace Client.Tests;

public sealed class MatchTileTests : IDisposable
{
    /// <summary>
    /// The text of a table without changes. Sprite 0 is the sign for coins, and a voucher puts
    /// sprite 1 in its place.
    /// </summary>
    private const string Open = "Gin | 20 Pt | 2x | Play <sprite=0>500";
    private const string TooRich = "YOU'RE A PRO! YOUR BALANCE IS TOO HIGH FOR THIS TABLE | <sprite=0> 500 | Gin";

    private readonly LobbyRun lobby = new();

    public void Dispose() => lobby.Dispose();

    /// <summary>Shows a table in world 6.</summary>
    private MatchView Show(string changes = "", long maxBalance = 0)
    {
        // The place in the list makes the world, so five empty ones come before world 6, and
        // LastWorldId lets the lobby open there.
        lobby.SetWorlds([[], [], [], [], [], [LobbyRun.Page(1, "Regular", lobby.Table(changes))]]);
        lobby.Store.LastWorldId = "6";
        // The table has the id 11, for page 1 and place 1. Its limit is set before Fill, so that
        // the tile is made with it.
        lobby.Store.GetSingleMatch("11")!.Max_Balance = maxBalance;
        lobby.Fill();
        return lobby.ShownTiles.Single();
    }

    /// <summary>
    /// Points give way to rounds and are left out at 1. The price per point shows when sSTs is
    /// empty: with c4Ps at 10 and sSTs unchanged the tile still says 2x. A level of 16 leaves the
    /// table open, 17 locks it and -1 makes it an upcoming one.
    /// </summary>
    [Theory]
    [InlineData("", "grandmaster", Open)]
    [InlineData("'wTe':'R','nRds':3,'tPts':100,'sSTs':[{'mr':1},{'mr':1.5}],'bICns':25000", "grandmaster", "Gin | 3 Rd | 1.5x | Play <sprite=0>25K")]
    [InlineData("'tPts':1", "grandmaster", "Gin | 2x | Play <sprite=0>500")]
    [InlineData("'sGVt':'T'", "beginners", "Turbo | 2x | Play <sprite=0>500")]
    [InlineData("'gVt':'O'", "beginners", "Oklahoma | 20 Pt | 2x | Play <sprite=0>500")]
    [InlineData("'sGVt':'W','sSTs':[],'c4Ps':25000", "grandmaster", "Wild | + | <sprite=0>25K | /Pt | Play <sprite=0>500")]
    [InlineData("'gId':'T','gVt':'A','sGVt':'S','sSTs':[],'c4Ps':100", "grandmaster", "Wilder Jokers | + | <sprite=0>100 | /Pt | Play <sprite=0>500")]
    [InlineData("'sGVt':'W','c4Ps':10", "grandmaster-wild", "Wild | 20 Pt | 2x | Play <sprite=0>500")]
    [InlineData("'sGVt':'W','gVt':'Y'", "beginners", "Jokers Gin Wild | 20 Pt | 2x | Play <sprite=0>500")]
    [InlineData("'gId':'C','gVt':'Z','sGVt':'S','sSTs':[],'c4Ps':100", "grandmaster", "Go Wilder | + | <sprite=0>100 | /Pt | Play <sprite=0>500")]
    [InlineData("'gId':'C','gVt':'Z','sSTs':[]", "grandmaster", "Classic | 20 Pt | Play <sprite=0>500")]
    [InlineData("'mLl':16", "grandmaster", Open)]
    [InlineData("'mLl':17", "grandmaster", "Level 17 | <sprite=0> 500 | Gin")]
    [InlineData("'mLl':-1,'gId':'T','gVt':'Z'", "grandmaster", "Upcoming | <sprite=0> 500 | Classic")]
    public void ATileShowsItsTablesTerms(string table, string ground, string texts)
    {
        var tile = Show(table);
        Assert.Equal(("match-" + ground, texts), (tile.BG.Art, LobbyRun.TextsOf(tile.Node)));
    }

    [Theory]
    [InlineData("'gVt':'J','sGVt':'W'", "card-joker-1")]
    [InlineData("'gId':'T','gVt':'A','sGVt':'S'", "tile-joker")]
    [InlineData("'gId':'T','gVt':'Z'", null)]
    public void OnlyAJokersTableHasAJokerInItsWindowWhereverItStands(string table, string? joker)
    {
        var tile = Show(table);
        foreach (var place in Enumerable.Range(0, 5))
        {
            // The same match is set up at each place, since the place could change which faces are
            // drawn.
            tile.Init(tile.RummyMatch, place);
            lobby.Host.Step(0);
            var faces = tile.Node.GetBelow<MatchPieces>()!.faces.Select(face => face.Art);
            // SingleOrDefault gives null without a joker and throws if there are two, so this also
            // checks that there is one at most.
            Assert.Equal(joker, faces.SingleOrDefault(art => art!.Contains("joker")));
        }
    }

    [Fact]
    public void ATableOfAnUnknownVariantOrWorldCostsOnlyItsOwnTile()
    {
        // The second table has the unknown variant, and the eighth world is the unknown one.
        var first = LobbyRun.Page(1, "Regular", lobby.Table(), lobby.Table("'gVt':'?'"), lobby.Table(), lobby.Table());
        lobby.SetWorlds([[first], [], [], [], [], [], [], [LobbyRun.Page(1, "Regular", lobby.Table())]]);
        lobby.Fill();
        // The ids follow the place on the page, so the lost table leaves a gap at 12 and the
        // others keep theirs.
        Assert.Equal(["11", "13 highlighted", "14"], lobby.Panel.MatchViews.Select(tile => tile.RummyMatch.GetID() + (tile.rim.Active ? " highlighted" : "")));
        // Collection also demands that there are exactly two errors, in this order.
        Assert.Collection(lobby.Host.TakeErrors(),
            error => Assert.Contains("Table 12 of the page 'Regular' gets no tile: illegal variant", error.Text),
            error => Assert.Contains("unsupported/unknown room id parsed", error.Text));
    }

    [Theory]
    [InlineData(1, 1, TooRich, Open)]
    [InlineData(1, 0, Open, Open)]
    [InlineData(40, 1, "Level 40 | <sprite=0> 500 | Gin", "Level 40 | <sprite=0> 500 | Gin")]
    public void TheBalanceCapUndoesOnlyItsOwnLock(int level, int experiment, string aboveTheCap, string atTheCap)
    {
        // Set before the tile is built. With 0 the cap has no effect, and the tile stays open at
        // any balance tried here.
        ExperimentsManager.Instance.OverrideValue("16", experiment);
        var tile = Show($"'mLl':{level}", maxBalance: 1_000);
        // The player starts above the cap. A balance of 1000 is still allowed and 1001 locks, and
        // the second round shows that the lock can come back and go again. A table locked by its
        // level stays so throughout.
        for (var round = 0; round < 2; round++)
        {
            Assert.Equal(aboveTheCap, LobbyRun.TextsOf(tile.Node));
            lobby.Player.SetCoins(1_000);
            Assert.Equal(atTheCap, LobbyRun.TextsOf(tile.Node));
            lobby.Player.SetCoins(1_001);
        }
    }

    [Theory]
    [InlineData("", false, 1)]
    [InlineData("'mLl':40", false, 1)]
    [InlineData("", true, 0)]
    public void AClickAsksForTheTableEvenIfItIsLocked(string table, bool isMock, int expected)
    {
        var tile = Show(table);
        tile.isMock = isMock;
        var clicks = 0;
        // Subscribed on the tile itself, and this handler survives RemoveListeners, as the
        // expected count of 1 shows. A mock tile raises nothing.
        tile.OnMatchSelect += () => clicks++;
        // Without its listeners the tile opens no real connection, whose failure would come at any time.
        tile.RemoveListeners();
        lobby.Host.Click(tile.Node);
        Assert.Equal(expected, clicks);
    }

    [Fact]
    public void TheContestsSealIsThereWhileAContestCountsTheTable()
    {
        var tile = Show();
        // The entry of 500 lies just on the upper limit, which still counts. The contest keeps
        // this object, so later changes to the filter reach it.
        var filter = new RummyTableFilterData { MinBuyIn = 100, MaxBuyIn = 500 };
        var contests = lobby.Store.ContestsLists;
        // The panel has to look at the contests again after each change before the icon can be
        // read. The steps build on each other, so their order matters.
        bool ShownAfter(Action change)
        {
            change();
            lobby.Panel.UpdateContestData();
            return tile.ContestIcon.IsActive;
        }

        Assert.True(ShownAfter(() => contests.AddContestToList(new() { Status = Contest.ContestStatus.Ongoing, TableFilterData = filter })));
        // At level 9 the seal goes and at 10 it comes back, though the contest itself hasn't
        // changed.
        Assert.False(ShownAfter(() => lobby.Player.SetLevel(9, 100, 0, false)));
        Assert.True(ShownAfter(() => lobby.Player.SetLevel(10, 100, 0, false)));
        Assert.False(ShownAfter(() => filter.PlayingSubVariants = [SubVariant.Turbo]));
        // The delegate is bound to the list that the line before has put in, so it must come after
        // it. An empty list restricts nothing.
        Assert.True(ShownAfter(filter.PlayingSubVariants.Clear));
        Assert.False(ShownAfter(contests.Clear));
    }

    [Fact]
    public void AVoucherTakesTheCoinsPlaceUntilItIsUsed()
    {
        var tile = Show();
        var vouchers = new VouchersGroup();
        // The voucher is worth the table's entry of 500 and doesn't run out during the test. The 1
        // at the end of the tile's text is the number of vouchers.
        vouchers.AddVoucher(new("only", DateTime.MaxValue, 500));
        tile.ShowVouchers(vouchers);
        Assert.Equal("Gin | 20 Pt | 2x | Play <sprite=1>500 | 1", LobbyRun.TextsOf(tile.Node));
        // ShowVouchers isn't called again, so the tile must follow the group by itself.
        vouchers.RemoveVoucherById("only");
        Assert.Equal(Open, LobbyRun.TextsOf(tile.Node));
    }

    [Theory]
    [InlineData(0, "?")]
    [InlineData(3, "3")]
    public void ThePacksBadgeShowsItsRaritiesInOrderAndHowManyAreCertain(int certain, string expected)
    {
        // The table is locked, so that the click opens no real connection.
        var tile = Show("'mLl':40");
        var badge = tile.m_matchRewardsView.m_collectibleTableView;
        // A first set of packs is shown so that the second has something to replace: pack 5 must
        // be gone afterwards.
        badge.SetPacksView(new() { Rarity = [5] }, isLocked: false);
        badge.SetPacksView(new() { Rarity = [4, 2], NumberOfGuaranteedPacks = certain }, isLocked: false);
        Assert.Equal(["album-pack-2", "album-pack-4"], badge.m_cardsHolder.AllBelow<Picture>().Select(pack => pack.Art));
        lobby.Host.Click(tile.Node);
        // The click passes the certain number on to the store. With 0 the badge shows a question
        // mark, but the store still gets 0.
        Assert.Equal((expected, certain), (badge.m_packNumber.Content, lobby.Store.GaranteedPackNum));
    }
}
