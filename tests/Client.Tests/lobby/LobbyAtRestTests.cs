using cardGames;
using cardGames.collectibles.controllers;
using cardGames.comm;
using cardGames.controllers;
using cardGames.models;
using cardGames.quests;
using cardGames.views;
using cardGames.views.popups;
using common;
using common.ims;
using Engine;
using Gallery.decks;
using Gallery.topicals;
using LocalServer;
using rummy;
using rummy.controllers;
using rummy.models;
using rummy.utils;
using rummy.views;
using rummy.views.popups;
using Velmora.Bits.Minigame;

namespace Client.Tests;

/// <summary>What opens in the lobby by itself comes one after the other, and never over a search or a match.</summary>
public sealed class LobbyAtRestTests : IDisposable
{
    private static readonly string[] firstTimeFlags = ["DailyMission_FTUE_Shown", "MiniGame_FTUE_Shown"];

    private readonly TestWorld world = new();
    private TestGame game = null!;

    public LobbyAtRestTests() => world.Backend.Get<Settings>().Set("TransitionSceneActive", false);

    private static LobbyController Lobby => LobbyController.Instance;

    private static PopupBase? Popup => PopupManager.Instance.GetOpenPopup;

    private static string? Message => (Popup as MessagePopup)?.Message;

    private static bool IsAtTable => AsyncSceneLoader.Instance is { CurrentScene: BaseAsyncSceneLoader.ActiveScene.Game, IsLoading: false };

    private static int[] Flags => [.. firstTimeFlags.Select(flag => ServerPlayerStateController.Instance.GetInt(flag, -1))];

    private List<FooterButtonOverlay> Pointers => [.. game.Host.Root.AllBelow<FooterButtonOverlay>()];

    public void Dispose() => world.Dispose();

    [Fact]
    public void WhatIsOwedWaitsForItsTurnAndForTheLobby()
    {
        EnterLobby();
        Action first = () => Say("first"), second = () => Say("second"), news = () => Say("news");
        PopupTiming.Instance.Owe(first);
        PopupTiming.Instance.Owe(second);
        PopupTiming.Instance.Owe(first);
        world.Run(2);
        Assert.Equal("first", Message);
        game.Press("OK");
        world.Run(1);
        Assert.Equal("second", Message);
        game.Press("OK");
        world.Run(1);
        Assert.Null(Popup);

        SitDown();
        PopupTiming.Instance.Owe(second);
        PopupTiming.Instance.Owe(news, comesOnce: true);
        world.RunUntil(() => IsAtTable, 10);
        world.Run(3);
        Assert.Null(Popup);
        ReturnToLobby();
        RunToMessage();
        Assert.Equal("news", Message);

        // It goes before anybody can have read it.
        LogInAgain();
        RunToMessage();
        Assert.Equal("news", Message);
        world.Run(1.5);
        LogInAgain();
        world.Run(3);
        Assert.Null(Message);

        void RunToMessage() => world.RunUntil(() => Message != null || !ClosePopups());

        static void Say(string text) => PopupManager.Instance.ShowMessagePopup(text, AddMode.ShowAndRemove);
    }

    [Fact]
    public void ALoginThatLeadsBackToAMatchExplainsNothingAndTheNextLobbyExplainsOneThingAtATime()
    {
        EnterLobby();
        firstTimeFlags.Each(flag => ServerPlayerStateController.Instance.Set(flag, 0));
        SitDown();
        world.RunUntil(() => IsAtTable, 10);
        game.Dispose();
        game = world.Launch(SamplePlayer.Device);
        world.RunUntil(() =>
        {
            Assert.Empty(Pointers);
            return IsAtTable;
        });
        world.Run(2);
        Assert.Equal([0, 0], Flags);

        ReturnToLobby();
        foreach (var seen in (int[][])[[1, 0], [1, 1]])
        {
            world.RunUntil(() => ClosePopups() && Pointers.Count > 0);
            world.Run(.5);
            Assert.Equal(seen.Sum() - 1, Flags.Sum());
            world.Run(1);
            Assert.Equal(seen, Flags);
            Assert.Single(Pointers).CloseOverlay();
        }
    }

    /// <summary>Who rises by several levels from match to match meets more than one new thing in the next lobby. The button of a timed event may come late.</summary>
    [Fact]
    public void NothingElseIsExplainedBesideATimedEvent()
    {
        EnterLobby();
        game.BeginEvent();
        foreach (var flag in firstTimeFlags.Append("Topical_FTUE_Shown"))
            ServerPlayerStateController.Instance.Set(flag, 0);
        var button = LobbyFooterView.Instance!.TopicalQuestHolder;
        button.Active = false;
        Lobby.ShowTopicalLobbyFTUE();
        Lobby.ShowDailyMissionLobbyFTUE();
        world.Run(1);
        button.Active = true;
        Lobby.ShowMiniGameLobbyFTUE();
        for (var explained = 0; explained < 3; explained++)
        {
            world.Run(2);
            Assert.Single(Pointers, pointer => pointer.m_mask.IsActive).CloseOverlay();
        }
        world.Run(2);
        Assert.Empty(Pointers);
    }

    [Theory]
    [InlineData("album")]
    [InlineData("free ticket")]
    public void WhatIsOwedWaitsForWhatAnExplanationLeadsTo(string goal)
    {
        EnterLobby();
        world.Faults.Add(Fault.Delay(Target.Command("claimDynamicBonus"), 1));
        if (goal == "album")
            CardGamesPopupManager.Instance.ShowCollectiblesLobbyFTUE(AddMode.ShowAndRemove, close_delegate: null);
        else
            OverlaysManager.Instance.ShowMiniGameLobbyFTUE();
        world.Run(1.5);
        PopupTiming.Instance.Owe(() => PopupManager.Instance.ShowMessagePopup("news", AddMode.ShowAndRemove), comesOnce: true);
        game.Press("OK");
        world.RunUntil(() =>
        {
            Assert.Null(Message);
            return goal == "album" ? Popup is CollectiblesPopup : Popup is RummyVelmoraOverlayWrapper;
        });
        world.Run(1);
        game.Host.PressKey(KeyCode.Escape);
        world.RunUntil(() => Message == "news", 5);
    }

    [Fact]
    public void AnExplanationEndsWithItsLobby()
    {
        EnterLobby();
        CardGamesPopupManager.Instance.ShowCollectiblesLobbyFTUE(AddMode.ShowAndRemove, close_delegate: null);
        Assert.Single(Pointers);
        OverlaysManager.Instance.EndScene();
        Assert.Empty(Pointers);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheMiniGameOpensUnlessAMatchWasChosenMeanwhile(bool choosesMatch)
    {
        EnterLobby();
        world.RunUntil(() => MiniGameModel.Instance.ActivePlan != null);
        world.Run(2);
        world.Faults.Add(Fault.Delay(Target.Command("*getUserPlanProgress"), 2));
        game.Do(RummyMiniGameController.Instance.OpenMiniGame);
        world.Run(.5);
        if (choosesMatch)
            SitDown();
        world.RunUntil(() =>
        {
            Assert.False(choosesMatch && Popup is (LoadingAssetPopup or RummyVelmoraOverlayWrapper));
            return choosesMatch ? IsAtTable : Popup is RummyVelmoraOverlayWrapper;
        }, 15);
        world.Run(3);
        Assert.Equal((choosesMatch, !choosesMatch), (IsAtTable, Popup is RummyVelmoraOverlayWrapper));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(9)]
    [InlineData(9, true)]
    public void TheRewardOfAnInvitationIsSeenBeforeTheFirstMatchOrAfterIt(double secondsOfClaim, bool choosesTable = false)
    {
        world.Faults.Add(Fault.Delay(Target.Command("*claimBonus"), secondsOfClaim));
        game = world.Launch(configure: platform => platform with { LaunchUrl = "rummy://kavrels?iNTn=FRIEND" });
        if (choosesTable)
        {
            game.RunToLobby();
            world.Run(.5);
            Lobby.StartFtueGame();
        }
        var isInTime = secondsOfClaim < 4;
        if (!isInTime)
        {
            world.RunUntil(() => IsAtTable, 40);
            world.Run(10);
            Assert.IsNotType<ReferRedeemBonusPopup>(Popup);
            ReturnToLobby();
        }
        world.RunUntil(() => Popup != null);
        Assert.IsType<ReferRedeemBonusPopup>(Popup);
        world.Run(1);
        game.Press("Collect");
        if (isInTime)
            world.RunUntil(() => IsAtTable, 20);
    }

    [Fact]
    public void CoinsThatComeDuringASearchDontFlyOverIt()
    {
        EnterLobby();
        game.BeginEvent();
        NewTopicalsController.instance.OpenTopicalPopup(AddMode.ShowAndRemove);
        world.Run(1);
        game.Press("Collect");
        world.RunUntil(() => IsShown<TopicalRewardOverlay>(), 5);
        ClosePopups();
        world.Run(1);
        world.Faults.Add(Fault.Delay(Target.Command("claimBonus"), 1));
        var isClaimed = false;
        BonusController.Instance.BonusClaimed += () => isClaimed = true;
        Lobby.LeftPanel!.ClaimHourlyBonusButtonClicked();
        SitDown();
        game.Press("Collect");
        Assert.Equal((false, false), (IsShown<TopicalRewardOverlay>(), IsShown<CometOverlay>()));
        world.RunUntil(() => isClaimed, 3);
        Assert.Equal((true, false), (Popup is SearchingForPlayerPopup, IsShown<CometOverlay>()));

        static bool IsShown<T>() where T : OverlayBase => OverlaysManager.Instance.GetActiveOverlay<T>() != null;
    }

    [Fact]
    public void AGiftWhoseAnswerComesDuringAMatchIsSeenAfterIt()
    {
        EnterLobby();
        world.Faults.Add(Fault.Delay(Target.Command("claimDynamicBonus"), 6));
        IMSController.Instance.ExecuteAction(IMSController.Instance.FindIZoneById("deck-gift")!);
        SitDown();
        world.RunUntil(() => IsAtTable && ModelManager.Instance.NewDecks > 0, 10);
        world.Run(3);
        Assert.Null(Popup);

        ReturnToLobby();
        var seen = new HashSet<Type>();
        world.RunUntil(() =>
        {
            if (Popup != null)
                seen.Add(Popup.GetType());
            return ClosePopups() && seen.IsSupersetOf([typeof(GeneralBonusPopup), typeof(NewDeckOpeningPopup)]);
        });
    }

    /// <summary>The player is led to the match by itself, as when an opponent agrees to a rematch late.</summary>
    [Fact]
    public void ADeckWhosePicturesComeDuringAMatchIsUnwrappedAfterIt()
    {
        EnterLobby();
        world.Faults.Add(Fault.Delay(Target.Content("Decks/seaside.bundle"), 10, times: 1));
        DeckController.Instance.NewDeckAwarded(DeckPopupScene.ModelOf(DeckDesign.Seaside));
        SitDown();
        world.RunUntil(() => IsAtTable, 10);
        world.Run(10);
        Assert.Null(Popup);

        ReturnToLobby();
        world.RunUntil(() => Popup is NewDeckOpeningPopup || !ClosePopups());
    }

    /// <summary>The profile leads to the decks, also in the middle of a match.</summary>
    [Theory]
    [InlineData("getDeckInventory", false)]
    [InlineData("Decks/seaside.bundle", false)]
    [InlineData("Decks/seaside.bundle", true)]
    public void WhoAsksForADeckAtTheTableHearsThereThatItDoesNotCome(string missing, bool isSlow)
    {
        EnterLobby();
        SitDown();
        world.RunUntil(() => IsAtTable && Popup == null && GameController.Instance.currentTable is { IsPlayerTurn: true }, 20);
        var isListMissing = missing == "getDeckInventory";
        world.Faults.Add(isListMissing ? Fault.Error(Target.Command(missing), 704) : Fault.Missing(Target.Content(missing)));
        if (isSlow)
            world.Faults.Add(Fault.Delay(Target.Content(missing), 8));
        RummyPopupManager.Instance.ShowPlayerProfile(AddMode.ShowAndRemove, editable: false);
        game.Press("DeckButton");
        if (!isListMissing)
        {
            world.RunUntil(() => Popup is CardDeckSelectionPopup { m_waiting_holder.Active: false }, 5);
            Popup!.Node.AllBelow<CardDeckSelectionItem>().First(item => item.DeckModel?.BundleAddress == missing).Button_SelectDeck();
            game.Press("CloseButton");
        }
        if (isSlow)
        {
            ReturnToLobby();
            SitDown();
            world.RunUntil(() => IsAtTable, 10);
            world.Run(8);
            Assert.Null(Popup);
            ReturnToLobby();
        }
        world.RunUntil(() => Message?.Contains("deck", StringComparison.Ordinal) == true, 3);
        Assert.Equal(isSlow, Lobby.IsLobbyScene);
        game.Host.TakeErrors();
    }

    /// <summary>The level up to which the lobby has told what is new is saved with the last popup.</summary>
    [Fact]
    public void WhatHasOpenedIsAnnouncedAlsoIfAPopupHasLedToATable()
    {
        EnterLobby();
        PopupManager.Instance.ShowMessagePopup("news", AddMode.ShowAndRemove);
        var state = CardGamesStateController.Instance;
        state.SetShouldShowContestsUnlocked();
        state.SetShouldShowQuestUnlock();
        state.SaveCurrentLevelForTableUnlock(1);
        Lobby.UpdateContestsLock();
        QuestsController.Instance.CheckIfNeedToGetQuests();
        world.Run(1);
        PopupManager.Instance.HidePopup();
        Lobby.ConnectToTable(RummyModelManager.Instance.GetSingleRummyMatch("111"));
        world.RunUntil(() => IsAtTable, 10);
        ReturnToLobby();
        world.RunUntil(() => Popup is ContestsUnlockPopup || !ClosePopups());
        world.RunUntil(() => Popup?.Node.Name == "QuestUnlockPopup" || !ClosePopups());
    }

    [Fact]
    public void WhoClosesTheFirstPopupAtOnceStillHearsOfTheContests()
    {
        EnterLobby();
        var state = CardGamesStateController.Instance;
        state.SetShouldShowContestsUnlocked();
        state.SaveCurrentLevelForTableUnlock(1);
        world.Run(1);
        game.Dispose();
        game = world.Launch(SamplePlayer.Device);
        world.RunUntil(() => Lobby.IsLobbyScene && ClosePopups() && Popup is ContestsUnlockPopup, gameSeconds: 60);
    }

    [Fact]
    public void ANewRowOfChestsThatComesLateWaitsForTheLobby()
    {
        EnterLobby();
        game.BeginEvent(points: 160);
        PopupManager.Instance.RemoveAllPopups();
        world.Run(1);
        game.Change(running => running.Row = 1);
        world.Faults.Add(Fault.Delay(Target.Command("topicalactivity/getUserPlanProgress"), 8, times: 1));
        NewTopicalsController.instance.UpdateTopicalProgress();
        SitDown();
        world.RunUntil(() => IsAtTable, 10);
        world.Run(10);
        Assert.Null(Popup);
        ReturnToLobby();
        world.RunUntil(() => Popup is RummyTopicalsPopupV2 || !ClosePopups());
    }

    /// <summary>The waiting sign lets the player go on after a while.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData(704)]
    public void AnAlbumThatHasWaitedTooLongForItsListStaysAwayFromTheMatch(int? error)
    {
        EnterLobby();
        var list = Target.Command("collectibles/getAlbumsList");
        world.Faults.Add(Fault.Delay(list, 25, times: 2));
        world.Faults.Add(Fault.Cut(list, times: 1));
        world.Faults.Add(Fault.Delay(Target.Command("collectibles/getAlbumData"), 5));
        if (error is { } number)
            world.Faults.Add(Fault.Error(list, number, times: 1));
        var albums = CardGamesCollectiblesController.Instance;
        albums.Basecontroller.ClearAllAlbumsData();
        albums.GetLiveAlbums(onArrived: null);
        albums.ShowAlbumPopup(AddMode.ShowAndRemove, CardGamesCollectiblesController.StartingPage.Main);
        world.Run(31);
        SitDown();
        world.RunUntil(() => IsAtTable, 10);
        for (var seconds = 0; seconds < 20; seconds++)
        {
            world.Run(1);
            Assert.Equal((null, false), (Popup, CardGamesPopupManager.Instance.IsWaitingIndicationOn()));
        }
        game.Host.TakeErrors();
    }

    /// <summary>Whoever has waited for the answer has nothing to add, and must not take its place.</summary>
    [Fact]
    public void TheArchiveLeavesTheNoticeOfALoginElsewhereOnTheScreen()
    {
        EnterLobby();
        world.Faults.Add(Fault.Error(Target.Command("collectibles/getAlbumsArchive"), 801));
        CardGamesPopupManager.Instance.ShowAlbumsArchive();
        world.Run(5);
        Assert.IsType<DisconnectPopup>(Popup);
    }

    /// <summary>Otherwise the lobby would wait for his match for ever.</summary>
    [Fact]
    public void WhoeverTriesAgainComesBackToHisMatchWhateverElseWasSentMeanwhile()
    {
        EnterLobby();
        // No lobby knows this table, so a restart must ask for it.
        Lobby.ConnectToTable(game.FetchTable(TestTables.SingleRound));
        world.RunUntil(() => IsAtTable, 10);
        game.Dispose();
        world.Faults.Add(Fault.Cut(Target.Command("getTable"), times: 2));
        game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.RunUntil(() => Popup != null, 10);
        CardGamesCommManager.Instance.UpdateUserIDFA("device", idfa: null, status: 0, onResponse: null);
        world.Run(2);
        game.Press("OK");
        world.RunUntil(() => IsAtTable, 20);
        game.Host.TakeErrors();
    }

    /// <summary>A minimised game goes on, but nobody sees it. After a long absence it logs in again, and that takes all popups away.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhatCameWhileTheWindowWasMinimisedIsSeenAfterwards(bool opensJustBefore)
    {
        EnterLobby();
        game.Host.SetMinimised(!opensJustBefore);
        PopupTiming.Instance.Owe(() => PopupManager.Instance.ShowMessagePopup("news", AddMode.ShowAndRemove), comesOnce: true);
        world.Run(.5);
        game.Host.SetMinimised(true);
        world.Run(5);
        world.Skip(TimeSpan.FromMinutes(6));
        game.Host.SetMinimised(false);
        world.Step();
        game.RunToLobby();
        world.RunUntil(() => Message == "news" || !ClosePopups());
    }

    [Fact]
    public void AnExplanationIsNotSeenWhileTheWindowIsMinimised()
    {
        EnterLobby();
        ServerPlayerStateController.Instance.Set(firstTimeFlags[0], 0);
        Lobby.ShowDailyMissionLobbyFTUE();
        world.RunUntil(() => Pointers.Count > 0);
        game.Host.SetMinimised(true);
        world.Run(3);
        Assert.Equal(0, Flags[0]);
        game.Host.SetMinimised(false);
        world.Run(1.2);
        Assert.Equal(1, Flags[0]);
    }

    [Fact]
    public void AnExplanationThatThePlayerFollowsAtOnceHasBeenSeen()
    {
        EnterLobby();
        ServerPlayerStateController.Instance.Set(firstTimeFlags[0], 0);
        Lobby.ShowDailyMissionLobbyFTUE();
        world.RunUntil(() => Pointers.Count > 0);
        game.Press("Show me");
        Assert.NotEqual(0, Flags[0]);
    }

    /// <summary>His choice leads him back to his match too.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoeverChoosesATableOnTheWayBackHearsNoMoreOfThatWay(bool fails)
    {
        EnterLobby();
        // No lobby knows this table, so a restart must ask for it.
        var table = game.FetchTable(TestTables.SingleRound);
        Lobby.ConnectToTable(table);
        world.RunUntil(() => IsAtTable, 10);
        game.Dispose();
        world.Faults.Add(Fault.Delay(Target.Command("getTable"), 8));
        if (fails)
            world.Faults.Add(Fault.Error(Target.Command("getTable"), 5));
        game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(1);
        // A message has offered the table meanwhile.
        RummyModelManager.Instance.Cached_single_matches[table.GetID()!] = table;
        SitDown();
        world.RunUntil(() => IsAtTable, 10);
        world.RunUntil(() => Popup == null);
        for (var seconds = 0.0; seconds < 8; seconds += TestWorld.Frame)
        {
            world.Step();
            Assert.Equal((true, null), (IsAtTable, Popup));
        }
        game.Host.TakeErrors();
    }

    [Fact]
    public void TheFreeTicketComesWithALoginToAHigherLevel()
    {
        world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        game = world.Launch().RunToLobby();
        world.Run(2);
        world.Backend.Visit(RummyModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Level = 20);
        LogInAgain();
        world.RunUntil(() => LobbyFooterView.Instance is { miniGameGiftContainer: { IsActive: true } ticket } && ticket.GetBelow<Engine.Button>(onlyActive: true) != null);
    }

    [Fact]
    public void ATicketThatIsSeenAfterAMatchDoesNotLeadToTheMiniGame()
    {
        EnterLobby();
        world.Faults.Add(Fault.Delay(Target.Command("claimDynamicBonus"), 9, times: 1));
        game.Press("ActionButton");
        world.Run(6);
        SitDown();
        world.Run(12);
        ReturnToLobby();
        world.RunUntil(() => Popup is GeneralBonusPopup);
        world.RunUntil(() => Popup == null);
        world.Run(5);
        Assert.Null(Popup);
    }

    private static bool ClosePopups()
    {
        if (Popup is { IsClosing: false } popup)
            PopupManager.Instance.HidePopup(popup);
        return true;
    }

    private void EnterLobby()
    {
        game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(2);
    }

    private void SitDown()
    {
        Lobby.ConnectToTable(RummyModelManager.Instance.GetSingleRummyMatch("111"));
        Assert.IsType<SearchingForPlayerPopup>(Popup);
    }

    private void ReturnToLobby()
    {
        GameController.Instance.SendQuitGameCommand();
        world.Run(2);
        GameController.Instance.GoToLobby(Lobby.OnBackToLobbyAfterGame);
        world.RunUntil(() => Lobby.IsLobbyScene && !AsyncSceneLoader.Instance.IsLoading);
    }

    private void LogInAgain()
    {
        Lobby.LoginAfterSessionTimeoutFromGameScene();
        world.Step();
        game.RunToLobby();
    }
}
