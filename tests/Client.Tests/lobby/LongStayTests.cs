/*
 * Keeps a client in the lobby while hours and days go by, and checks that bonuses, missions,
 * videos and logins renew themselves. The constructor launches the game and counts logins only
 * after the lobby is reached, so the first login isn't in the count. Run plays time frame by
 * frame, Skip moves all clocks on at once, and Sleep stands for a machine whose clocks don't all
 * go on. StayUntil builds a long waking stay out of short skips. Several tests rest on one rule:
 * an open popup, video or sign-in holds a due login back until it is closed.
 */
using cardGames.comm;
using cardGames.controllers;
using cardGames.models;
using cardGames.quests;
using cardGames.views.popups;
using common;
using common.facebook;
using common.ims.views;
using common.models;
using Engine;
using Gallery.missions;
using LocalServer;
using platform;
using rummy;
using rummy.controllers;
using rummy.views;

namespace Client.Tests;

/// <summary>The window stays open for days, with the machine awake or asleep.</summary>
public sealed class LongStayTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;
    private int logins;

    public LongStayTests()
    {
        // The setting is stored before the launch, so that the first login already runs with it.
        world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        game = world.Launch(SamplePlayer.Device).RunToLobby();
        LobbyController.Instance.OnLogin += () => logins++;
    }

    private static RummyPopupManager Popups => RummyPopupManager.Instance;

    /// <summary>
    /// Looked up at each use, so a number kept from earlier can be compared with the mission of the
    /// present day.
    /// </summary>
    private static Mission Today => SampleMissions.Held(MissionKind.Daily);

    private static DailyBonus DailyBonus => (DailyBonus)ModelManager.Instance.FindBonus(Bonus.BonusTypes.Daily, subType: 0)!;

    /// <summary>
    /// Searched for at each use, so that no test holds on to a view from before a new login.
    /// </summary>
    private LobbyLeftPanelView Bonuses => game.Host.Root.GetBelow<LobbyLeftPanelView>()!;

    public void Dispose() => world.Dispose();

    /// <summary>On some machines all clocks go on while they sleep.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AfterASleepOfTheMachineWhatWasDueMeanwhileIsThereAtOnceAndTheLobbyLogsInAnew(bool clocksGoOn)
    {
        Claim(Bonus.BonusTypes.Daily);
        Claim(Bonus.BonusTypes.Hourly);
        // The schedule showing here proves that the claim took effect, so the hourly bonus seen
        // after the sleep is a new one.
        Assert.True(Bonuses.m_HourlyBonusSchedule_Half.Active);
        // What the login before still asks is refused when the new one has begun, and that is no other device.
        world.Faults.Add(Fault.Delay(Target.Command("*getActivePlan"), .3));
        CardGamesCommManager.Instance.Rest_Client.DuplicateLoginCallback += () => Assert.Fail("Another device has logged in.");
        if (clocksGoOn)
            world.Skip(TimeSpan.FromHours(8));
        else
            world.Sleep(TimeSpan.FromHours(8));
        // A fifth of a second is what "at once" means here: the bonus is checked before the test
        // waits for the login.
        world.Run(.2);
        Assert.True(Bonuses.m_HourlyBonus_Half.Node.Active);
        world.RunUntil(() => logins == 1);
        game.RunToLobby();
        world.Run(5);
        // The cast gives null for other popups too, so just a message popup fails this.
        Assert.Null(Popups.GetOpenPopup as MessagePopup);
        // The sleep has caused one login, and the waking hours that follow must not add another.
        StayUntil(hour: 21);
        Assert.Equal(1, logins);
    }

    [Fact]
    public void ADayThatBeginsWhileTheMachineSleepsIsThereAtOnce()
    {
        // One step of 13 hours leads into the next day. The login then has five game seconds to
        // come.
        world.Skip(TimeSpan.FromHours(13));
        world.RunUntil(() => logins == 1, gameSeconds: 5);
    }

    [Fact]
    public void EachNewDayBringsItsMissionsBonusesAndVideos()
    {
        Claim(Bonus.BonusTypes.Daily);
        var (mission, videos) = (Today.Number, Adverts.VideosADay);
        // Uses up the day's videos until the button is gone, so that a button found later can only
        // come from the new day.
        for (var video = 0; video < videos; video++)
        {
            game.Press("Video");
            world.RunUntil(() => Popups.GetOpenPopup is GeneralBonusPopup);
            game.Press("Collect");
            world.RunUntil(() => Popups.ActivePopupCount == 0);
        }
        Assert.Null(game.Host.FindButton("Video"));
        StayUntil(hour: 1);
        // The bonus was claimed on the first day, so the next step is 2.
        Assert.Equal((1, 2, true), (logins, DailyBonus.NextStep, game.Host.FindButton("Video") != null));
        StayUntil(hour: 9);
        Assert.True(logins == 2 && Today.Number != mission && Today.TimeLeft > TimeSpan.Zero);
        // Nothing was claimed on the second day, so the third one starts again at step 1.
        StayUntil(hour: 1);
        Assert.Equal(1, DailyBonus.NextStep);
    }

    [Fact]
    public void ANewDayClosesNoPopupAndTheMissionsBringTheirNewOnesThemselves()
    {
        game.Press("Missions");
        world.RunUntil(() => Popups.GetOpenPopup is DailyMissionPopup);
        var (popup, mission) = ((DailyMissionPopup)Popups.GetOpenPopup!, Today.Number);
        StayUntil(hour: 9);
        Assert.Same(popup, Popups.GetOpenPopup);
        // The mission has changed inside the open popup, while the due login still waits for it to
        // close.
        Assert.True(logins == 0 && Today.Number != mission && popup.m_activeState.Active);
        // The stay ends a few minutes after nine. With 23 full hours left, the counter must belong
        // to the new mission and not to the rest of the old one.
        Assert.Equal(23, TimeSpan.Parse(popup.m_activeCounter.Content).Hours);
        Assert.True(LobbyFooterView.Instance!.MissionsHolder.Active);
        game.Press("CloseButton");
        world.RunUntil(() => logins == 1, gameSeconds: 6);
    }

    [Fact]
    public void NoLoginEndsAVideoOrASignIn()
    {
        game.Press("Video");
        world.Run(1);
        // The machine sleeps in the middle of the video, which must still lead to its bonus.
        world.Sleep(TimeSpan.FromMinutes(10));
        world.RunUntil(() => Popups.GetOpenPopup is GeneralBonusPopup);
        game.Press("Collect");
        world.RunUntil(() => Popups.ActivePopupCount == 0);
        FacebookController.Instance.Login(_ => { });
        world.Sleep(TimeSpan.FromMinutes(10));
        world.Run(5);
        Assert.Equal((0, true), (logins, PlatformWindow.IsAnyOpen));
        game.Press("Cancel");
        // The login comes once the window is closed, which shows that it was due and had been held
        // back.
        world.RunUntil(() => logins == 1);
    }

    /// <summary>At this level there are no contests, whose requests would bring the notice sooner.</summary>
    [Fact]
    public void AWindowThatIsLeftOpenTakesThePlayerFromNoOtherDevice()
    {
        // The level changes at the backend alone. The client learns of it by the login forced on
        // the next line, which is why the count is 1 from here on.
        world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Level = 3);
        LobbyController.Instance.LoginAfterSessionTimeoutFromGameScene();
        world.RunUntil(() => logins == 1);
        game.RunToLobby();
        world.Run(10);
        // A popup left open would put off what the lobby does about its session.
        Popups.RemoveAllPopups();
        var tablet = world.Join("tablet");
        tablet.LogIn(SamplePlayer.Device);
        StayUntil(hour: 1);
        // Both clients reach their managers through the same static Instance, so Do and Ask choose
        // whose are meant. The window must show the notice and not log in again, which would have
        // raised the count to 2.
        Assert.Equal((1, nameof(DisconnectPopup)), (logins, game.Do(() => Popups.GetOpenPopup?.GetType().Name)));
        Assert.True(tablet.Ask<bool>(done => CardGamesCommManager.Instance.GetOwnedCardDecks((isValid, _) => done(isValid))));
    }

    [Fact]
    public void ALobbyWhoseQuestionAboutItsSessionGetsLostAsksAgain()
    {
        // Both the first question and its repetition are lost, so it takes a third one to bring
        // the login.
        world.Faults.Add(Fault.Cut(Target.Command("getDeckInventory"), times: 2));
        StayUntil(hour: 1);
        world.RunUntil(() =>
        {
            // The notice of the lost connection.
            Popups.RemoveAllPopups();
            // The condition also closes popups at each check, since an open one would hold the
            // login back.
            return logins == 1;
        }, gameSeconds: 120);
    }

    [Fact]
    public void WhatOpensDuringTheQuestionPutsTheLoginOffOnlyUntilItIsClosed()
    {
        game.Press("Missions");
        StayUntil(hour: 1);
        // The answer takes one second. The popup closes, the question goes out, and after .6
        // seconds the next popup opens while the answer is still on its way. The three seconds
        // after that let it arrive, and it must not start a login.
        world.Faults.Add(Fault.Delay(Target.Command("getDeckInventory"), seconds: 1, times: 1));
        game.Press("CloseButton");
        world.Run(.6);
        game.Press("Missions");
        world.Run(3);
        Assert.Equal(0, logins);
        game.Press("CloseButton");
        world.RunUntil(() => logins == 1, gameSeconds: 15);
    }

    [Fact]
    public void TheQuestsPagePromisesNoMoreThanItsMomentumIsWorth()
    {
        var quest = QuestsController.Instance.GetActiveQuest()!;
        quest.CurrentMomentumData = new() { Factor = 2, EndDate = world.Now.AddSeconds(20).ToUnixTimeSeconds() };
        // The event makes the page take up the new factor. No second event follows, so after 21
        // seconds the page itself must have noticed that the 20 seconds are over.
        QuestsController.Instance.FireEmptyDataReceivedEvent();
        Assert.Equal("2X", Promise());
        world.Run(21);
        Assert.Equal("1X", Promise());

        string Promise() => game.Host.Root.GetBelow<IMSRotatingBannerView>()!.Node.Find("Momentum_Text")!.Get<Text>()!.Content;
    }

    private void Claim(Bonus.BonusTypes type)
    {
        Assert.True(game.Ask<bool>(done => BonusController.Instance.ClaimBonus(type, claimedDelegate: (success, _) => done(success))));
        // Brings the panel up to date at once, so that the tests can read it right after the
        // claim.
        Bonuses.UpdateBonusView();
    }

    /// <summary>The machine is awake, so no two frames lie far apart.</summary>
    private void StayUntil(int hour)
    {
        // Steps of four minutes can't jump over an hour, so the loop stops within the first four
        // minutes of it. Called during the wanted hour, it may end after one step instead of a day
        // later.
        do
            world.Skip(TimeSpan.FromMinutes(4));
        while (world.Now.Hour != hour);
        // Gives the client frames in which to act on the new time before the test looks.
        world.Run(20);
        game.RunToLobby();
    }
}
