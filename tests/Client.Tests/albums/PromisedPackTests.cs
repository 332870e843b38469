using cardGames.models;
using cardGames.views;
using common;
using common.collectibles;
using common.models;
using Gallery.quests;
using LocalServer;
using rummy.comm;
using rummy.controllers;
using rummy.views;
using rummy.views.overlays;

namespace Client.Tests;

public sealed class PromisedPackTests : IDisposable
{
    private readonly TestWorld world = new(seed: 5);

    private static RummyCollectiblesController Albums => RummyCollectiblesController.Instance;

    private static bool IsAnnouncing => OverlaysManager.Instance.GetActiveOverlay<CollectibleDeckOverlay>() != null;

    private static bool IsBagShown => OverlaysManager.Instance.GetActiveOverlay<QuestBoostRewardOverlay>() != null;

    private int PacksOnServer => world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Belongings.Packs.Values.Sum());

    public void Dispose() => world.Dispose();

    [Fact]
    public void AMatchPaysItsPacksAlsoIfTheGameCouldNotAskForThem()
    {
        var game = world.Join(SamplePlayer.Device);
        game.LogInWithAlbums();
        var before = PacksOnServer;
        world.Faults.Add(Fault.Cut(Target.Command("features/startGame")));
        SitDown(game, "kavrels");
        world.RunUntil(() => GameController.Instance.currentTable is { IsPlayerTurn: true }, gameSeconds: 60);
        GameController.Instance.SendQuitGameCommand();
        world.RunUntil(() => PacksOnServer == before + 2);
        game.Host.TakeErrors();
    }

    [Theory]
    [InlineData("kavrels", false)]
    [InlineData("kavrels", true)]
    [InlineData("brisko", true)]
    public void AMatchThatIsResumedAfterANewLoginLeadsToItsPacks(string brand, bool isRestarted)
    {
        var game = world.Launch(SamplePlayer.Device, brand).RunToLobby();
        PopupManager.Instance.RemoveAllPopups();
        LobbyController.Instance.ConnectToTable(game.FetchTable(TableOf(brand)));
        world.RunUntil(IsPlaying, gameSeconds: 60);
        if (isRestarted)
        {
            game.Dispose();
            game = world.Launch(SamplePlayer.Device, brand);
        }
        else
        {
            game.Host.SetMinimised(true);
            world.Skip(TimeSpan.FromMinutes(5.1));
            game.Host.SetMinimised(false);
            world.RunUntil(() => LobbyController.Instance.IsLoggingIn, gameSeconds: 10);
        }
        world.RunUntil(() => !LobbyController.Instance.IsLoggingIn && IsPlaying(), gameSeconds: 120);
        world.Run(2);
        SampleQuests.Win(game);

        ModularEndGameOverlay? screen = null;
        world.RunUntil(() => (screen = OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>()) is { EndGameUserControls.Node.Active: true }, gameSeconds: 120);
        Assert.Equal(2, MatchItems.OfThisMatch().Packs.Count);
        screen!.EndGameUserControls.packInventoryButton!.Click();
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is CollectiblesPopup);

        static bool IsPlaying() => GameController.Instance is { GameEnded: false, currentTable.State: > rummy.models.RummyGameState.Deal };
    }

    [Fact]
    public void TheLobbyCountsThePacksAlsoIfItsQuestionWasLost()
    {
        var game = world.Join(SamplePlayer.Device);
        game.LogInWithAlbums();
        var album = Albums.Basecontroller.albumModel!;
        var before = album.numberOfPacks;
        var player = ModelManager.Instance.GetUser()!.GetID();
        world.Backend.Visit(player, visit => visit.Give(new() { Packs = [new(Count: 2, Rarity: 3)] }));
        // By then the server no longer takes a second try for that of the login's question.
        world.Skip(TimeSpan.FromMinutes(2));
        world.Faults.Add(Fault.Cut(Target.Command("collectibles/getAlbumsList"), times: 1));

        game.Do(Albums.CountPacks);
        world.RunUntil(() => album.numberOfPacks == before + 2, gameSeconds: 60);
    }

    [Theory]
    [InlineData("kavrels")]
    [InlineData("brisko")]
    [InlineData("tessora")]
    public void EachPackIsAnnouncedOnItsTurnAndPaidOnceWhateverHappensToTheMatch(string brand)
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        var game = world.Join(SamplePlayer.Device, brand);
        game.LogInWithAlbums();
        var before = PacksOnServer;
        var shownBefore = Albums.Basecontroller.albumModel!.numberOfPacks;
        var robot = SitDown(game, brand);
        world.RunUntil(() => Albums.m_startGameDatas is { Count: > 0 }, gameSeconds: 60);
        var turns = Albums.m_startGameDatas!.ConvertAll(pack => pack.turnNumber);
        Assert.Equal(2, turns.Distinct().Count());
        Assert.All(turns, turn => Assert.InRange(turn, 2, 6));

        foreach (var turn in turns)
        {
            world.RunUntil(() => IsAnnouncing, gameSeconds: 600);
            Assert.Equal(turn, GameController.Instance.GetPlayerTurnNumber());
            // The next pack may come on the very next turn, which must not begin while the player is away.
            robot.Enabled = false;
            world.RunUntil(() => !IsAnnouncing);
            // What has been announced stays so, and what is still to come isn't lost.
            RummyGameServerManager.Instance.SimulateDisconnectEditor();
            world.RunUntil(() => GameController.Instance.IsInReconnect);
            world.RunUntil(() => !GameController.Instance.IsInReconnect, gameSeconds: 60);
            world.Run(1);
            Assert.False(IsAnnouncing);
            robot.Enabled = true;
        }
        Assert.Equal(before, PacksOnServer);

        GameController.Instance.SendQuitGameCommand();
        ModularEndGameOverlay? screen = null;
        world.RunUntil(() => (screen = OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>()) != null, gameSeconds: 60);
        world.RunUntil(() => screen!.EndGameUserControls.Node.Active, gameSeconds: 60);
        Assert.Equal((before + 2, 2), (PacksOnServer, Albums.m_startGameDatas!.Count));
        // No tile of the lobby has named a number: the match came from elsewhere.
        Assert.Equal(shownBefore + 2, Albums.Basecontroller.albumModel!.numberOfPacks);
    }

    [Theory]
    [InlineData("kavrels", true)]
    [InlineData("brisko", true)]
    [InlineData("brisko", false)]
    public void APackIsAnnouncedOnItsTurnAlsoAfterAnAbsence(string brand, bool isRestarted)
    {
        var game = world.Join(SamplePlayer.Device, brand);
        game.LogInWithAlbums();
        SitDown(game, brand);
        world.RunUntil(() => Albums.m_startGameDatas is { Count: > 0 } && game.MatchOnServer() is { Turns: 1, IsPlayersTurn: true }, gameSeconds: 60);
        var turn = Albums.m_startGameDatas!.Min(pack => pack.turnNumber);

        if (isRestarted)
        {
            game.Dispose();
            game = world.Launch(SamplePlayer.Device, brand);
            world.RunUntil(() => GameController.Instance is { GameEnded: false, IsInReconnect: false, currentTable: not null }, gameSeconds: 60);
            TableRobot.ForTable(null);
        }
        else
        {
            game.Host.SetMinimised(true);
            world.RunUntil(() => game.MatchOnServer()!.Turns == 3, gameSeconds: 170);
            game.Host.SetMinimised(false);
        }
        world.RunUntil(() => IsAnnouncing, gameSeconds: 600);
        Assert.Equal(turn, game.MatchOnServer()!.Turns);
    }

    [Fact]
    public void ATilesMarkNamesTheImprovedPackThatTheMatchBrings()
    {
        var game = world.Join(SamplePlayer.Device);
        game.LogInWithAlbums();
        while (!TableOf5000().HasKavrelsBoost)
        {
            world.Skip(TimeSpan.FromDays(1));
            game.LogInWithAlbums();
        }
        SitDown(game, "kavrels");
        world.RunUntil(() => Albums.m_startGameDatas is { Count: > 0 }, gameSeconds: 60);
        Assert.Equal(TableOf5000().RarityBoostType, Assert.Single(Albums.m_startGameDatas!, pack => pack.rarityMania > 0).maxRarity + 1);

        static CollectiblesConfigModelDefliterEdition TableOf5000() =>
            Albums.Basecontroller.collectiblesModel.LobbyconfigFilter.Single(entry => entry.TableFilterData is { MinBuyIn: 5_000 });
    }

    [Fact]
    public void AWildCardThatExpiresTakesNoNewPackFromTheCount()
    {
        var game = world.Join(SamplePlayer.Device);
        game.LogInWithAlbums();
        var album = Albums.Basecontroller.albumModel!;
        var wildCard = new CollectiblesPackModel { isJoker = true };
        wildCard.SetPackExpiration(seconds: 60);
        album.packs = [new(), wildCard];
        Albums.NewPacksAdded(3);
        Assert.Equal(5, album.numberOfPacks);
        world.Run(62);
        Assert.Equal(4, album.numberOfPacks);
    }

    [Fact]
    public void APackWaitsForTheBagOfTheSameTurn()
    {
        var game = world.Join(SamplePlayer.Device);
        game.LogInWithAlbums();
        GameController.Instance.OnTurnPassed += turn =>
        {
            if (turn == Albums.GetCurrentTurnNumber())
                OverlaysManager.Instance.ShowQuestAwardOverlay(new(QuestId: 1, turn, BagId: 0, BagsCount: 1, DicePoints: 5, Momentum: 1), null, close_delegate: null);
        };
        SitDown(game, "kavrels");
        world.RunUntil(() => IsBagShown, gameSeconds: 600);
        Assert.False(IsAnnouncing);
        world.RunUntil(() => !IsBagShown);
        world.RunUntil(() => IsAnnouncing, gameSeconds: .1);
    }

    [Fact]
    public void ThePacksOfTheLastMatchAreForgottenEvenIfThoseOfTheNewOneAreNotKnown()
    {
        var game = world.Join(SamplePlayer.Device);
        game.LogInWithAlbums();
        SitDown(game, "kavrels");
        world.RunUntil(() => Albums.m_startGameDatas is { Count: > 0 }, gameSeconds: 60);
        world.Faults.Add(Fault.Cut(Target.Command("features/startGame")));

        StartRoundCommand.HandleMetaData(firstRound: true, isReconnect: false);
        world.Run(2);
        Assert.Empty(Albums.m_startGameDatas!);
        game.Host.TakeErrors();
    }

    /// <summary>After a return to a running match the game asks what that brings. Once it is over, the answer would be nothing.</summary>
    [Fact]
    public void TheEndScreenKnowsThePacksAlsoIfTheLineWasCutAtTheMatchsEnd()
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        var game = world.Join(SamplePlayer.Device);
        game.LogInWithAlbums();
        SitDown(game, "kavrels");
        world.RunUntil(() => Albums.m_startGameDatas is { Count: 2 } && GameController.Instance.currentTable is { IsPlayerTurn: true }, gameSeconds: 60);
        world.Faults.Add(Fault.Cut(Target.ToClient("CD"), times: 1));

        SampleQuests.Win(game);
        world.RunUntil(() => GameController.Instance.IsSettled, gameSeconds: 60);
        world.Run(1);
        Assert.Equal(2, Albums.m_startGameDatas!.Count);
    }

    /// <summary>The line is cut just as the second match begins. The snapshot with which the player comes to it says nothing of packs, and the question for them is lost.</summary>
    [Fact]
    public void AContractMatchWhoseDealWasLostShowsNoPacksOfTheMatchBefore()
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        var game = world.Join(SamplePlayer.Device, "brisko");
        game.LogInWithAlbums();
        SitDown(game, "brisko");
        world.RunUntil(() => Albums.m_startGameDatas is { Count: > 0 }, gameSeconds: 60);
        GameController.Instance.SendQuitGameCommand();
        world.RunUntil(() => GameController.Instance.IsSettled, gameSeconds: 60);
        GameController.Instance.GoToLobby();
        world.Run(3);
        world.Faults.Add(Fault.Cut(Target.ToClient("C3"), times: 1));
        world.Faults.Add(Fault.Cut(Target.Command("features/reconnectGame")));

        SitDown(game, "brisko");
        world.RunUntil(() => GameController.Instance is { GameEnded: false, IsInReconnect: false, currentTable.IsPlayerTurn: true }, gameSeconds: 90);
        Assert.Empty(Albums.m_startGameDatas!);
        game.Host.TakeErrors();
    }

    /// <summary>No lobby lies between the matches, where the albums are fetched else, and the table doesn't count for the quest.</summary>
    [Fact]
    public void WhoHasJustReachedTheLevelOfTheAlbumsSeesThePacksOfARematch()
    {
        world.Backend.Get<Tables>().OpponentsRematchAnswer = RematchAnswer.Yes;
        var game = world.Join(SamplePlayer.Device);
        game.LogIn();
        var player = ModelManager.Instance.GetUser()!.GetID();
        world.Backend.Visit(player, visit =>
        {
            visit.Player.Level = LocalServer.Albums.MinLevel - 1;
            world.Backend.Get<Quests>().Running(visit)!.MinBuyIn = Rooms.All[^1].CheapestBuyIn;
        });
        world.Backend.Get<Rewards>().AlmostLevelUp(player);
        game.LogIn();
        SitDown(game, "kavrels");
        world.RunUntil(() => GameController.Instance.currentTable is { IsPlayerTurn: true }, gameSeconds: 60);
        SampleQuests.Win(game);
        world.RunUntil(() => game.Host.Root.GetBelow<EndGameUserControls>() is { Node.IsActive: true, rematchButton.Reacts: true } || ClosePopup(), gameSeconds: 60);
        game.Press("RematchButton");
        world.RunUntil(() => Albums.m_startGameDatas is { Count: > 0 }, gameSeconds: 60);

        static bool ClosePopup()
        {
            PopupManager.Instance.HidePopup();
            return false;
        }
    }

    private static TableRobot SitDown(TestGame game, string brand)
    {
        var offer = game.FetchTable(TableOf(brand));
        return Enum.Parse<Brand>(brand, ignoreCase: true).Game() switch
        {
            "G" => GinRobot.SitDown(game, offer),
            "C" => ContractRobot.SitDown(game, offer),
            _ => TileRobot.SitDown(game, offer),
        };
    }

    private static TableOffer TableOf(string brand) =>
        Rooms.Tables.Last(table => table.Game == Enum.Parse<Brand>(brand, ignoreCase: true).Game() && table.BuyIn == 5_000);
}
