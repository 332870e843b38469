using cardGames;
using cardGames.comm;
using cardGames.models;
using cardGames.views.popups;
using common;
using common.controllers;
using Engine;
using Gallery.accounts;
using LocalServer;
using rummy;
using rummy.controllers;
using rummy.models;
using rummy.views;
using rummy.views.popups;

namespace Client.Tests;

/// <summary>The settings and the popups of the accounts, through the real login.</summary>
public sealed class SettingsPopupTests : IDisposable
{
    private const string Veteran = "Mirela Stanescu";

    private readonly TestWorld world = new();
    private TestGame game = null!;

    public SettingsPopupTests() => world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);

    private static User Player => ModelManager.Instance.GetUser()!;
    private static RummyPopupManager Popups => RummyPopupManager.Instance;

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData("Facebook")]
    [InlineData("Google")]
    public void AGuestBecomesAnotherAccountsPlayerAndHimselfAgain(string provider)
    {
        game = world.Launch().RunToLobby();
        var guest = Player.GetID();
        Assert.Equal("Guest of level 1, effects 0.6, sign-ins offered, missions lvl 3, free coins", Describe());
        OpenSettings();
        game.Press("MuteSound");
        game.Press(provider);
        game.Press("Cancel");
        world.Run(1);
        game.Host.TakeErrors();
        Assert.Equal((guest, false), (Player.GetID(), Popups.IsWaitingIndicationOn()));

        ChangeAccount(provider, Veteran);
        Assert.Equal($"{provider} of level 20, effects 0.6, sign-ins hidden, missions 2/3, free coins", Describe());
        Assert.Contains("Mirela", LobbyRun.TextsOf(game.Host.Root.GetBelow<LobbyHeaderView>()!.Node));
        var settings = OpenSettings();
        Assert.Equal((true, provider == "Google"), (settings.m_facebook_button.Interactable, settings.m_google_button.Interactable));

        ChangeAccount(provider, account: null);
        Assert.Equal("Guest of level 1, effects 0, sign-ins offered, missions lvl 3, free coins", Describe());
        Assert.Equal(guest, Player.GetID());

        ChangeAccount(provider, "Anouk Verhoef");
        Assert.Equal(guest, Player.GetID());
        ChangeAccount(provider, account: null);
        ChangeAccount(provider, "Tobias Lindqvist");
        Assert.NotEqual(guest, Player.GetID());
    }

    [Fact]
    public void WhoeverHasConnectedTwoAccountsStaysHimselfUntilHeHasSignedOutOfBoth()
    {
        game = world.Launch().RunToLobby();
        var guest = Player.GetID();
        ChangeAccount("Google", Veteran);
        var veteran = Player.GetID();
        // She sits down where the guest has no table yet.
        RummyModelManager.Instance.LastWorldId = RummyModelManager.Instance.Worlds![2].GetID();

        ChangeAccount("Facebook", "Anouk Verhoef");
        Assert.Equal(("Facebook", veteran), (StateController.Instance.GetSignedInProvider(), Player.GetID()));
        ChangeAccount("Facebook", account: null);
        Assert.Equal(("Google", veteran), (StateController.Instance.GetSignedInProvider(), Player.GetID()));
        ChangeAccount("Google", account: null);
        Assert.Equal(("Guest", guest), (StateController.Instance.GetSignedInProvider(), Player.GetID()));
        Assert.Equal(1, LobbyMainPanelView.Instance!.calculatedWorldIndex);
    }

    // After five minutes away a new login begins, and the provider's window still lies above it.
    [Theory]
    [InlineData("Facebook", true)]
    [InlineData("Facebook", false)]
    [InlineData("Google", true)]
    [InlineData("Google", false)]
    public void AnAccountCountsThatIsChosenWhenAnotherLoginHasBegun(string provider, bool isUnderWay)
    {
        game = world.Launch().RunToLobby();
        OpenSettings();
        game.Press(provider);
        game.Host.SetMinimised(true);
        world.Skip(TimeSpan.FromMinutes(6));
        game.Host.SetMinimised(false);
        world.RunUntil(() => LobbyController.Instance.IsLoggingIn);
        if (!isUnderWay)
            game.RunToLobby();

        game.Press(Veteran);
        world.Run(8);
        game.RunToLobby();

        Assert.Equal((20, provider, false), (Player.GetLevel(), StateController.Instance.GetSignedInProvider(), Popups.IsWaitingIndicationOn()));
    }

    [Fact]
    public void NoFailedLoginLeavesTheWaitingSign()
    {
        game = world.Launch().RunToLobby();
        var login = Target.Command("login");
        (Fault Fault, string? Account, string Provider)[] failures = [(Fault.Error(login, 1, times: 1), Veteran, "Facebook"), (Fault.Cut(login, times: 2), null, "Guest")];
        foreach (var (fault, account, provider) in failures)
        {
            world.Faults.Add(fault);
            var before = Player;
            OpenSettings();
            game.Press("Facebook");
            if (account != null)
                game.Press(account);
            world.RunUntil(() => Popups.GetOpenPopup is MessagePopup, what: "the error");
            Assert.False(Popups.IsWaitingIndicationOn());

            game.Press("OK");
            world.RunUntil(() => Player != before && !Popups.IsPopupShown, what: "the second try");
            world.Run(1);
            Assert.Equal(provider, StateController.Instance.GetSignedInProvider());
        }
        game.Host.TakeErrors();
    }

    [Fact]
    public void HalfAnHourAfterASignOutAStartOffersToReconnect()
    {
        game = world.Launch().RunToLobby();
        ChangeAccount("Google", Veteran);
        Player.GetMAvatar()!.NickName = "Mirabelle";
        MAvatarController.Instance.UpdateAvatarInfo();
        ChangeAccount("Google", account: null);
        foreach (var (minutes, isOffered) in new[] { (29, false), (1, true) })
        {
            game.Dispose();
            world.Skip(TimeSpan.FromMinutes(minutes));
            game = world.Launch().RunToLobby();
            Assert.Equal(isOffered, Popups.GetOpenPopup is PlaftormsReconnectPopup);
        }
        Assert.Equal("Mirabelle", ((PlaftormsReconnectPopup)Popups.GetOpenPopup!).nickname.Content);
        world.Faults.Add(Fault.Error(Target.Command("login"), 1, times: 1));
        game.Press("Connect");
        game.Press(Veteran);
        world.RunUntil(() => Popups.GetOpenPopup is MessagePopup, what: "the error");
        Assert.False(Popups.IsWaitingIndicationOn());
        game.Press("OK");
        game.Host.TakeErrors();
        world.RunUntil(() => Player.GetLevel() == 20 && !Popups.IsPopupShown);
    }

    [Fact]
    public void DecliningToReconnectIsRemembered()
    {
        Join();
        SignInProviders.SetAllLinked(true);
        game.Host.Preferences.SetText("FacebookUserData", "{damaged");
        Popups.ShowReconnectToPlatformPopUP(SignInProviders.Facebook);
        Assert.True(Assert.IsType<PlaftormsReconnectPopup>(Popups.GetOpenPopup).plainAvatar.Active);
        game.Press("CloseButton");
        Assert.Null(SignInProviders.FindLostAccount());
    }

    [Fact]
    public void VolumesAndNotificationsAreSavedAndAccountsAreLockedAtATable()
    {
        world.Backend.Get<Settings>().Set("UserLogEnabledIds", "100,1001");
        world.Backend.Get<Settings>().Set("LoginAsOtherUserEnabledIds", "100,10012");
        Join();
        BaseAsyncSceneLoader.Instance.CurrentScene = BaseAsyncSceneLoader.ActiveScene.Game;
        var settings = OpenSettings();
        game.Host.Click(settings.m_music_slider.Node);
        game.Press("MuteSound");
        game.Press("Notifications");

        var state = StateController.Instance;
        Assert.Equal((.5f, 0f, 0f, false), (state.GetMusicSetting(), state.GetSFXSetting(), settings.m_sfx_slider.Value, state.GetNotificationSetting()));
        Assert.Equal(.5f, SoundsController.Instance.m_BG_Music_Source.Volume, precision: 2);
        Assert.Equal((false, false), (settings.m_facebook_button.Interactable, settings.m_google_button.Interactable));
        Assert.Equal((true, false), (settings.m_sendLogBtn.Active, settings.m_loginAsUserButton.Active));
    }

    [Fact]
    public void ADeletionIsCancelledFailsAndIsDone()
    {
        Join();
        var id = Player.GetID();
        bool Exists() => world.Backend.Run(() => world.Backend.FindPlayer(id) != null);
        string Message() => (Popups.GetOpenPopup as MessagePopup)?.Message ?? "";

        var popup = BeginDeletion();
        game.Host.SetMinimised(true);
        world.Run(6.5);
        game.Host.SetMinimised(false);
        world.Step();
        Assert.EndsWith("3 seconds.", popup.m_countdown_timer.Content);
        game.Press("CancelDeletion");
        world.Run(5);
        Assert.True(Exists());

        world.Backend.Get<Accounts>().DeletionFails = true;
        BeginDeletion();
        world.Skip(TimeSpan.FromSeconds(65));
        world.RunUntil(() => Message().StartsWith("An error has occured"), gameSeconds: 1);
        Assert.True(Exists());
        game.Press("OK");

        world.Backend.Get<Accounts>().DeletionFails = false;
        BeginDeletion();
        world.Run(9.8);
        Assert.True(Exists());
        world.RunUntil(() => Message().StartsWith("Thank you for playing"), gameSeconds: 1);
        Assert.False(Exists());
    }

    [Fact]
    public void ADeletionEndsTheRunningMatchAndLeavesNoFileOfIt()
    {
        world.Backend.Get<Matchmaking>().OpponentAfterSeconds = -1;
        var leaver = new WirePlayer(world, "ann");
        var rival = new WirePlayer(world, "bob");
        leaver.AskFor(TestTables.Regular.Id);
        rival.SitDown(TestTables.Regular);
        var coins = rival.Coins;
        game = world.Join("ann");
        bool Delete(string device)
        {
            game.LogIn(device);
            return game.Ask<bool>(done => CardGamesCommManager.Instance.NewUser((success, _) => done(success)));
        }

        Assert.True(Delete("ann"));
        rival.Await("C5");
        Assert.True(rival.Coins > coins);
        Assert.True(Delete("bob"));
        var files = Directory.GetFiles(Path.Combine(world.Backend.Folder, "state")).Select(Path.GetFileName);
        Assert.DoesNotContain(files, file => file!.StartsWith("match-") || file.StartsWith("player-"));
    }

    [Fact]
    public void ADeletionInTheLobbyLeavesNothingOfThePlayerAndTheNextStartIsAGuests()
    {
        game = world.Launch().RunToLobby();
        ChangeAccount("Facebook", Veteran);
        var id = Player.GetID();
        world.Faults.Add(Fault.Silence(Target.Command("validatePurchase"), times: 1));
        CashierController.Instance.BuyPackage("1", default);
        game.Press("Pay");
        world.RunUntil(() => Popups.GetOpenPopup is MessagePopup, gameSeconds: 15, what: "the notice of a late payment");
        game.Press("OK");
        CardGamesCommManager.Instance.SendLoggingData("User", "All about her");
        world.Run(.5);
        var server = world.Backend;
        var logs = Path.Combine(server.Folder, "logs");
        bool[] Traces() => server.Run<bool[]>(() =>
        [
            server.FindPlayer(id) != null,
            server.Get<PlayShop>().Payments.Count > 0,
            server.Get<Events>().Latest.Any(tracked => tracked.Player == $"{id}"),
            server.Get<Testers>().Logs.All.Count > 0,
            Directory.GetFiles(logs).Length > 0,
        ]);
        Assert.All(Traces(), Assert.True);

        BeginDeletion();
        world.RunUntil(() => Popups.GetOpenPopup is MessagePopup, gameSeconds: 11);
        world.Run(2.5);

        Assert.StartsWith("Thank you for playing", Assert.IsType<MessagePopup>(Popups.GetOpenPopup).Message);
        Assert.All(Traces(), Assert.False);
        game.Dispose();
        game = world.Launch().RunToLobby();
        Assert.Equal((1, false), (Player.GetLevel(), SignInProviders.IsAnySignedIn));
    }

    private static string Describe()
    {
        var provider = StateController.Instance.GetSignedInProvider() is { Length: > 0 } known ? known : "Guest";
        var signIns = LobbyLeftSocialButtonView.Instance!.SocialButtons.Active ? "offered" : "hidden";
        var missions = LobbyRun.TextsOf(LobbyFooterView.Instance!.missions.marks);
        var invite = DynamicLobbyFooterController.Instance!.genericBtns[1].face.bottomText.Content;
        return $"{provider} of level {Player.GetLevel()}, effects {StateController.Instance.GetSFXSetting()}, sign-ins {signIns}, missions {missions}, {invite}";
    }

    private void Join()
    {
        game = world.Join();
        game.LogIn();
    }

    private SettingsPopup OpenSettings()
    {
        if (Popups.GetOpenPopup is not SettingsPopup { IsClosing: false })
            Popups.ShowSettingsPopup(AddMode.ShowAndKeep, disable_FB_button: false);
        world.Run(.7);
        return Assert.IsType<RummySettingsPopup>(Popups.GetOpenPopup);
    }

    /// <param name="account">Null signs out.</param>
    private void ChangeAccount(string provider, string? account)
    {
        var before = Player;
        OpenSettings();
        game.Press(provider);
        if (account != null)
            game.Press(account);
        world.RunUntil(() => Player != before, what: "the new login");
        world.Run(1);
        game.RunToLobby();

        // The social network's bonus is left unclaimed.
        Popups.RemovePopupsOfTypes(typeof(GeneralBonusPopup));
        world.Run(.5);
        Assert.Equal((null, false), (Popups.GetOpenPopup, Popups.IsWaitingIndicationOn()));
    }

    private DeleteAccountPopup BeginDeletion()
    {
        OpenSettings();
        game.Press("DeleteAccount");
        game.Press("Delete");
        var popup = Assert.IsType<DeleteAccountPopup>(Popups.GetOpenPopup);
        Assert.Equal(1, Popups.ActivePopupCount);
        DeleteAccountPopupScene.TypeCode(popup, suffix: " ");
        world.Run(.5);
        Assert.Null(game.Host.FindButton("Delete"));
        DeleteAccountPopupScene.TypeCode(popup);
        game.Press("Delete");
        return popup;
    }
}
