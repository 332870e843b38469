using System.Text;
using System.Text.Json.Nodes;
using cardGames;
using cardGames.models;
using cardGames.views.popups;
using common;
using common.comm;
using common.facebook;
using common.facebook.models;
using common.models;
using Engine;
using LocalServer;
using rummy;
using rummy.controllers;

namespace Client.Tests;

/// <summary>Ban, rating, new version and network error, the pages that they lead to, and the services behind them.</summary>
public sealed class ServiceTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;

    public ServiceTests()
    {
        game = world.Join(SamplePlayer.Device);
        game.LogIn();
    }

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    private static User Player => ModelManager.Instance.GetUser()!;

    private RecordedSystem Machine => (RecordedSystem)game.Host.Services.Get<ISystemPort>(() => new RecordedSystem());

    private List<string> Opened => Machine.Opened;

    public void Dispose() => world.Dispose();

    private int PopupsAfterBack()
    {
        world.Run(.7);
        game.Host.Input.KeyDown(KeyCode.Escape);
        game.Host.Input.KeyUp(KeyCode.Escape);
        world.Run(.7);
        return Popups.ActivePopupCount;
    }

    private string PageOf(string address)
    {
        var parts = new Uri(address);
        var request = game.Host.Web.Send(new WebMessage(parts.GetLeftPart(UriPartial.Authority), parts.PathAndQuery.TrimStart('/')), Encoding.UTF8.GetString);
        world.RunUntil(() => request.IsDone);
        return request.Answer!.Value!;
    }

    [Fact]
    public void ReadMoreInTheBookLeadsToAllOfItsRules()
    {
        RummyPopupManager.Instance.ShowHowToPlayPopup();
        game.Press("ReadMoreButton");
        Assert.Contains("With 10 points or less you may knock.", PageOf(Opened[^1]));
    }

    [Fact]
    public void TheSupportPageGetsEveryValueWholeAndShowsItAsText()
    {
        Player.GetMAvatar()!.NickName = "Ann+Bo&Cy";
        typeof(FacebookController).GetProperty(nameof(FacebookController.UserFacebookData))!
            .SetValue(FacebookController.Instance, new FacebookData { email = "ann+gin@example.com" });
        WebExternalController.Instance.OpenSupportPage(5, "<b>a=1#2</b>");
        Assert.EndsWith($"/support.html?v=1&did=&uid={Player.GetID()}&email=ann%2Bgin%40example.com&plt=2&lang=en&name=Ann%2BBo%26Cy&subject=5&message=%3Cb%3Ea%3D1%232%3C%2Fb%3E", Opened[0]);
        Assert.Contains("<td>Ann+Bo&amp;Cy</td>", PageOf(Opened[0]));
        Assert.Contains("<td>&lt;b&gt;a=1#2&lt;/b&gt;</td>", PageOf(Opened[0]));

        Popups.ShowForceDisconnectedPopup(Command.Reason.S2SErrorDisconnected);
        game.Press("Help");
        world.Run(.2);
        Assert.Contains($"<td>{Player.GetID()}</td>", PageOf(Opened[1]));
    }

    [Theory]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("/usr/bin/xterm", false)]
    [InlineData("https://example.com/", true)]
    public void OnlyWebAddressesAreOpenedAndKeepTheReminderAway(string address, bool opens)
    {
        WebExternalController.Instance.OpenUrl(address);
        Assert.Equal((opens, opens), (Opened.Count == 1, LocalNotificationController.Instance.goingOutsideNoNotification));
    }

    [Fact]
    public void WithoutABrowserThePlayerReadsThePagesAddressButNotHisData()
    {
        Machine.HasBrowser = false;
        WebExternalController.Instance.OpenUrl("file:///etc/passwd");
        WebExternalController.Instance.OpenSupportPage();
        world.Step();
        Assert.EndsWith("/support.html", Assert.IsType<MessagePopup>(Popups.GetOpenPopup).Message);
        Assert.Equal(1, Popups.ActivePopupCount);
    }

    [Theory]
    [InlineData(CommonUser.AccountStatus.BanFromLogin, 1)]
    [InlineData(CommonUser.AccountStatus.BanFromPurchase, 0)]
    public void OnlyTheBanFromLoginCannotBeClosed(CommonUser.AccountStatus status, int popupsLeft)
    {
        Popups.ShowBanUserPopup(AddMode.ShowAndRemove, status);
        game.Press("Contact Support");
        Assert.Contains("subject=1", Assert.Single(Opened));
        Assert.Equal(popupsLeft, PopupsAfterBack());
    }

    [Theory]
    [InlineData(1_000_000, true, 0, 1)]
    [InlineData(2_015_003, false, 0, 1)]
    [InlineData(2_015_003, true, 1, 0)]
    public void OnlyAForcedNewerVersionStopsTheGame(int latest, bool isForced, int popupsLeft, int timesGoneOn)
    {
        var goneOn = 0;
        VersionController.Instance.CheckVersion(new(latest, isForced), VersionController.GetCurrentVersionCode(), () => goneOn++);
        Assert.Equal((popupsLeft, timesGoneOn), (PopupsAfterBack(), goneOn));
    }

    [Theory]
    [InlineData(4, "I LIKE IT", 0)]
    [InlineData(5, "IT'S GREAT", 1)]
    public void OnlyTheBestRatingLeadsToTheStoreAndNobodyIsAskedTwice(int rating, string verdict, int pages)
    {
        Popups.ShowRateQuestionPopup(force_show: true, null);
        var popup = (RateUsPopup)Popups.GetOpenPopup!;
        Assert.False(popup.m_submit_button.Reacts);
        game.Press("Rate5");
        world.Run(2);
        game.Press("Rate" + rating);
        Assert.Equal((verdict, rating), (popup.m_question_text.Content, popup.m_kavrels.Count(kavrel => kavrel.Art == popup.m_selected_kavrel)));
        game.Press("Submit");
        Popups.ShowRateQuestionPopup(force_show: true, null);
        world.Run(1);
        Assert.Equal((0, pages), (Popups.ActivePopupCount, Opened.Count));
        Assert.All(Opened, address => Assert.Contains("<td>game.rummy.kavrels</td>", PageOf(address)));
    }

    [Fact]
    public void TheNetworkErrorShowsOnceAtATimeAndAgainHoweverItWent()
    {
        var closed = new List<string>();
        void Show(string caller) => ConnectionErrorHandler.ShowInternetConnectionErrorMessage(false, () => closed.Add(caller));
        Show("removed");
        Popups.RemovePopups();
        world.Step();
        Show("first");
        Show("second");
        Popups.ShowMessagePopup("In between", AddMode.ShowAndKeep);
        Assert.Equal(1, PopupsAfterBack());
        Assert.Equal(0, PopupsAfterBack());
        Assert.Equal(["first"], closed);

        // In one outage the main server's requests fail beside those of the features.
        closed.Clear();
        ViewManager.Instance.ShowNetworkError(() => closed.Add("main server"));
        Show("feature");
        Assert.Equal(0, PopupsAfterBack());
        Assert.Equal(["main server", "feature"], closed);
    }

    [Fact]
    public void BotsAreDrawnWithoutRepeatsAndNeverRunOut()
    {
        var data = CardGamesLocalDataController.instance;
        var count = data.BotsList.Count;
        Assert.Equal(data.FetchRandomBots(3), data.BotsList.TakeLast(3));
        Assert.All(Enumerable.Range(0, 200), _ => Assert.NotEqual(data.BotsList[^1], data.FetchRandomBots(1)[0]));
        Assert.Equal(count, data.FetchRandomBots(count + 1).DistinctBy(bot => bot.Nickname).Count());
        Assert.True(data.BotsList.Count >= 100);
        Assert.Equal("FifteenLette", CardGamesLocalDataController.ReadBot(JsonNode.Parse("""{"avr":{"n":"FifteenLetters!"}}""")).Nickname);
    }

    [Fact]
    public void SupportBecomesAnotherPlayerOnlyIfTheServerAgrees()
    {
        const string OtherDevice = "somebody-elses-device";
        var other = world.Backend.Get<Accounts>().LogIn(OtherDevice)["plr"]!["uId"]!.ToString();
        var devices = new List<string>();
        LoginAsUserController.Instance.RunLoginAgain += () => StateController.Instance.CalcDeviceIdAsync(() => devices.Add(StateController.Instance.GetDeviceId()));
        string? Enter(string id)
        {
            Popups.RemovePopups();
            Popups.ShowChooseUserIDPopup();
            ((LoginAsUserPopupView)Popups.GetOpenPopup!).m_userID.Text = id;
            game.Press("LogIn");
            world.Run(1);
            return (Popups.GetOpenPopup as MessagePopup)?.Message;
        }

        Assert.Equal("Illegal UserID", Enter("12x"));
        Assert.Equal("Only support may ask for this.", Enter(other));
        game.Host.TakeErrors();
        world.Backend.Get<Settings>().Set("LoginAsOtherUserEnabledIds", Player.GetID().ToString());
        Assert.Null(Enter(other));
        Popups.ShowChooseUserIDPopup();
        game.Press("LogOut");
        Assert.Equal([OtherDevice, game.Device], devices);
        Assert.DoesNotContain(OtherDevice, LoggerController.Instance.GetListLog());
    }
}
