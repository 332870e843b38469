using cardGames;
using cardGames.piggy.views;
using cardGames.views;
using common;
using common.comm;
using Engine;
using LocalServer;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using rummy.utils;
using rummy.views;

namespace Client.Tests;

/// <summary>From a tile of the lobby to the deal, and every way in which that can end sooner, against the real server.</summary>
public sealed class WayToTableTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly List<string> log = [];
    private TestGame game = null!;

    private static LobbyController Lobby => LobbyController.Instance;

    private static RummyModelManager Store => RummyModelManager.Instance;

    private static PopupBase? Popup => PopupManager.Instance.GetOpenPopup;

    private static bool IsAtTable => AsyncSceneLoader.Instance is { CurrentScene: BaseAsyncSceneLoader.ActiveScene.Game, IsLoading: false };

    private static RummySitAndGoMatch FirstTable => Store.GetSingleRummyMatch("111")!;

    private static string[] PopupTexts => [.. Popup!.Node.AllBelow<Text>(onlyActive: true).Select(text => text.Content)];

    private Matchmaking Matchmaking => world.Backend.Get<Matchmaking>();

    private bool IsSeated => world.Backend.Get<Tables>().Look(Store.GetUser()!.GetID()) != null;

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ATapOnATileLeadsThroughTheSearchToTheDeal(bool usesTransition)
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", usesTransition);
        EnterLobby();
        var tile = Lobby.Lobby_view!.MatchViews.First(view => view.Node.IsActive && !view.isLocked);
        tile.OnClick();
        world.RunUntil(() => Popup is SearchingForPlayerPopup);
        var search = (SearchingForPlayerPopup)Popup!;
        tile.OnClick();
        world.Run(1.5);
        Assert.Same(search, Popup);
        Assert.False(GameServerManager.Instance.IsConnected);

        world.RunUntil(() => Store.GetTable() != null);
        if (usesTransition)
        {
            world.Run(1);
            var opponent = Store.GetTable()!.GetPlayer(1)!.GetNewAvatarModel()!;
            Assert.Contains(opponent.NickName, PopupTexts);
            // Else his face would only now begin to load.
            Assert.Equal(opponent.NickName, search.expectedAvatar.MAvatarModel?.NickName);
            Assert.Empty(Store.GetTable()!.GetPlayer(0)!.Hand);
        }
        AssertDealComes(withinSeconds: 2);
        Assert.Equal(tile.RummyMatch.GetID(), Store.LastTableID);
    }

    [Fact]
    public void WhoReturnsWhileTheTableOpensFindsItsDeck()
    {
        Search();
        world.RunUntil(() => IsAtTable);
        game.Host.SetMinimised(true);
        world.Run(.1);
        game.Host.SetMinimised(false);
        world.Run(StartRoundCommand.START_SHUFFLE_DELAY + 1);
        Assert.Null(game.DifferenceFromServer());
        Assert.True(BaseTableAnimationView.Instance!.DeckView.deckGraphics.IsActive);
    }

    [Theory]
    [InlineData("closed before the opponent comes")]
    [InlineData("covered")]
    [InlineData("removed")]
    [InlineData("clip cancelled")]
    public void TheDealComesAlsoWithoutThePopupsExit(string mishap)
    {
        var search = Search();
        world.RunUntil(() => GameServerManager.Instance.IsConnected);
        if (mishap == "closed before the opponent comes")
            PopupManager.Instance.HidePopup(search);
        world.RunUntil(() => Store.GetTable() != null);
        world.Run(.3);
        if (mishap == "covered")
            PopupManager.Instance.ShowMessagePopup("Hello", AddMode.ShowAndKeep);
        else if (mishap == "removed")
            PopupManager.Instance.RemoveAllPopups();
        else if (mishap == "clip cancelled")
            search.Node.Get<Animator>()!.Cancel();
        AssertDealComes(withinSeconds: 2);
    }

    [Theory]
    [InlineData("Cancel", 1.9, true)]
    [InlineData("Escape", 1.9, true)]
    [InlineData("Escape", 2.3, false)]
    public void ASearchCanBeCancelledForTwoSeconds(string means, double after, bool isCancelled)
    {
        Search();
        world.Run(after);
        if (means == "Cancel")
            game.Press("Cancel");
        else
            game.Host.PressKey(KeyCode.Escape);
        world.Run(8);
        Assert.Equal((!isCancelled, !isCancelled), (IsSeated, IsAtTable));
        Assert.Null(Popup);
        Assert.Equal(isCancelled, game.ReleaseTablePictures() == 0);
    }

    [Fact]
    public void AfterACancelledSearchAnotherTableCanBeChosenAtOnce()
    {
        Search();
        world.Run(.5);
        game.Press("Cancel");
        world.Run(.3);
        var other = Lobby.Lobby_view!.MatchViews.Last(view => view.Node.IsActive && !view.isLocked);
        Assert.NotEqual(FirstTable.GetID(), other.RummyMatch.GetID());
        game.Host.Click(other.Node);
        world.RunUntil(() => Store.GetTable() != null, gameSeconds: 10);
        AssertDealComes(withinSeconds: 5);
        Assert.Equal(other.RummyMatch.GetID(), Store.LastTableID);
    }

    [Theory]
    [InlineData("nobody comes", 30, 31)]
    [InlineData("silence", 10, 20)]
    public void ASearchThatFailsSeatsNobodyAfterwards(string cause, double earliest, double latest)
    {
        Matchmaking.OpponentAfterSeconds = -1;
        Search();
        var begin = world.Now;
        world.Run(3);
        if (cause == "silence")
            world.Faults.Add(Fault.Silence(Target.ToClient()));
        world.RunUntil(() => Popup is DisconnectPopup, 40);
        Assert.InRange((world.Now - begin).TotalSeconds, earliest, latest);
        world.Faults.Clear();
        Matchmaking.OpponentAfterSeconds = 0;
        world.Run(3);
        Assert.False(IsSeated);

        game.Press("Connect");
        Assert.True(Lobby.IsLoggingIn);
        game.RunToLobby();
        Lobby.ConnectToTable(FirstTable);
        AssertDealComes(withinSeconds: 6);
    }

    /// <param name="lost">The messages that the connection loses before it breaks: the seat's answer, the opponent and the deal, or the deal alone.</param>
    [Theory]
    [InlineData("*", false)]
    [InlineData("*", true)]
    [InlineData("C3", false)]
    public void AMatchWhoseDealWasLostIsPlayedOnceTheConnectionIsBack(string lost, bool paysByVoucher)
    {
        EnterLobby();
        Lobby.ConnectToTable(Lobby.FindUnlockedTableByBuyIn(paysByVoucher ? 250 : 1_000));
        world.RunUntil(() => GameServerManager.Instance.IsConnected);
        world.Faults.Add(Fault.Silence(Target.ToClient(lost)));
        world.RunUntil(() => IsSeated);
        world.Run(1);
        world.Faults.Clear();
        RummyGameServerManager.Instance.SimulateDisconnectEditor();
        world.RunUntil(() => IsAtTable && Store.GetTable() is { State: > RummyGameState.Deal });
        Assert.DoesNotMatch("coins|vouchers", game.DifferenceInBalances() ?? "");
    }

    [Fact]
    public void ATableThatIsChosenBeforeASignInHasEndedIsPlayed()
    {
        EnterLobby();
        world.Faults.Add(Fault.Delay(Target.Command("*/login"), 3.5, times: 1) with { After = true });
        Lobby.GoogleLogin(_ => Lobby.ContinueLogin(), showWaitIndication: false);
        world.RunUntil(() => game.Host.FindButton("SignInAccount") != null);
        game.Press("SignInAccount");
        world.Run(.5);
        Lobby.ConnectToTable(FirstTable);
        AssertDealComes(withinSeconds: 10);
        world.Run(3);
        Assert.True(IsAtTable);
    }

    [Fact]
    public void AnOpponentInTheLastSecondIsPlayed()
    {
        Matchmaking.OpponentAfterSeconds = 27.5;
        Search();
        AssertDealComes(withinSeconds: 34);
    }

    [Theory]
    [InlineData(9, 10, 500, "Continue playing until you reach level 10")]
    [InlineData(100, -1, 500, "The Legend tables are coming soon!")]
    [InlineData(10, 10, 499, null)]
    [InlineData(10, 10, 500, "Looking for an opponent")]
    public void TheEntryChecksLevelAndCoins(int level, int minLevel, long coins, string? text)
    {
        EnterLobby();
        Store.GetUser()!.SetLevel(level, 100, 0, updateView: false);
        Store.GetUser()!.SetCoins(coins);
        FirstTable.Min_level = minLevel;
        FirstTable.Buy_in = 500;
        Lobby.ConnectToTable(FirstTable);
        Assert.Equal(text == "Looking for an opponent", Lobby.SearchingPlayersPopup != null);
        if (text != null)
            Assert.Contains(text, PopupTexts);
    }

    [Theory]
    [InlineData("kavrels", "111")]
    [InlineData("brisko", "1101")]
    [InlineData("tessora", "2101")]
    public void ANewcomerGoesStraightToAFirstTable(string brand, string tableId)
    {
        game = world.Launch("newcomer", brand).RunToLobby();
        Assert.IsType<SearchingForPlayerPopup>(Popup);
        Assert.Contains("You", PopupTexts);
        Assert.DoesNotContain("Cancel", PopupTexts);
        // He sees the lobby behind it, and stays there if the search fails.
        Assert.Equal("lvl 6", game.Host.Root.GetBelow<PiggyHeaderView>()!.lockIcon.GetBelow<Text>()!.Content);
        AssertDealComes(withinSeconds: 5);
        Assert.Equal(tableId, Store.LastTableID);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ARestartInTheFirstMatchStartsNoSecondSearch(bool isTableFound)
    {
        game = world.Launch("newcomer").RunToLobby();
        AssertDealComes(withinSeconds: 5);
        var gameId = Store.LastGameID;
        game.Dispose();
        if (!isTableFound)
            world.Faults.Add(Fault.Error(Target.Command("getTable"), 1));
        // The lobby of another game doesn't know the table, and must ask for it.
        game = world.Launch("newcomer", isTableFound ? "kavrels" : "brisko");
        game.Host.Log.Written += line => log.Add(line.Text);
        world.RunUntil(() => Popup != null);
        Assert.Contains(isTableFound ? "Your game is still running!\nTaking you back to your active table" : "Cannot reconnect to running game", PopupTexts);
        world.Run(3);
        // The notice of the table goes when the table is there.
        Assert.Equal((isTableFound, isTableFound), (IsAtTable, Popup == null));
        Assert.Equal(gameId, Store.LastGameID);
        if (!isTableFound)
        {
            // The lobby is free only now.
            game.Press("OK");
            world.Run(1);
            game.Host.TakeErrors();
        }
        Assert.DoesNotContain(log, line => line.Contains(nameof(SearchingForPlayerPopup)));
    }

    [Theory]
    [InlineData(Command.Reason.ConnectedFromAnotherDevice, "Reconnect")]
    [InlineData(Command.Reason.SGD_FullMaintenance, "Try again")]
    [InlineData(Command.Reason.SessionTimeOut, "Reconnect")]
    [InlineData(Command.Reason.S2SErrorDisconnected, "Relogin")]
    public void TheButtonOfAForcedDisconnectionLogsInAgain(Command.Reason reason, string button)
    {
        EnterLobby();
        var before = Store.GetUser();
        PopupManager.Instance.ShowForceDisconnectedPopup(reason);
        game.Press(button);
        game.RunToLobby();
        Assert.NotSame(before, Store.GetUser());
        Assert.Null(Popup);
    }

    [Theory]
    [InlineData(12, 500, true)]
    [InlineData(12, 501, false)]
    [InlineData(11, 500, false)]
    public void TheOpponentOfASecondGameMayBeCalledJoker(int experiment, int buyIn, bool isJoker)
    {
        Search();
        ((RummyUser)Store.GetUser()!).SetGamesPlayed(new(1, 0, 0));
        GameController.Instance.experimentFTUE = experiment;
        FirstTable.Buy_in = buyIn;
        world.RunUntil(() => Store.GetTable() != null);
        Assert.Equal(isJoker, PopupTexts.Contains("Joker"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AFirstTimeOverlayWaitsForTheLobbysPopupsAndNeverShowsAtATable(bool staysInLobby)
    {
        const string Flag = "DailyMission_FTUE_Shown";
        Search();
        ServerPlayerStateController.Instance.Set(Flag, 0);
        Lobby.ShowDailyMissionLobbyFTUE();
        world.Run(1);
        Assert.Equal(0, ServerPlayerStateController.Instance.GetInt(Flag, -1));
        if (!staysInLobby)
        {
            AssertDealComes(withinSeconds: 6);
            PopupManager.Instance.ShowMessagePopup("Hello", AddMode.ShowAndRemove);
        }
        game.Press(staysInLobby ? "Cancel" : "OK");
        world.Run(2);
        Assert.Equal(staysInLobby ? 1 : 0, ServerPlayerStateController.Instance.GetInt(Flag, -1));
    }

    [Theory]
    [InlineData("kavrels", "Kavrels")]
    [InlineData("tessora", "Tessora")]
    public void EscapeInTheLobbyAsksBeforeLeaving(string brand, string name)
    {
        EnterLobby(brand);
        AsyncSceneLoader.Instance.LoadLobbyScene(null, isReconnectFromGame: false);
        world.RunUntil(() => AsyncSceneLoader.Instance.IsCurtainClosed && Lobby.Lobby_view != null);
        game.Host.PressKey(KeyCode.Escape);
        world.RunUntil(() => !AsyncSceneLoader.Instance.IsLoading);
        Assert.Null(Popup);

        game.Host.PressKey(KeyCode.Escape);
        world.Run(1);
        Assert.Contains($"Are you sure you want to leave {name}?", PopupTexts);
        game.Press("Stay");
        world.Run(1);
        Assert.Equal((null, false), (Popup, game.Host.IsEnding));

        // The album is on its way, and would cover the question.
        game.Host.Click(LobbyFooterView.Instance!.AlbumsHolder);
        game.Host.PressKey(KeyCode.Escape);
        Assert.Null(Popup);
        world.RunUntil(() => Popup is CollectiblesPopup);
        PopupManager.Instance.RemoveAllPopups();
        world.Run(1);

        game.Host.PressKey(KeyCode.Escape);
        world.Run(1);
        game.Press("Leave");
        Assert.True(game.Host.IsEnding);
    }

    [Fact]
    public void CancelledSearchesAndUnlockChecksLeaveNothingBehind()
    {
        EnterLobby();
        Assert.Empty(game.Host.FindLeaks(() =>
        {
            Lobby.OnBackToLobbyAfterGame();
            Lobby.ConnectToTable(FirstTable);
            world.Run(1);
            game.Host.PressKey(KeyCode.Escape);
            world.Run(3);
        }));
        Assert.Equal(Store.GetUser()!.GetLevel(), CardGamesStateController.Instance.GetLastLevelBeforePopups());
    }

    [Fact]
    public void UnlockedTablesAreListedOnceForEachStakeAndRules()
    {
        EnterLobby();
        var tables = Store.Worlds!.OfType<RummyWorld>().SelectMany(room => room.GetSingleMatches()).ToList();
        tables.ForEach(table => table.Min_level = 1);
        (int Level, int BuyIn, Variant Variant, SubVariant Kind)[] terms =
        [
            (10, 1, Variant.Oklahoma, SubVariant.Regular),
            (11, 2, Variant.Kalooki51, SubVariant.Regular),
            (12, 2, Variant.Kalooki30, SubVariant.Regular),
            (12, 2, Variant.Kalooki30, SubVariant.Turbo),
            (12, 2, Variant.Oklahoma, SubVariant.Regular),
            (12, 3, Variant.Oklahoma, SubVariant.Regular),
            (13, 4, Variant.Oklahoma, SubVariant.Regular),
        ];
        foreach (var (table, term) in tables.Zip(terms))
            (table.Min_level, table.Buy_in, table.Variant, table.SubVariant) = term;
        Assert.Equal([1, 3, 4, 5], LobbyController.TablesUnlockedBetween(10, 12).Select(table => tables.IndexOf(table)));
    }

    private void EnterLobby(string brand = "kavrels")
    {
        game = world.Launch(SamplePlayer.Device, brand).RunToLobby();
        world.Run(2);
    }

    private SearchingForPlayerPopup Search()
    {
        EnterLobby();
        Lobby.ConnectToTable(FirstTable);
        return Assert.IsType<SearchingForPlayerPopup>(Popup);
    }

    private void AssertDealComes(double withinSeconds)
    {
        world.RunUntil(() => IsAtTable, withinSeconds);
        Assert.Equal(GameController.Instance.RummyRules!.HandSize, Store.GetTable()!.GetPlayer(0)!.Hand.Count);
        Assert.Null(Popup);
    }
}
