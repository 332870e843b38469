using cardGames.comm;
using cardGames.models;
using common;
using common.facebook;
using common.google;
using Engine;
using LocalServer;
using platform;
using rummy.comm;

namespace Client.Tests;

public sealed class SignInTests : IDisposable
{
    private const string Anouk = "Anouk Verhoef";

    private readonly TestWorld world = new();
    private TestGame game;

    public SignInTests() => game = world.Join("phone");

    private static FacebookController Facebook => FacebookController.Instance;

    private static GoogleController Google => GoogleController.Instance;

    public void Dispose() => world.Dispose();

    /// <summary>What goes wrong at which request, what the player does in the window, and whether he is signed in then.</summary>
    public static TheoryData<string, FaultKind, string, bool> Outcomes => new()
    {
        { "nothing", FaultKind.Silence, Anouk, true },
        { "nothing", FaultKind.Silence, "Cancel", false },
        { "nothing", FaultKind.Silence, "Escape", false },
        { "accounts", FaultKind.Silence, "Cancel", false },
        { "accounts", FaultKind.Silence, "", false },
        { "accounts", FaultKind.Damage, "", false },
        { "begin", FaultKind.Silence, Anouk, false },
        { "begin", FaultKind.Missing, Anouk, false },
        { "begin", FaultKind.Delay, Anouk, true },
        { "begin", FaultKind.Delay, Anouk + ",Cancel", false },
    };

    [Theory]
    [MemberData(nameof(Outcomes))]
    public void EveryOutcomeOfAWindowCallsBackOnce(string request, FaultKind fault, string presses, bool signedIn)
    {
        world.Faults.Add(new(Target.Web($"/sign-in/*/{request}"), fault) { Seconds = 2 });
        var answers = new List<bool>();
        Facebook.Login(answers.Add);
        Use(presses);
        game.Host.Preferences.SetText(GoogleController.GoogleIdKey, "former");
        Google.FinishedSignIn = answers.Add;
        Google.SignIn();
        Google.SignIn();
        Use(presses);
        Assert.Equal([signedIn, signedIn], answers);
        Assert.Equal((signedIn, signedIn), (Facebook.IsLoggedIn(), Google.SignedIn));
        Assert.Equal(signedIn ? "200001" : "", game.Host.Preferences.GetText(GoogleController.GoogleIdKey));
        Assert.Null(game.Host.Root.GetBelow<SignInWindow>());
        Assert.Equal(signedIn ? 0 : 1, game.Host.TakeErrors().Count);
    }

    [Theory]
    [InlineData("accounts")]
    [InlineData("begin")]
    public void ALostRequestDoesNotCloseTheWindow(string request)
    {
        world.Faults.Add(Fault.Cut(Target.Web($"/sign-in/*/{request}"), times: 1));
        var answers = new List<bool>();
        Facebook.Login(answers.Add);
        Use(Anouk);
        Assert.Equal([true], answers);
    }

    [Theory]
    [InlineData(null, "", "200001")]
    [InlineData(FaultKind.Missing, "", null)]
    [InlineData(FaultKind.Silence, "Tobias Lindqvist", "200002")]
    [InlineData(FaultKind.Delay, "Cancel", null)]
    [InlineData(FaultKind.Delay, "Tobias Lindqvist", "200002")]
    public void ASilentSignInLetsTheLoginGoOnOnce(FaultKind? fault, string presses, string? account)
    {
        Google.SignIn();
        Use(Anouk);
        Restart();
        if (fault != null)
            world.Faults.Add(new(Target.Web("/sign-in/google/resume"), fault.Value) { Seconds = 8 });
        var wentOn = new List<string?>();
        Google.SilentLogin(() => wentOn.Add(Google.GoogleData?.UserId));
        world.Run(5.1);
        Assert.Equal(presses == "", wentOn.Count > 0);
        Use(presses);
        Assert.Equal([account], wentOn);
        Assert.Equal(account, Google.GoogleData?.UserId);
        game.Host.TakeErrors();
    }

    /// <summary>Without the account, the login would be that of another player.</summary>
    [Theory]
    [InlineData(FaultKind.Cut)]
    [InlineData(FaultKind.Silence)]
    public void ASignInOutlastsARestartWhoseFirstQuestionIsLost(FaultKind fault)
    {
        Facebook.Login(_ => { });
        Use(Anouk);
        Restart();
        world.Faults.Add(new(Target.Web("/sign-in/social/resume"), fault) { Times = 1 });
        Assert.True(InitFacebook());
    }

    [Fact]
    public void ASignInOutlastsRestartsWithoutATokenInTheLogOrOnTheDisk()
    {
        Facebook.Login(_ => { });
        Use(Anouk);
        Google.SignIn();
        Use(Anouk);
        var token = Google.GoogleData!.IdToken!;
        LoggerController.Write("token " + token);
        Assert.DoesNotContain(token, LoggerController.Instance.GetListLog());
        var device = game.Host.DataFolder.Data;
        Restart();
        var files = Directory.GetFiles(device, "*", SearchOption.AllDirectories).Concat(Directory.GetFiles(world.Backend.Folder, "*.json", SearchOption.AllDirectories));
        Assert.All(files, file => Assert.DoesNotContain(token, File.ReadAllText(file)));
        world.StartServer();
        Assert.True(InitFacebook() && game.Ask<bool>(done => Facebook.GetUserDetails(done.Invoke)));
        Facebook.Logout();
        Restart();
        Assert.False(InitFacebook());
    }

    [Fact]
    public void AnAccountsIdCountsOnlyFromADeviceThatHasSignedInToIt()
    {
        var social = new LoginData("", "", 2, 1, Facebook: new() { user_id = "100001" });
        var google = new LoginData("", "", 2, 1, Google: new("200001", null, null, null, null, null, null, null));
        Facebook.Login(_ => { });
        Use(Anouk);
        Google.SignIn();
        Use(Anouk);
        var anouk = LogIn(social with { Google = google.Google });
        game.Dispose();
        game = world.Join("tablet");
        Assert.All([social, google], claim => Assert.NotEqual(anouk, LogIn(claim)));
        Facebook.Login(_ => { });
        Use(Anouk);
        Assert.Equal((true, false), (LogIn(social) == anouk, LogIn(google) == anouk));
        Facebook.Logout();
        world.Run(.2);
        Assert.NotEqual(anouk, LogIn(social));
    }

    [Fact]
    public void AnotherWindowOnTheDeviceEndsASignInOnlyBySigningOut()
    {
        Facebook.Login(_ => { });
        Use(Anouk);
        Google.SignIn();
        Use(Anouk);
        Restart();
        Resume(game);
        using var host = new HeadlessHost();
        var other = world.Join("phone", "brisko", host);
        Resume(other);
        Assert.Equal((true, true), SignedIn());
        other.Do(() => Facebook.Logout());
        other.Do(() => Google.SignOut());
        world.Run(.2);
        Assert.Equal((false, false), SignedIn());
        game.Host.TakeErrors();

        static void Resume(TestGame window)
        {
            window.Ask<bool>(done => Facebook.InitFB(() => done(true), askForUserFriendsPermission: true));
            window.Ask<bool>(done => Google.SilentLogin(() => done(true)));
        }

        (bool Facebook, bool Google) SignedIn()
        {
            Resume(game);
            return (game.Ask<bool>(done => Facebook.GetUserDetails(done.Invoke)), game.Do(() => Google.SignedIn));
        }
    }

    [Fact]
    public void ALateSignOutDoesNotEndTheNextSignIn()
    {
        Facebook.Login(_ => { });
        Use(Anouk);
        world.Faults.Add(Fault.Delay(Target.Web("/sign-in/social/end"), 5));
        Facebook.Logout();
        Facebook.Login(_ => { });
        Use(Anouk);
        Assert.True(game.Ask<bool>(done => Facebook.GetUserDetails(done.Invoke)));
    }

    [Theory]
    [InlineData(true, "test-7", true)]
    [InlineData(true, "200001", false)]
    [InlineData(false, "test-7", false)]
    public void ATypedGoogleIdCountsOnlyForTestAccountsInTestMode(bool isTestMode, string id, bool counts)
    {
        Assert.False(game.Ask<bool>(done =>
        {
            Google.FinishedSignIn = done;
            Google.FakeSignIn();
        }));
        using var other = new TestWorld(configure: options => options with { IsTestMode = isTestMode });
        Assert.Equal(counts, other.Backend.Get<SignIns>().IsSignedIn(Provider.Google, "phone", id));
    }

    private int LogIn(LoginData data)
    {
        game.Ask<bool>(done => RummyCommManager.Instance.Login(data with { DeviceId = game.Device }, (_, _) => done(true), null));
        return ModelManager.Instance.GetUser()!.GetID();
    }

    private bool InitFacebook() => game.Ask<bool>(done => Facebook.InitFB(() => done(Facebook.IsLoggedIn()), askForUserFriendsPermission: true));

    private void Restart()
    {
        game.Dispose();
        game = world.Join("phone");
    }

    /// <summary>Presses buttons in the provider's window, and waits until every request has run out of time.</summary>
    private void Use(string presses)
    {
        foreach (var press in presses.Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            if (press == "Escape")
                game.Host.PressKey(KeyCode.Escape);
            else
                game.Press(press);
        }
        world.Run(12);
    }
}
