/*
 * Loads the worlds of tile matches and checks which room and felt a table gets from them. Most
 * tests call LogIn, which starts the game and listens to the loader's reports, and then Load,
 * which runs one load and describes its outcome as text such as "True: room, felt". A load that
 * reported twice would show two words before the colon. The last tests go through the lobby
 * instead, so that taps, a restart and payment meet a slow download.
 */
using common;
using Engine;
using Gallery.table;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>The room and felt of a tile match's world, and the way from Tessora's lobby to the table.</summary>
public sealed class TileWorldTests : IDisposable
{
    /// <summary>
    /// The room and felt shown when no world could be loaded.
    /// </summary>
    private const string OwnGround = "room-tessora, table-tessora";
    /// <summary>
    /// The folder on the content server where a test replaces single files of world 3.
    /// </summary>
    private const string Bundle = "tessora/Worlds/world_3_platform_2.bundle/";

    private readonly TestWorld world = new();
    private readonly List<bool> reports = [];
    private TestGame game = null!;

    private static TableGraphicsLoader Loader => TableGraphicsLoader.Instance;

    private static RummyTable? Table => GameController.Instance.currentTable;

    public void Dispose() => world.Dispose();

    [Fact]
    public void EveryWorldHasItsOwnGroundAndOnlyTheLastBundleIsHeld()
    {
        LogIn();
        // The number of bundles before any world is loaded. It must stay at one more than this for
        // each world, so each load has to let go of the world before it.
        var held = game.Host.TakeCensus().Bundles;
        foreach (var match in SampleTileWorlds.Matches)
        {
            var id = TableGraphicsLoaderTessora.GetWorldID(match);
            // The room's name has hyphens where the id has underscores, while the felt's name
            // keeps the id as it is.
            Assert.Equal($"True: tile-room-{id.Replace('_', '-')}, GameBG World Tessora {id}", Load(match));
            Assert.Equal(held + 1, game.Host.TakeCensus().Bundles);
        }
        // The world loaded last is still held, so asking for it again must not start a download.
        Loader.LoadTableSprites(SampleTileWorlds.Matches[^1]);
        Assert.False(Loader.IsLoading);
        // This match gets the game's own ground, and the last bundle is let go. The count is read
        // after Load, because a tuple is evaluated from left to right.
        Assert.Equal(("False: " + OwnGround, held), (Load(SampleTileWorlds.Classic("1")), game.Host.TakeCensus().Bundles));
    }

    /// <summary>
    /// In the first four cases the whole world fails and both pictures fall back. In the other
    /// three the load succeeds, and what can't be used is replaced by the game's own room, felt or
    /// both.
    /// </summary>
    [Theory]
    [InlineData("missing", "False: " + OwnGround)]
    [InlineData("damaged", "False: " + OwnGround)]
    [InlineData("silent", "False: " + OwnGround)]
    [InlineData("late", "False: " + OwnGround)]
    [InlineData("no room", "True: room-tessora, GameBG World Tessora 3")]
    [InlineData("wrong room", "True: room-tessora, table-tessora")]
    [InlineData("no felt", "True: room-brisko, table-tessora")]
    public void AFaultyWorldReportsOnceAndKeepsNothingOfTheLastOne(string fault, string expected)
    {
        LogIn();
        // World 2 is loaded first, so anything kept from it would show up in the expected text.
        Load(SampleTileWorlds.Classic("2"));
        var target = Target.Content("*world_3*");
        if (fault == "no room")
            world.Server.Hosted.Put(Bundle + "art/GameBG World Tessora 3.svg", """<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8"/>""");
        else if (fault is "no felt" or "wrong room")
            world.Server.Hosted.Put(Bundle + "templates/World Tessora 3.xml", fault == "no felt" ? """<Picture art="room-brisko"/>""" : "<Nonsense/>");
        else
            world.Faults.Add(fault switch
            {
                "missing" => Fault.Missing(target),
                "damaged" => Fault.Damage(target),
                "silent" => Fault.Silence(target),
                _ => Fault.Delay(target, 5.5),
            });
        // Seven seconds outlast the delay of 5.5, so a late world that reported a second time
        // would give "False True".
        Assert.Equal(expected, Load(SampleTileWorlds.Classic("3"), seconds: 7));
        Assert.NotEmpty(game.Host.TakeErrors());
    }

    [Fact]
    public void AWorldThatComesTooLateForOneMatchIsThereForTheNext()
    {
        LogIn();
        var table = SampleTileWorlds.Classic("3");
        world.Faults.Add(Fault.Delay(Target.Content("*world_3*"), 12));
        // After six seconds the match has been given its own ground, while the download of twelve
        // seconds is still under way.
        Assert.Equal("False: " + OwnGround, Load(table, seconds: 6));
        // Nobody waits a second time for the same download.
        Assert.Equal("False: " + OwnGround, Load(table));
        var changes = 0;
        Loader.OnTablePictureChanged += () => changes++;
        world.Run(7);
        // By now 6 + .3 + 7 = 13.3 seconds have passed and the world has arrived, but the picture
        // of the match that gave up on it must not change.
        Assert.Equal(0, changes);
        Assert.Equal("True: tile-room-3, GameBG World Tessora 3", Load(table));
        // Two loads ended without the world, but they shared one download and leave one error.
        Assert.Single(game.Host.TakeErrors());
    }

    [Fact]
    public void ASecondTapStartsNothingWhileTheWorldLoadsAndARestartFindsTheWorldAgain()
    {
        game = world.Launch(SamplePlayer.Device, "tessora").RunToLobby();
        PopupManager.Instance.RemoveAllPopups();
        Loader.OnGraphicsLoaded += (loaded, _) => reports.Add(loaded);
        world.Faults.Add(Fault.Delay(Target.Content("*world_2*"), 4));
        var store = RummyModelManager.Instance;
        LobbyController.Instance.ConnectToTable(store.GetSingleRummyMatch("2201"));
        // One second before the first world is there, a tap on another table must change nothing:
        // one report comes, and the player arrives in world 2.
        world.Run(3);
        LobbyController.Instance.ConnectToTable(store.GetSingleRummyMatch("2101"));
        AssertArrives();
        Assert.Equal([true], reports);
        game.Dispose();
        // The player still has his seat on the server, so the new launch must load the world and
        // reach the table without a tap.
        game = world.Launch(SamplePlayer.Device, "tessora");
        AssertArrives();

        void AssertArrives()
        {
            // The comparison is false while there is no table, so this also waits for the table
            // itself.
            world.RunUntil(() => TableAnimationsViewTessora.Instance != null && Table?.State > RummyGameState.Deal, gameSeconds: 60);
            Assert.Equal("tile-room-2, GameBG World Tessora 2", GroundOf(TableView.Instance!.Node));
        }
    }

    [Fact]
    public void AVoucherThatExpiresWhileTheWorldLoadsIsNotReplacedByCoins()
    {
        game = world.Launch(SamplePlayer.Device, "tessora").RunToLobby();
        var table = RummyModelManager.Instance.GetSingleRummyMatch("2201")!;
        // The voucher lasts two seconds and the world takes four, so it is valid at the tap and
        // expired when the seat would be paid for.
        RummyVoucherController.Instance.NewVouchersReceived([new() { Vouchers = [new("1", game.Host.Now.UtcDateTime.AddSeconds(2), table.Buy_in)], VouchersValue = table.Buy_in }], clearFirst: true);
        world.Faults.Add(Fault.Delay(Target.Content("*world_2*"), 4));
        LobbyController.Instance.ConnectToTable(table);
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is MessagePopup);
        // A seat paid with coins after the late load would have time to appear on the server
        // before the check.
        world.Run(5);
        Assert.Null(world.Backend.Get<Tables>().Look(RummyModelManager.Instance.GetUser()!.GetID()));
    }

    /// <summary>
    /// Gives the art of the first active picture in the room's background, and then the name of the
    /// felt.
    /// </summary>
    private static string GroundOf(Node screen) =>
        $"{screen.GetBelow<LoadBackgroundTessoraView>()!.Node.AllBelow<Picture>(onlyActive: true).First().Art}, {TableViewBase.Instance!.GetTableBG()}";

    private void LogIn()
    {
        game = world.Join(SamplePlayer.Device, "tessora");
        game.LogIn();
        world.Run(2);
        Loader.OnGraphicsLoaded += (loaded, _) => reports.Add(loaded);
    }

    /// <returns>The reports, and the room and the felt that a table then has.</returns>
    private string Load(RummySitAndGoMatch match, double seconds = .3)
    {
        reports.Clear();
        Loader.LoadTableSprites(match);
        world.Run(seconds);
        // A screen of its own for each load, destroyed at once so that the next description can't
        // find its pictures.
        var screen = new Node(game.Host.Root, "Screen");
        game.Host.Templates.Open("TileBackdrop", screen);
        var ground = GroundOf(screen);
        screen.DestroyNow();
        return $"{string.Join(' ', reports)}: {ground}";
    }
}
