using cardGames.models;
using common;
using common.controllers;
using common.models;
using LocalServer;
using platform;

namespace Client.Tests;

public sealed class AdvertTests : MessageRun
{
    private readonly List<string> heard = [];

    public AdvertTests()
    {
        Ads.OnRewardedVideoServed += (bonus, _) => heard.Add($"paid {bonus}");
        Ads.OnVideosNotAvailable += (_, _) => heard.Add("none");
        StartAgent();
    }

    private static VideoAdController Ads => VideoAdController.Instance;

    private Adverts Service => World.Backend.Get<Adverts>();

    private AdvertWindow? Window => Host.Root.GetBelow<AdvertWindow>();

    private void StartAgent()
    {
        bool? isCapped = null;
        Ads.isAgentInitialized = false;
        Ads.InitInterstitials(ModelManager.Instance.GetUser()!);
        Ads.WaitOnVideoPlacementCapReady(capped => isCapped = capped);
        Assert.Null(isCapped);
        World.RunUntil(() => isCapped != null);
        World.Run(.1);
    }

    private void Watch(double seconds)
    {
        Ads.ShowRewardedVideo(Bonus.BonusTypes.RewardedVideoBonus, originIzone: null);
        World.Run(.3);
        World.Step(seconds);
        World.Run(.2);
    }

    [Fact]
    public void OnlyAVideoThatIsWatchedToItsEndPaysAndOnlyOnce()
    {
        StartAgent();
        Watch(seconds: 3);
        Game.Press("Leave");
        World.Run(.2);
        Assert.Equal((null, 0), (Window, heard.Count));

        // An outage of twenty seconds.
        World.Faults.Add(Fault.CutAfter(Target.Web("/adverts/watched"), times: 10));
        Watch(seconds: 5);
        World.Run(25);
        Assert.Equal(["paid RewardedVideoBonus"], heard);
        var player = ModelManager.Instance.GetUser()!.GetID();
        Assert.Equal([true, false], new int[2].Select(_ => World.Backend.Visit(player, Adverts.TakeWatchedVideo)));
    }

    /// <summary>The level-up, for instance, offers its video only once.</summary>
    [Fact]
    public void AVideoThatIsAskedForInAShortOutageComesAfterItUnlessThePlayerLeaves()
    {
        var shows = Target.Web("/adverts/show");
        World.Faults.Add(Fault.Cut(shows, times: 3));
        Watch(seconds: 5);
        Assert.NotNull(Window);
        World.Run(2);
        Game.Press("Leave");
        World.Faults.Clear();
        World.Run(5);
        Assert.Equal((null, 0), (Window, heard.Count));

        World.Faults.Add(Fault.Cut(shows, times: 2));
        World.Faults.Add(Fault.Cut(Target.Content("*/Adverts/*"), times: 2));
        Watch(seconds: 5);
        World.Run(15);
        Assert.Equal(["paid RewardedVideoBonus"], heard);
    }

    [Fact]
    public void AVideoThatCannotBePlayedSaysSoUntilThePlayerLeaves()
    {
        Service.Fails = true;
        Watch(seconds: 5);
        World.Run(25);
        Assert.Equal("Videos are not available yet", TextsOf(Window!.Node));
        Game.Press("Leave");
        World.Run(.2);
        Assert.Equal((null, 0), (Window, heard.Count));

        Service.Fails = false;
        Watch(seconds: 5);
        Assert.Equal(["paid RewardedVideoBonus"], heard);
    }

    /// <summary>The service knows only the latest video, so another one would take the first one's place.</summary>
    [Fact]
    public void NoVideoBeginsWhileTheLastOneIsStillToBeConfirmed()
    {
        World.Faults.Add(Fault.Cut(Target.Web("/adverts/watched"), times: 10));
        Watch(seconds: 5);
        Assert.True(Popups.IsWaitingIndicationOn());
        World.RunUntil(() => !Popups.IsWaitingIndicationOn());
        Ads.ShowRewardedVideo(Bonus.BonusTypes.RewardedHourlyVideoBonus, originIzone: null);
        World.Run(.3);
        Assert.Equal((null, 0, true), (Window, heard.Count, Popups.IsWaitingIndicationOn()));
        World.Run(10);
        Assert.Equal(["paid RewardedVideoBonus"], heard);
        Assert.False(Popups.IsWaitingIndicationOn());
        Watch(seconds: 5);
        Assert.Equal(2, heard.Count);
    }

    [Fact]
    public void AfterFiveVideosThereAreNoneUntilTheNextDay()
    {
        for (var video = 0; video < Adverts.VideosADay; video++)
            Watch(seconds: 5);
        Assert.Equal((5, true, false), (heard.Count, Ads.IsRewardedVideoCapped(), Ads.VideosAreAvailable));
        Ims.ShowPopup(Send("z", $$""" {{From("banner-video")}},"acn":{"id":48} """), AddMode.ShowAndRemove);
        Assert.Equal(0, Popups.ActivePopupCount);

        Ads.ShowRewardedVideo(Bonus.BonusTypes.RewardedVideoBonus, originIzone: null);
        Assert.Equal("none", heard[^1]);
        World.Skip(TimeSpan.FromDays(1));
        World.RunUntil(() => Ads.VideosAreAvailable);
    }

    [Theory]
    [InlineData(false, "started, closed True")]
    [InlineData(true, "closed False")]
    public void GameTimeStandsStillForAnInterstitialAndRunsAgainHoweverItEnds(bool fails, string expected)
    {
        Service.Fails = fails;
        Assert.True(Ads.InterstitialsAreAvailable);
        Ads.ShowInterstitial(shown => heard.Add($"closed {shown}"), () => heard.Add("started"));
        Assert.Equal((0, 0), (Host.Time.Scale, heard.Count));
        for (var step = 0; step < 40; step++)
            World.Step(.2);
        Assert.Equal((1, expected, null, true), (Host.Time.Scale, string.Join(", ", heard), Window, Ads.InterstitialsAreAvailable));
    }

    [Fact]
    public void WhoWaitsForAnInterstitialHearsWhenAnotherTakesItsPlace()
    {
        Ads.ShowInterstitial(shown => heard.Add($"first {shown}"), OnInterstitialStarted: null);
        Ads.ShowInterstitial(shown => heard.Add($"second {shown}"), OnInterstitialStarted: null);
        Assert.Equal(0, Host.Time.Scale);
        for (var step = 0; step < 40; step++)
            World.Step(.2);
        Assert.Equal((1, 2, "first False"), (Host.Time.Scale, heard.Count, heard[0]));
    }
}
