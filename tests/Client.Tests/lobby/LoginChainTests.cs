using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using cardGames;
using cardGames.comm;
using cardGames.views.popups;
using common;
using common.facebook;
using common.google;
using Engine;
using LocalServer;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using rummy.utils;
using rummy.views;
using rummy.views.overlays;

namespace Client.Tests;

/// <summary>The program from its start to a usable lobby, against the real server.</summary>
public sealed class LoginChainTests : IDisposable
{
    private const string WholeFunnel = "1 4 5 6 7 8 9 10 11 12 13 14 16 17 18 19 20 21 22 23 24 25 26 27 28 29";

    private readonly TestWorld world = new(configure: options => options with { ExtraFeatures = [new ChangedAnswers()] });
    private readonly List<string> log = [];
    private TestGame game = null!;

    private static LobbyController Lobby => LobbyController.Instance;

    private static RummyModelManager Store => RummyModelManager.Instance;

    private static PopupBase? Popup => PopupManager.Instance.GetOpenPopup;

    private int LoginsSent => log.Count(line => line.Contains("/login' sent") && !line.Contains("hybrid"));

    private int Overlays => game.Host.Root.AllBelow<WelcomeOverlay>().Count();

    private string Funnel => string.Join(' ', world.Backend.Get<Funnel>().Steps.Select(step => step.Number));

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData("newcomer", "login updateUserInfo login getMultiRequests", 0, "Guest", null)]
    [InlineData(SamplePlayer.Device, "login getAll login getMultiRequests", 1, null, 145L)]
    public void AFirstStartEndsInAFilledLobby(string device, string requests, int prizes, string? name, long? gems)
    {
        Launch(device);
        var bar = new List<float>();
        world.RunUntil(() => Lobby.IsLoggingIn);
        for (var overlay = game.Host.Root.GetBelow<WelcomeOverlay>()!; Lobby.IsLoggingIn && bar.Count < 200; world.Step())
            bar.Add(overlay.m_loader.DrawnBar.Amount);
        Assert.Equal(bar.Order(), bar);
        Assert.InRange(bar[0], .5f, .55f);
        Assert.InRange(bar[^1], .98f, 1);
        Assert.Equal(prizes > 0, Popup is cardGames.views.popups.ContestWinPopup);
        game.RunToLobby();
        world.Run(2);

        AssertLobbyStands();
        Assert.Equal(WholeFunnel, Funnel);
        var sent = log.Select(line => Regex.Match(line, @"^Request '.*/(login|getAll|updateUserInfo|getMultiRequests)' sent").Groups[1].Value);
        Assert.Equal(requests, string.Join(' ', sent.Where(command => command != "")));
        Assert.Equal((prizes, 0), (ContestsController.Instance.ContestsToClaim.Count, MissionController.Instance.ToClaimMissions.Count));
        Assert.Equal(0, ServerPlayerStateController.Instance.GetInt("Topical_FTUE_Shown", -1));
        Assert.Equal(name ?? Store.GetUser()!.Nickname, Store.GetUser()!.Nickname);
        var header = game.Host.Root.GetBelow<LobbyHeaderView>()!;
        Assert.Equal(gems, header.IsHeaderGemsActive ? header.HeaderGemsText.Amount : null);
        Assert.Equal(Store.InitialWorldId, Lobby.Lobby_view!.calculatedWorldIndex.ToString());
    }

    [Fact]
    public void WhatGreetsThePlayerComesInItsOrder()
    {
        Launch(SamplePlayer.Device).RunToLobby();
        var player = Store.GetUser()!.GetID();
        SignInProviders.SetAllLinked(true);
        ServerPlayerStateController.Instance.Set("DailyMission_FTUE_Shown", 0);
        world.Run(1);
        game.Dispose();
        world.Backend.Visit(player, visit => visit.Player.Level = 22);
        world.Backend.Get<Presents>().WaitsAtLogin = true;
        world.Backend.Get<Missions>().LeavePrize = true;
        world.Backend.Get<Messages>().Sample = "offer-three";
        world.Backend.Get<Invitations>().AddFriendOf(player);
        Launch(SamplePlayer.Device);
        var seen = new List<string>();
        world.RunUntil(() =>
        {
            if (Popup is { IsClosing: false } popup)
            {
                seen.Add(popup.GetType().Name);
                PopupManager.Instance.HidePopup(popup);
            }
            // The hint at the daily missions' button comes last.
            return game.Host.Root.GetBelow<FooterButtonOverlay>() != null;
        });
        Assert.Equal(
            ["PlaftormsReconnectPopup", "GeneralBonusPopup", "AdHocMissionClaimPopup", "IMSPOPopup", "ReferRedeemBonusPopup", "ContestWinPopup", "OverlayTableUnlocked"],
            seen);
    }

    [Theory]
    [InlineData("minimised")]
    [InlineData("logged in elsewhere")]
    [InlineData("at the table")]
    [InlineData("table taken over")]
    [InlineData("support")]
    public void ASecondLoginEndsInTheSameLobby(string cause)
    {
        Launch(SamplePlayer.Device).RunToLobby();
        world.Run(2);
        var tiles = Lobby.Lobby_view!.MatchViews.Count();
        var first = Store.GetUser();
        LogInAgain(cause);
        Assert.True(Lobby.IsLoggingIn);
        game.RunToLobby();
        world.Run(2);

        AssertLobbyStands();
        Assert.NotSame(first, Store.GetUser());
        Assert.Equal((2, tiles), (LoginsSent, Lobby.Lobby_view!.MatchViews.Count()));
        Assert.Equal(WholeFunnel, Funnel);
    }

    [Fact]
    public void LoginsAndTripsToATableLeaveNothingBehind()
    {
        Launch(SamplePlayer.Device).RunToLobby();
        Assert.Empty(game.Host.FindLeaks(() =>
        {
            LogInAgain("at the table");
            game.RunToLobby();
            world.Run(6);
        }));
    }

    [Fact]
    public void AShortAbsenceOrAReturnFromATableLogsNobodyIn()
    {
        Launch().RunToLobby();
        Minimise(TimeSpan.FromSeconds(290));
        AsyncSceneLoader.Instance.LoadGameScene(() => AsyncSceneLoader.Instance.LoadLobbyScene(null, false));
        game.RunToLobby();
        world.Run(3);
        AssertLobbyStands();
        Assert.Equal(1, LoginsSent);
    }

    [Theory]
    [InlineData(.5, 1)]
    [InlineData(2, 2)]
    public void ANewLoginEndsTheOneThatIsUnderWay(double after, int sent)
    {
        world.Faults.Add(Fault.Delay(Target.Command("login"), 4, times: 1));
        Launch();
        world.RunUntil(() => Lobby.IsLoggingIn);
        var setups = 0;
        Lobby.OnLogin += () => setups++;
        world.Run(after);
        Lobby.ShowWelcomeOverlay();
        world.Step();
        Assert.Equal(1, Overlays);
        game.RunToLobby();
        var user = Store.GetUser();
        world.Run(5);
        AssertLobbyStands();
        Assert.Equal((1, sent, user), (setups, LoginsSent, Store.GetUser()));
        Assert.True(game.Ask<bool>(answer => RummyCommManager.Instance.RequestUserStats((success, _) => answer(success), 0)), "The token is no longer valid.");
    }

    [Theory]
    [InlineData("no player", false, "OK")]
    [InlineData("refused", false, "Escape")]
    [InlineData("refused", true, "OK")]
    [InlineData("no answer", false, "OK")]
    [InlineData("refused", false, "a long absence")]
    [InlineData("no answer", false, "a long absence")]
    public void AFailedLoginShowsItsPopupAndClosingItTriesAgain(string fault, bool isSocial, string closing)
    {
        var answers = world.Backend.Get<ChangedAnswers>();
        answers.Change = fault switch
        {
            "no player" => answer => answer.Remove("plr"),
            "refused" => answer => answer["sts"] = "F",
            _ => null,
        };
        if (fault == "no answer")
            world.Faults.Add(Fault.Missing(Target.Command("login"), times: 2));
        if (isSocial)
            ChooseAtFirstStart("Facebook", "Anouk Verhoef");
        else
            Launch();
        world.RunUntil(() => Popup is MessagePopup);
        var sent = LoginsSent;
        // Longer than a first start waits before it lets a guest in.
        world.Run(12);
        Assert.Equal((true, sent), (Lobby.IsLoggingIn, LoginsSent));
        answers.Change = null;
        if (closing == "OK")
            game.Press("OK");
        else if (closing == "Escape")
            game.Host.PressKey(KeyCode.Escape);
        else
            Minimise(TimeSpan.FromMinutes(5));
        game.RunToLobby();
        world.Run(1);
        AssertLobbyStands();
        Assert.Equal(isSocial ? "Facebook" : "", StateController.Instance.GetSignedInProvider());
        game.Host.TakeErrors();
    }

    [Fact]
    public void ALoginWhoseFirstTryIsLostShowsNothingOld()
    {
        Launch(SamplePlayer.Device).RunToLobby();
        world.Backend.Visit(Store.GetUser()!.GetID(), visit => visit.Player.Coins = 77_000);
        world.Faults.Add(Fault.Cut(Target.Command("login"), times: 1));
        Lobby.ShowWelcomeOverlay();
        game.RunToLobby();
        Assert.Empty(world.Faults.All);
        Assert.Equal(77_000, Store.GetUser()!.GetCoins());
    }

    [Fact]
    public void MaintenanceKeepsThePlayerAtItsNotice()
    {
        world.Backend.Get<Accounts>().Maintenance = true;
        Launch();
        world.Run(5);
        Assert.IsType<MaintenancePopup>(Popup);
        Assert.Null(Store.GetUser());
    }

    [Theory]
    [InlineData(9, "")]
    [InlineData(15, "10")]
    [InlineData(25, "10 20")]
    public void ASlowLoginIsReported(int seconds, string reports)
    {
        world.Faults.Add(Fault.Delay(Target.Command("login"), seconds - 1.2));
        Launch().RunToLobby();
        world.Run(20);
        Assert.Equal(reports, string.Join(' ', new[] { 10, 20 }.Where(limit => log.Exists(line => line.Contains($"login hasn't finish in {limit} seconds")))));
    }

    [Theory]
    [InlineData("settings")]
    [InlineData("no avatar files")]
    [InlineData("silent avatar files")]
    [InlineData("flags")]
    [InlineData("hybrid login")]
    [InlineData("batch")]
    [InlineData("Facebook")]
    [InlineData("Google")]
    public void NoSilentServiceStopsTheLogin(string service)
    {
        const double ForEver = 1000;
        if (service is "Facebook" or "Google")
        {
            ChooseAtFirstStart(service, "Anouk Verhoef");
            game.RunToLobby().Dispose();
        }
        world.Faults.Add(service switch
        {
            "settings" => Fault.Delay(Target.Web("*settings/*"), ForEver),
            "no avatar files" => Fault.Missing(Target.Content("*vatar*")),
            "silent avatar files" => Fault.Delay(Target.Content("*vatar*"), ForEver),
            "flags" => Fault.Delay(Target.Command("*getAll"), ForEver),
            "hybrid login" => Fault.Delay(Target.Command("hybrid/login"), ForEver),
            "batch" => Fault.Delay(Target.Command("*getMultiRequests"), ForEver),
            _ => Fault.Delay(Target.Web("*sign-in/*"), ForEver),
        });
        Launch(service is "Facebook" or "Google" ? "newcomer" : SamplePlayer.Device);
        if (service == "Google")
        {
            world.RunUntil(() => game.Host.FindButton("Cancel") != null);
            game.Press("Cancel");
        }
        game.RunToLobby(gameSeconds: 60);
        Assert.NotEmpty(Lobby.Lobby_view!.MatchViews);
        game.Host.TakeErrors();
    }

    [Theory]
    [InlineData("denies", null)]
    [InlineData("fails", "g-1")]
    [InlineData("is refused", "g-1")]
    public void OnlyTheHybridLoginsNoGivesARunningGameUp(string hybridLogin, string? lastGame)
    {
        world.Backend.Get<ChangedAnswers>().Change = answer => answer["mGe"] = new JsonObject { ["gMId"] = "g-1", ["gTId"] = "7" };
        if (hybridLogin == "fails")
            world.Faults.Add(Fault.Missing(Target.Command("hybrid/login")));
        world.Faults.Add(Fault.Delay(Target.Command("*getAdsRemovalData"), 1));
        Launch();
        if (hybridLogin == "is refused")
            Lobby.OnLogin += () => CommManagerJava.Instance.GetAdsRemovalData(null);
        world.RunUntil(() => Funnel.EndsWith("29"));
        Assert.Equal(lastGame, Store.LastGameID);
        Assert.Equal(lastGame != null, game.Host.TakeErrors().Any(error => error.Text == "Hybrid login request failed"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AFirstStartCountsDownToAGuest(bool showsButtons)
    {
        world.Backend.Get<Settings>().Set("SplashSignInEnabled", showsButtons);
        ChooseAtFirstStart();
        world.Run(9.8);
        Assert.Equal((showsButtons, 0), (game.Host.FindButton("Guest") != null, LoginsSent));
        game.RunToLobby(gameSeconds: 1);
        Assert.Equal("Guest", StateController.Instance.GetSignedInProvider());
        game.Dispose();
        Launch().RunToLobby(gameSeconds: 3);
    }

    [Theory]
    [InlineData("Facebook", "Anouk")]
    [InlineData("Google", "Anouk Verhoef")]
    public void WhoeverSignsInTakesHisTimeAndIsSignedInAtTheNextStart(string provider, string name)
    {
        ChooseAtFirstStart(provider);
        world.Run(15);
        Assert.Equal(0, LoginsSent);
        game.Press("Anouk Verhoef");
        for (var start = 0; start < 2; start++)
        {
            game.RunToLobby(gameSeconds: 3);
            world.Run(12);
            AssertLobbyStands();
            Assert.Equal((1, provider, name), (LoginsSent, StateController.Instance.GetSignedInProvider(), Store.GetUser()!.Nickname));
            Assert.True(provider == "Google" ? GoogleController.Instance.SignedIn : FacebookController.Instance.IsLoggedIn());
            game.Dispose();
            Launch();
        }
    }

    [Theory]
    [InlineData("Mirela Stanescu")]
    [InlineData("Anouk Verhoef")]
    public void ANewMachineOnWhichSomebodyHasSignedInGetsAGuestOfItsOwn(string account)
    {
        ChooseAtFirstStart("Facebook", account);
        game.RunToLobby();
        var player = Store.GetUser()!.GetID();
        Lobby.FBLogOut(logoutCallback: null);
        world.RunUntil(() => Store.GetUser()!.GetID() != player, gameSeconds: 10);
        Assert.Equal(1, Store.GetUser()!.GetLevel());
        // No device is his own, and support finds him all the same.
        world.Backend.Get<Settings>().Set("LoginAsOtherUserEnabledIds", Store.GetUser()!.GetID().ToString());
        SignInProviders.SetAllLinked(false);
        LoginAsUserController.Instance.LoginAsOtherUser(player);
        world.RunUntil(() => Store.GetUser()!.GetID() == player, gameSeconds: 10);
        world.Run(1);
        // Nobody has played with his account on support's machine.
        Assert.Equal("0", game.Host.Preferences.GetText(SignInProviders.LinkedKey(SignInProviders.Facebook)));
    }

    [Theory]
    [InlineData("Facebook", "/social/me")]
    [InlineData("Facebook", "/sign-in/*")]
    [InlineData("Google", "/sign-in/*")]
    [InlineData("Facebook", null)]
    [InlineData("Google", null)]
    public void NobodyBecomesAGuestBecauseHisConnectionIsPoor(string provider, string? onlyLoss)
    {
        ChooseAtFirstStart(provider, "Mirela Stanescu");
        var player = game.RunToLobby().Do(() => Store.GetUser()!.GetID());
        game.Dispose();
        if (onlyLoss != null)
            world.Faults.Add(Fault.Missing(Target.Web(onlyLoss), times: 1));
        else
            new[] { Target.Web("/sign-in/*"), Target.Command("login") }.Each(target => world.Faults.Add(Fault.Missing(target)));
        Launch();
        if (onlyLoss == null)
        {
            world.RunUntil(() => Popup is MessagePopup);
            world.Faults.Clear();
            game.Press("OK");
        }
        game.RunToLobby();
        world.Run(1);
        Assert.Equal((player, false), (Store.GetUser()!.GetID(), PopupManager.Instance.IsPopupOfTypeGoingToBeShown<PlaftormsReconnectPopup>()));
        game.Host.TakeErrors();
    }

    [Fact]
    public void WhoeverMinimisesTheProgramAsItStartsStaysSignedIn()
    {
        ChooseAtFirstStart("Facebook", "Mirela Stanescu");
        game.RunToLobby().Dispose();
        Launch();
        Minimise(TimeSpan.FromSeconds(1));
        game.RunToLobby();
        Assert.Equal("Mirela", Store.GetUser()!.Nickname);
    }

    [Theory]
    [InlineData("Facebook", 2)]
    [InlineData("Google", 15)]
    public void ACancelledSignInBringsButtonsAndCountdownBack(string provider, int secondsInWindow)
    {
        ChooseAtFirstStart(provider);
        world.Run(secondsInWindow);
        game.Press("Cancel");
        world.Run(1);
        Assert.NotNull(game.Host.FindButton("Guest"));
        game.RunToLobby(gameSeconds: 11);
        Assert.Equal((1, "Guest"), (LoginsSent, StateController.Instance.GetSignedInProvider()));
        game.Host.TakeErrors();
    }

    [Fact]
    public void AGuestSignsInFromTheLobbyAndOutAgain()
    {
        Launch().RunToLobby();
        var told = new List<bool>();
        Lobby.FacebookLogin(told.Add, showWaitIndication: true);
        game.Press("Anouk Verhoef");
        world.Run(2);
        Assert.Equal(("Anouk", false), (Store.GetUser()!.Nickname, CardGamesPopupManager.Instance.IsWaitingIndicationOn()));
        Lobby.FBLogOut(told.Add);
        world.Run(2);
        AssertLobbyStands();
        Assert.Equal([true, true], told);
        Assert.Equal((3, false), (LoginsSent, Lobby.IsConnectedToAnyPlatform()));
    }

    [Theory]
    [InlineData("Google", null)]
    [InlineData("Google", "refused")]
    [InlineData("Google", "lost")]
    [InlineData("Facebook", null)]
    public void NobodySitsDownBeforeHisSignInHasEnded(string provider, string? firstTry)
    {
        Launch().RunToLobby();
        world.Run(1);
        world.Faults.Add(Fault.Delay(Target.Command("hybrid/login"), 3, times: 1));
        if (firstTry == "refused")
            world.Backend.Get<ChangedAnswers>().Change = answer => answer["sts"] = "F";
        else if (firstTry == "lost")
            world.Faults.Add(Fault.Missing(Target.Command("login"), times: 2));
        if (provider == "Google")
            LobbyLeftSocialButtonView.Instance!.GoogleLoginClicked();
        else
            LobbyLeftSocialButtonView.Instance!.FacebookLoginClicked();
        game.Press("Anouk Verhoef");
        if (firstTry != null)
        {
            world.RunUntil(() => Popup is MessagePopup);
            world.Backend.Get<ChangedAnswers>().Change = null;
            game.Press("OK");
        }
        for (var second = 0; second < 2; second++)
        {
            world.Run(1);
            Assert.DoesNotContain(Lobby.Lobby_view!.MatchViews, tile => game.Host.CanClick(tile.Node));
        }
        world.Run(3);
        Assert.False(CardGamesPopupManager.Instance.IsWaitingIndicationOn());
        AssertLobbyStands();
        game.Host.TakeErrors();
    }

    [Theory]
    [InlineData("Google", false)]
    [InlineData("Google", true)]
    [InlineData("Facebook", true)]
    public void AnAccountThatIsChosenInTheMiddleOfANewLoginCounts(string provider, bool isRequestSent)
    {
        Launch().RunToLobby();
        CardGamesPopupManager.Instance.ShowSettingsPopup(AddMode.ShowAndKeep, disable_FB_button: false);
        game.Press(provider);
        world.RunUntil(() => game.Host.FindButton("Mirela Stanescu") != null);
        Minimise(TimeSpan.FromHours(2));
        world.Run(.7);
        if (isRequestSent)
            world.RunUntil(() => Lobby.IsWaitingForAdmission);
        game.Host.Click(game.Host.FindButton("Mirela Stanescu")!.Node);
        world.Run(1);
        game.RunToLobby();
        world.Run(1);
        Assert.Equal((provider, "Mirela"), (StateController.Instance.GetSignedInProvider(), Store.GetUser()!.Nickname));
        AssertLobbyStands();
    }

    [Fact]
    public void WhoeverClosesTheWindowOfASlowSilentSignInStaysSignedIn()
    {
        ChooseAtFirstStart("Google", "Mirela Stanescu");
        game.RunToLobby();
        world.Faults.Add(Fault.Delay(Target.Web("/sign-in/google/resume"), 8, times: 1));
        Lobby.ShowWelcomeOverlay();
        world.RunUntil(() => game.Host.FindButton("Cancel") != null);
        game.Host.PressKey(KeyCode.Escape);
        game.RunToLobby().Host.TakeErrors();
        game.Dispose();
        Launch().RunToLobby();
        Assert.Equal("Mirela", Store.GetUser()!.Nickname);
    }

    [Fact]
    public void NobodySitsDownWhileHisProfileIsFetched()
    {
        ChooseAtFirstStart("Facebook", "Mirela Stanescu");
        game.RunToLobby();
        world.Run(1);
        AssertLobbyStands();
        world.Faults.Add(Fault.Delay(Target.Web("/social/me"), 3, times: 1));
        Lobby.ContinueLogin();
        world.Run(1);
        Assert.DoesNotContain(Lobby.Lobby_view!.MatchViews, tile => game.Host.CanClick(tile.Node));
    }

    [Theory]
    [InlineData("WasLoggedInToGoogle", "1", null, "Google")]
    [InlineData("WasLoggedInToFB", "100001", 30, "Facebook")]
    [InlineData("WasLoggedInToFB", "1", 29, null)]
    [InlineData("WasLoggedInToFB", "1", -600, "Facebook")]
    [InlineData("WasLoggedInToFB", "0", null, null)]
    [InlineData("WasLoggedInToApple", "1", null, null)]
    public void AnAccountThatIsNoLongerSignedInIsMissed(string key, string value, int? minutesSinceSignOut, string? missed)
    {
        var preferences = world.Join().Host.Preferences;
        preferences.SetText(key, value);
        if (minutesSinceSignOut is { } minutes)
            preferences.SetText("LogOutTime", world.Now.LocalDateTime.AddMinutes(-minutes).ToString(System.Globalization.CultureInfo.InvariantCulture));
        Assert.Equal(missed, SignInProviders.FindLostAccount());
    }

    [Fact]
    public void ALoginClosesAllPopupsButThoseFromWhichOneSignsIn()
    {
        Launch().RunToLobby();
        PopupManager.Instance.ShowMessagePopup("An old message", AddMode.ShowAndKeep);
        CardGamesPopupManager.Instance.ShowSettingsPopup(AddMode.ShowAndKeep, disable_FB_button: false);
        world.Run(1);
        Lobby.ContinueLogin();
        world.Run(1);
        Assert.Equal((1, "RummySettingsPopup"), (PopupManager.Instance.ActivePopupCount, Popup?.GetType().Name));
    }

    [Fact]
    public void ANewcomerKeepsTheAvatarThatHeHasMade()
    {
        Launch().RunToLobby();
        var avatar = Store.GetUser()!.GetMAvatar()!;
        avatar.NickName = "Mila";
        avatar.Gender = common.models.MAvatarModel.GenderType.Female;
        MAvatarController.Instance.UpdateAvatarInfo();
        world.Run(.2);
        Lobby.ShowWelcomeOverlay();
        game.RunToLobby();
        Assert.Equal(("Mila", avatar.Gender), (Store.GetUser()!.Nickname, Store.GetUser()!.GetMAvatar()!.Gender));
    }

    [Fact]
    public void FilesThatKeepFailingAreFetchedAgainAfterTheOk()
    {
        Launch().RunToLobby();
        var answers = 0;
        Fetch();
        world.RunUntil(() => game.Host.FindButton("OK") != null);
        var before = answers;
        world.Run(2);
        Assert.Equal(before, answers);
        game.Press("OK");
        world.Step();
        Assert.Equal((true, null), (answers > before, game.Host.FindButton("OK")));
        game.Host.TakeErrors();

        void Fetch() => RemoteAssetManager.instance.LoadJSON("nothing.json", (_, _) =>
        {
            if (++answers < 20)
                Fetch();
        }, CahceRefreshInterval.Always);
    }

    [Theory]
    [InlineData("*", FaultKind.Silence)]
    [InlineData("Popups/*", FaultKind.Damage)]
    public void WithoutTheContentHostThePlayerComesInAtOnceAndCanUseTheLobby(string files, FaultKind fault)
    {
        world.Faults.Add(new(Target.Content(files), fault));
        Launch(SamplePlayer.Device).RunToLobby(gameSeconds: 15);
        world.Run(45);
        Assert.False(game.Host.Root.GetBelow<LobbyErrorMessagePopup>()!.m_errorMessageMask.Active);
        world.Faults.Clear();
        world.RunUntil(() => Store.AvatarData.GetItemByID("2_om14") != null, gameSeconds: 120);
        game.Host.TakeErrors();
    }

    [Fact]
    public void SupportThatLooksAtAGuestWithoutANameLeavesHimAsHeIs()
    {
        const string Guest = "guest";
        string Look() => world.Backend.Get<Accounts>().LogIn(Guest)["plr"]!["avr"]?.ToJsonString() ?? "";
        var look = Look();
        ChooseAtFirstStart("Facebook", "Anouk Verhoef");
        game.RunToLobby();
        world.RunUntil(() => Store.Social_model.AppFriends.Count > 0);
        LoginAsUserController.Instance.Login(Guest, externalUserID: "");
        world.RunUntil(() => Lobby.IsLoggingIn);
        game.RunToLobby();
        world.Run(1);
        Assert.Equal((look, MAvatarController.DEFAULT_AVATAR_NAME), (Look(), Store.GetUser()!.Nickname));
        Assert.Empty(Store.Social_model.AppFriends);
    }

    [Theory]
    [InlineData("ActionButton")]
    [InlineData("Album")]
    [InlineData("the mini-game")]
    [InlineData("Video")]
    [InlineData("a video that plays")]
    public void WhoeverHasLoggedInElsewhereIsToldWhateverHePresses(string button)
    {
        Launch(SamplePlayer.Device).RunToLobby();
        world.Run(2);
        PopupManager.Instance.RemoveAllPopups();
        var watches = button == "a video that plays";
        if (watches)
        {
            game.Press("Video");
            world.Run(1);
        }
        world.Backend.Get<Accounts>().LogIn(game.Device);
        if (button == "Video")
        {
            // Whoever comes back to the window has the adverts checked at once.
            game.Host.SetMinimised(true);
            world.Run(1);
            game.Host.SetMinimised(false);
            world.Run(1);
        }
        // A free ticket lies over the mini-game's own button.
        if (button == "the mini-game")
            game.Do(RummyMiniGameController.Instance.OpenMiniGame);
        else if (!watches)
            game.Press(button);
        world.Run(watches ? 5 : 1);
        Assert.IsType<DisconnectPopup>(Popup);
        CommManagerJava.Instance.GetPiggy(completed: null);
        world.Run(1);
        Assert.IsType<DisconnectPopup>(Popup);
        Assert.Equal(1, PopupManager.Instance.ActivePopupCount);
        // Nothing goes on asking what is refused.
        var refusals = 0;
        CardGamesCommManager.Instance.Rest_Client.DuplicateLoginCallback += () => refusals++;
        game.Do(RummyMiniGameController.Instance.CheckMiniGameUnlocked);
        world.Run(10);
        Assert.InRange(refusals, 0, 1);
        game.Press("Reconnect");
        world.RunUntil(() => Lobby.IsLoggingIn);
        game.RunToLobby();
        world.Run(1);
        // The video that he has watched still pays.
        Assert.Equal(watches, Popup is GeneralBonusPopup);
        AssertLobbyStands();
    }

    [Fact]
    public void SupportCanChangeNoAccountWhileItLooksAtAPlayer()
    {
        world.Backend.Get<Accounts>().LogIn("guest");
        ChooseAtFirstStart("Facebook", "Anouk Verhoef");
        game.RunToLobby();
        var support = Store.GetUser()!.GetID();
        var ground = game.Host.Root.GetBelow<LobbyHeaderView>()!.sectionGrounds[0];
        var color = ground.Color;
        LoginAsUserController.Instance.Login("guest", externalUserID: "");
        world.RunUntil(() => Lobby.IsLoggingIn);
        game.RunToLobby();
        Assert.NotEqual(color, ground.Color);
        CardGamesPopupManager.Instance.ShowSettingsPopup(AddMode.ShowAndKeep, disable_FB_button: false);
        world.Run(1);
        Assert.Null(game.Host.FindButton("Facebook") ?? game.Host.FindButton("Google"));
        LoginAsUserController.Instance.LogoutFromOtherUserMode();
        world.RunUntil(() => Lobby.IsLoggingIn);
        game.RunToLobby();
        Assert.Equal((support, true, color), (Store.GetUser()!.GetID(), FacebookController.Instance.IsLoggedIn(), ground.Color));
    }

    private TestGame Launch(string device = "newcomer")
    {
        log.Clear();
        // A newcomer would be sent on to his first table.
        world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        game = world.Launch(device);
        game.Host.Log.Written += line => log.Add(line.Text);
        return game;
    }

    private void ChooseAtFirstStart(params string[] buttons)
    {
        world.Backend.Get<Settings>().Set("BlockWelcomeButtons", false);
        Launch();
        world.RunUntil(() => Funnel.EndsWith("11"));
        buttons.Each(game.Press);
    }

    private void Minimise(TimeSpan time)
    {
        game.Host.SetMinimised(true);
        world.Skip(time);
        game.Host.SetMinimised(false);
        world.Step();
    }

    private void LogInAgain(string cause)
    {
        switch (cause)
        {
            case "minimised":
                PopupManager.Instance.ShowMessagePopup("An old message", AddMode.ShowAndKeep);
                Minimise(TimeSpan.FromMinutes(5));
                break;
            case "logged in elsewhere":
                world.Backend.Get<Accounts>().LogIn(game.Device);
                MAvatarController.Instance.UpdateAvatarInfo();
                world.Run(2);
                Assert.IsType<DisconnectPopup>(Popup);
                game.Press("Reconnect");
                world.Step();
                break;
            case "at the table":
                AsyncSceneLoader.Instance.LoadGameScene(Lobby.LoginAfterSessionTimeoutFromGameScene);
                world.RunUntil(() => !AsyncSceneLoader.Instance.IsLoading);
                break;
            case "table taken over":
                AsyncSceneLoader.Instance.LoadGameScene(rummy.RummyPopupManager.Instance.ShowConnectedOnAnotherDevicePopup);
                world.Run(2);
                game.Press("Reconnect");
                world.RunUntil(() => Lobby.IsLoggingIn);
                break;
            case "support":
                LoginAsUserController.Instance.LogoutFromOtherUserMode();
                break;
        }
    }

    private void AssertLobbyStands()
    {
        // The first sign-in with the social network brings its bonus.
        if (PopupManager.Instance.GetOpenPopup is GeneralBonusPopup)
        {
            game.Press("Collect");
            world.RunUntil(() => PopupManager.Instance.ActivePopupCount == 0);
        }
        Assert.Equal(("Lobby", 0, 0), (Assert.Single(game.Host.Scenes.All).Name, Overlays, PopupManager.Instance.ActivePopupCount));
        Assert.Contains(Lobby.Lobby_view!.MatchViews, tile => game.Host.CanClick(tile.Node));
        Assert.Equal(Store.GetUser()!.GetCoins(), game.Host.Root.GetBelow<LobbyHeaderView>()!.balanceCoinTextbox.Amount);
    }

    private sealed class ChangedAnswers : Feature
    {
        public Action<JsonObject>? Change { get; set; }

        public override void AtLogin(Visit visit, JsonObject answer) => Change?.Invoke(answer);
    }
}
