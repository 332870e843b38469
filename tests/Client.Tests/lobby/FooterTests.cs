using cardGames;
using cardGames.collectibles.controllers;
using cardGames.models;
using common;
using common.utils;
using Engine;
using LocalServer;
using rummy;
using rummy.models;
using rummy.views;
using static cardGames.MissionController.ChallengeStatus;

namespace Client.Tests;

/// <summary>The fixed footer and the slots, on the real settings of the local server.</summary>
public sealed class FooterTests : IDisposable
{
    private const long Hour = 3600;

    private readonly TestWorld world = new();
    private readonly TestGame game;
    private readonly Node page;

    public FooterTests()
    {
        game = world.Join(SamplePlayer.Device);
        game.LogIn();
        game.Host.Templates.AddFolder(Path.Combine(AppContext.BaseDirectory, "gallery"));
        page = game.Host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;
    }

    private static ModelManager Store => ModelManager.Instance;

    public void Dispose() => world.Dispose();

    [Fact]
    public void LevelAndDataDecideWhichButtonsAreShownAndLocked()
    {
        common.ims.IMSController.Instance.RemoveBannerByLocations("F2");
        var footer = OpenFooter();
        void Check(int level, string expected)
        {
            SetLevel(level);
            CardGamesCollectiblesController.Instance.FireLobbyDataArrived();
            game.Do(footer.RefreshAllButtons);
            Assert.Equal($"{level}: {expected}", $"{level}: {Shown(footer)}");
            Assert.Equal(Math.Max(2, expected.Split(", ").Length) * 180, footer.allButtonsHolder.Width);
        }

        Check(1, "Missions lvl 3, Quests LVL 8, Contests LVL 10");
        Check(9, "Missions 2/3, Quests LVL 17, Contests LVL 10");
        Check(10, "Missions 2/3, Quests LVL 17, Album LVL 13, Contests 1");
        Check(13, "Missions 2/3, Quests LVL 17, Album Soon, Contests 1, Challenge LVL 15");
        Check(15, "Missions 2/3, Quests LVL 17, Album Soon, Contests 1, Mini Game LVL 16");
        Check(20, "Missions 2/3, Album Soon, Contests 1");
        SampleFooter.SetQuest(percent: 40, 8 * Hour, stagesToCollect: 2);
        SampleFooter.SetAlbum(percent: 60, 200 * Hour, packs: 100);
        SampleFooter.OpenChallengeAndMiniGame();
        // The same as after a restart, whatever was shown before.
        Check(20, "Missions 2/3, Quests 40% New 2, Contests 1, Album 60% +99, Challenge, Mini Game 1");
        Store.ContestsLists.Clear();
        Store.SetDailyMissions([]);
        Check(20, "Quests 40% New 2, Album 60% +99, Challenge, Mini Game 1");
        Check(1, "Missions lvl 3, Quests LVL 8, Contests LVL 10");
    }

    [Fact]
    public void ALockedButtonSaysWhenItOpens()
    {
        common.ims.IMSController.Instance.RemoveBannerByLocations("F6");
        SetLevel(6);
        var footer = OpenFooter();
        foreach (var (level, button, opensAt) in new[] { (6, "SlotOfGameRoom", 7), (10, "Album", 13), (13, "Challenge", 15), (15, "MiniGame", 16) })
        {
            SetLevel(level);
            game.Do(footer.RefreshAllButtons);
            game.Press(button);
            Assert.EndsWith($"reach Level {opensAt}!", Assert.IsType<MessagePopup>(PopupManager.Instance.GetOpenPopup).Message);
            PopupManager.Instance.RemovePopups();
        }
    }

    [Fact]
    public void TheMissionsBarCountsOrShowsPercent()
    {
        var footer = OpenFooter();
        (int Type, int Progress, int Total, MissionController.ChallengeStatus[] Challenges, string Shown)[] cases =
        [
            (1, 0, 3, [InProgress], "Missions"),
            (1, 5, 3, [Completed, InProgress], "Missions 3/3 1"),
            (4, 125, 1000, [Awarded, InProgress], "Missions 12 %"),
            (19, 135, 1000, [InProgress], "Missions 14 %"),
            (1, 3, 3, [Completed, Completed], "Missions 2"),
            (1, 3, 3, [Awarded, Awarded], "Missions"),
            (4, 1, 0, [InProgress], "Missions"),
        ];
        foreach (var (type, progress, total, challenges, shown) in cases)
        {
            var challenge = (RummyChallenge)SampleFooter.SetMission(progress, total, challenges).GetActiveChallenge()!;
            challenge.Type = (rummy.controllers.RummyMissionController.ChallengeType)type;
            footer.DailyMissionButton_SetView();
            Assert.Equal(shown, TextOf(footer.MissionsHolder));
        }
    }

    [Fact]
    public void TheAlbumCountsDownItsLastWeekAndEndsOnce()
    {
        var footer = OpenFooter();
        var former = SampleFooter.SetAlbum(percent: 59, secondsLeft: 604_800, packs: 1);
        game.Do(footer.RefreshAllButtons);
        former.numberOfPacks = 2;
        Assert.Equal("Album 2", TextOf(footer.AlbumsHolder));
        SampleFooter.SetAlbum(percent: 90, secondsLeft: 604_799);
        former.numberOfPacks = 3;
        Assert.True(footer.album.IsCountingDown);
        Assert.False(footer.album.progressBarHolder.Active);
        Assert.Equal("", footer.album.counter.Text);

        SampleFooter.SetAlbum(percent: 90, secondsLeft: 2);
        game.Do(footer.RefreshAllButtons);
        footer.AlbumsHolder.Active = false;
        game.Do(footer.RefreshAllButtons);
        world.Run(4);

        Assert.Equal((1, false), (PopupManager.Instance.ActivePopupCount, footer.AlbumsHolder.Active));
        Assert.Empty(CardGamesCollectiblesController.Instance.Basecontroller.collectiblesModel.albums);
    }

    [Fact]
    public void ASlotChangesHandsWhenAQuestComesAndGoes()
    {
        var slots = OpenSlots();
        var slot = slots.genericBtns[2];
        Assert.Equal("Contests", TextOf(slot.Node));

        SampleFooter.SetQuest(percent: 40, 48 * Hour, momentum: 2.9);
        Assert.Equal("Quests 40% x2", TextOf(slot.Node));
        SampleFooter.SetQuest(percent: 40, 48 * Hour - 1, stagesToCollect: 1, momentum: 1.5);
        Assert.Equal("Quests Collect", TextOf(slot.Node));
        SampleFooter.SetQuest(percent: 40, secondsLeft: 1);
        Assert.StartsWith("Quests ENDS IN: ", TextOf(slot.Node));
        Store.SetQuests(null);
        world.Run(3);
        Assert.Equal("Contests", TextOf(slot.Node));
    }

    [Fact]
    public void TheGameRoomsButtonReactsOnlyWhileTheRoomIsOpen()
    {
        var slots = OpenSlots();
        var room = slots.Node.Get<GameRoomLobbyButtonDataBuilder>()!;
        var slot = slots.genericBtns[0];
        foreach (var isOpen in new[] { false, true, false })
        {
            if (isOpen)
                room.SetGameRoomToActiveArrived(0);
            else
                room.SetGameRoomToClosedArrived(0);
            Assert.Equal((isOpen, !isOpen), (slot.face.button.CanBeUsed, TextOf(slot.Node).Contains("Closed")));
        }
    }

    [Fact]
    public void ALockedButtonDoesNotOpenTheFeatureThatHadItsSlot()
    {
        var slot = OpenSlots().genericBtns[2];
        var opened = 0;
        void Click(MetaType feature, Action? action = null, GenericLobbyButtonView.LobbyButtonState state = GenericLobbyButtonView.LobbyButtonState.Running)
        {
            slot.SetButtonFromData(new() { ButtonMetaType = feature, OnclickAction = action, LobbyButtonNewState = state });
            slot.OnClick();
        }

        Click(MetaType.Contests, () => opened++);
        Click(MetaType.Contests);
        Click(MetaType.Quests, state: GenericLobbyButtonView.LobbyButtonState.Uninitialzed);
        Assert.Equal(3, opened);
        Click(MetaType.Quests, state: GenericLobbyButtonView.LobbyButtonState.Locked);
        Assert.Equal(3, opened);
    }

    [Fact]
    public void TheTimedEventsButtonsFollowItsProgress()
    {
        var slots = OpenSlots();
        var own = OpenFooter().topicalsFooterButtonView;
        own.Node.Active = own.Node.Parent!.Active = true;
        (int Level, long Points, long Target, long Hours, string Slot, string Own)[] cases =
        [
            (20, 45, 100, 20, "Fortune Chests 45%", "Event 45/100 New"),
            (20, 45, 100, 3, "Fortune Chests ENDS IN: 03:00:00", "Event  03:00:00 New"),
            (20, 120, 100, 20, "Fortune Chests Collect", "Event New"),
            (20, 5, 0, 20, "Fortune Chests", "Event New"),
            (16, 45, 100, 20, "Fortune Chests LVL 17", "Event LVL 17"),
        ];
        foreach (var (level, points, target, hours, inSlot, onOwn) in cases)
        {
            SetLevel(level);
            var state = new TimedEventState(points, target, DateUtils.UnixTimestamp() + hours * Hour, $"{points}/{target}");
            slots.Node.Get<TopicalLobbyButtonDataBuilder>()!.ReadEvent = () => state;
            slots.UpdateButtonByMetaType(MetaType.Topicals);
            own.SetView(state);
            Assert.Equal((inSlot, onOwn), (TextOf(slots.genericBtns[3].Node), TextOf(own.Node)));
        }
    }

    [Fact]
    public void TheQuestsBadgeTakesTheFirstFilterThatFits()
    {
        var badge = game.Host.Templates.Open<QuestLobbyRewardView>(page);
        string Badge(int buyIn) => badge.UpdateDisplay(new() { GameType = GameType.Gin, Buy_in = buyIn }) ? $"{badge.text.Content} {badge.Wings.Art}" : "none";
        Assert.Equal("none", Badge(500));
        SampleFooter.SetQuest(percent: 0, Hour);
        Assert.Equal(["1x quest-bag-1", "3x quest-bag-3"], [Badge(500), Badge(20_000)]);
    }

    [Fact]
    public void ALockedButtonAndTheShopHaveSoundsOfTheirOwn()
    {
        var footer = OpenFooter();
        Assert.Equal("locked panel-open", HeardAfter(() => PressContests(level: 9)));
        // A prize waits there, and its popup brings a fanfare of its own.
        Assert.Equal("button", HeardAfter(() => PressContests(level: 10)));
        Assert.Equal("cash-desk", HeardAfter(() => RummyPopupManager.Instance.ShowCashierIMSPopup()));

        void PressContests(int level)
        {
            SetLevel(level);
            footer.RefreshAllButtons();
            game.Host.Step(.01);
            footer.contests.button.Click();
        }
    }

    private string HeardAfter(Action action)
    {
        game.Do(() => PopupManager.Instance.RemoveAllPopups());
        world.Run(2);
        game.Do(SoundsController.Instance.CleanAllSFXChannels);
        game.Do(action);
        world.Step();
        return string.Join(' ', SoundsController.Instance.EffectSources.Where(source => source.IsPlaying).Select(source => Path.GetFileName(source.Playing!.Clip.Name)));
    }

    private static void SetLevel(int level) => Store.GetUser()!.SetLevel(level, total_xp_in_level: 100, xp_in_level: 0, updateView: false);

    private static string TextOf(Node holder) => string.Join(' ', holder.AllBelow<Text>().Where(text => text.IsRunning && text.Content != "").Select(text => text.Content));

    private static string Shown(LobbyFooterView footer) => string.Join(", ", footer.allButtonsHolder.Children.Where(holder => holder.Active).Select(TextOf));

    private LobbyFooterView OpenFooter()
    {
        var footer = game.Host.Templates.Find("LobbyFooter").Open<LobbyFooterView>(page);
        world.Step();
        return footer;
    }

    private DynamicLobbyFooterController OpenSlots()
    {
        var slots = game.Host.Templates.Open("FooterStates", page).GetBelow<DynamicLobbyFooterController>()!;
        world.Step();
        return slots;
    }
}
