using cardGames;
using common;
using Engine;

namespace Client.Tests;

public sealed class DeviceTests : IDisposable
{
    private readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Fact]
    public void ADeviceKeepsItsId()
    {
        string Id()
        {
            using var run = new GameRun(folder.Place);
            return StateController.Instance.GetDeviceId();
        }
        var id = Id();
        Assert.Matches("^generated-[0-9a-f-]{26}$", id);
        Assert.Equal(id, Id());
    }

    [Theory]
    [InlineData("game.rummy.kavrels", MultiAppManager.App.Kavrels, "kavrels/a.json")]
    [InlineData("game.rummy.brisko", MultiAppManager.App.Brisko, "brisko/a.json")]
    [InlineData("game.rummy.tessora", MultiAppManager.App.Tessora, "tessora/a.json")]
    public void ThePackageNamesTheBrand(string packageId, MultiAppManager.App app, string path)
    {
        using var run = new GameRun(packageId: packageId);
        Assert.Equal((app, path), (MultiAppManager.GetApp(), MultiAppManager.GetCDNWithBaseURL("a.json")));
        Assert.Equal("http://127.0.0.1:9/api", MultiAppManager.AppModel!.Environments.Prod.ServerApi);
        Assert.Equal(9, MultiAppManager.AppModel.Environments.Prod.GameServerPort);
    }

    [Fact]
    public void AnUnknownPackageEndsTheStartWithAClearMessage()
    {
        using var run = new GameRun(packageId: "some.other", start: false);
        platform.Platform.Current = run.Platform;
        Assert.Contains("some.other", Assert.Throws<MissingAppDataException>(CardGameAppDataParser.Parse).Message);
        Assert.Equal("missing App Json", Assert.Single(run.Host.TakeErrors()).Text);
    }

    [Fact]
    public void ValuesBelongToThePlayerAndVolumesAreWholePercents()
    {
        using var run = new GameRun();
        var state = StateController.Instance;
        state.SaveSFX(.8f);
        Assert.Equal(.8f, state.GetSFXSetting());
        state.User_id = 123;
        Assert.Equal(.6f, state.GetSFXSetting());
        state.SaveMusic(.556f);
        Assert.Equal(.55f, state.GetMusicSetting());
        Assert.Equal((false, true), (state.CheckAndSet("seen"), state.CheckAndSet("seen")));
        state.StorePurchaseDataByExtId("coins", "7", null);
        Assert.Equal(("7", ""), state.GetPurchaseDataByExtId("coins"));
        Assert.Equal(("", null), state.GetPurchaseDataByExtId("other"));
        state.AddSystemNotificationsId(5, 1);
        state.AddSystemNotificationsId(5, 2);
        Assert.Equal("1,2", run.Host.Preferences.GetText("123__SystemNotifications_5"));
        state.User_id = 4;
        Assert.False(state.CheckAndSet("seen"));
    }

    [Fact]
    public void ALaunchAddressGivesItsParametersOnce()
    {
        using var run = new GameRun();
        var launch = ExternalParamsManager.Instance;
        launch.InitParamsWithPushUrl("https://a.example/?bc=B1&mesID=7&odd&a=b=c");
        Assert.Equal(("B1", null, "7"), (launch.GetBonus(), launch.GetBonus(), launch.GetParam("mesID", false)));
        launch.InitParamsWithPushUrl("https://a.example/?bc=B1&mesID=7&odd&a=b=c");
        Assert.Null(launch.GetBonus());
        launch.InitParamsWithPushUrl("no address");
        Assert.Equal("7", launch.GetParam("mesID", false));
    }
}
