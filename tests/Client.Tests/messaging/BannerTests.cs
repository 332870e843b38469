using System.Numerics;
using common;
using common.ims.views;
using Engine;
using LocalServer;

namespace Client.Tests;

public sealed class BannerTests : MessageRun
{
    private const string AtX1 = """ "mTe":"B","lon":"X1","trg":{"iEe":1,"cEe":1},"tDa":{} """;

    private T Place<T>() where T : IMSBannerViewBase, new()
    {
        var view = new T { Location = "X1" };
        new Node(Host.Root, "Banner", node =>
        {
            node.Size = new(224, 356);
            node.Add(view);
        });
        AwaitContent();
        return view;
    }

    private string EndsIn(long seconds) => $$""" "vLt":{"exs":{{UnixNow + seconds}},"iVe":1} """;

    private void Tap(Node node) => Host.Click(node.ToCanvas(node.Size / 2));

    [Fact]
    public void InjectorsFillTheirBanners()
    {
        var view = Place<IMSBannerView_v2>();
        (Func<string> Members, string Texts)[] cases =
        [
            (() => $""" "tId":"S1",{From("banner-tall")},{Selling((Coins500, 60))},{EndsIn(90_061)} """, "Weekend sale | 500 | 60% | MORE | $0.99 | 25:01:01"),
            (() => $""" "tId":"S1",{From("banner-starter")} """, "Starter offer"),
            (() => $$""" "tId":"BBO",{{From("banner-bonus")}},"dCt":{"cot":[{"gds":750}]} """, "Free coins | 750"),
            (() => $""" "tId":"BBP",{From("banner-best-offer")} """, "Up to | 150% | more coins"),
            (() => $""" {From("banner-plain")},{EndsIn(60)} """, "To the store | 00:01:00"),
        ];
        foreach (var (members, texts) in cases)
        {
            var isLoaded = false;
            view.OnBannerLoaded += _ => isLoaded = true;
            Send("z", $"{AtX1},{members()}");
            World.RunUntil(() => isLoaded);
            Assert.Equal(texts, TextsOf(view.Node));
        }
    }

    [Fact]
    public void TheBestOfferIsThatOfTheNewCashierAndOpensOneStore()
    {
        PutBundle("best", """<Node size="200"><Text name="CoinsMoreText"/><Text name="CoinsMoreRoundedText"/><Shape name="ActionButton" size="200"/></Node>""");
        Send("z", $""" {AtX1},"tId":"BBP",{From("best")} """);
        var view = Place<IMSBannerView_v2>();
        SampleMessages.Deliver("""{"bPe":{"pks":[{"pId":"a","cot":"1","dit":20},{"pId":"b","cot":"2","dit":120}]}}""");
        Assert.Equal("120% | 150%", TextsOf(view.Node));
        Tap(view.Node);
        Assert.Equal(1, Popups.ActivePopupCount);
    }

    [Fact]
    public void OnlyTheLatestLoadIsPlacedAndTheOldBannerStaysUntilThen()
    {
        foreach (var name in new[] { "old", "slow", "new" })
            PutBundle(name, $"""<Text size="200">{name}</Text>""");
        World.Faults.Add(Fault.Delay(Target.Content("Messages/slow*"), 1));
        Send("old", $"{AtX1},{From("old")}");
        var view = Place<IMSBannerView_v2>();
        Send("slow", $"{AtX1},{From("slow")}");
        World.Run(.2);
        Send("new", $$""" {{AtX1}},{{From("new")}},"acn":{"id":8} """);

        var seen = new List<string>();
        for (var frame = 0; frame < 90; frame++, World.Step())
            seen.Add(TextsOf(view.Node));
        Assert.Equal(["old", "new"], seen.Distinct());
        Assert.Equal(["new"], new[] { "old", "slow", "new" }.Where(name => RemoteAssetManager.instance.IsBundleLoaded($"Messages/{name}.bundle")));
        Tap(view.Node);
        Assert.Equal("new", Assert.Single(Reported(MessageTracking.Click)).Parameters["mDa"]);
    }

    [Fact]
    public void ABannerDoesNothingForWhoeverTurnsToAnotherWindowWhilePressingIt()
    {
        PutBundle("text", """<Text size="200">A banner without a button</Text>""");
        Send("z", $$""" {{AtX1}},{{From("text")}},"acn":{"id":8} """);
        var view = Place<IMSBannerView_v2>();
        var middle = view.Node.Middle;
        Host.Press(middle);
        Host.Input.FocusLost();
        Host.Release(middle);
        Assert.Empty(Reported(MessageTracking.Click));
        Tap(view.Node);
        Assert.Single(Reported(MessageTracking.Click));
    }

    [Fact]
    public void CountdownAndClickBlockGoOnWhileTheViewIsHidden()
    {
        Send("z", $$""" {{AtX1}},{{From("banner-plain")}},"acn":{"id":8},{{EndsIn(4)}} """);
        var view = Place<IMSBannerView_v2>();
        var heard = new List<string>();
        view.OnTimerExpired += _ => heard.Add("expired");
        view.OnNoBanner += _ => heard.Add("none");
        Tap(view.Node);
        Assert.True(view.duringDelay);
        view.Node.Active = false;
        World.Run(5);
        Assert.Equal((false, "expired none"), (view.duringDelay, string.Join(' ', heard)));

        view.Node.Active = true;
        view.UpdateModel();
        Assert.Equal((null, ""), (view.Model, TextsOf(view.Node)));
    }

    [Fact]
    public void ABannerTakesThePressOrLeavesItToTheLinkedButton()
    {
        Send("z", $$""" {{AtX1}},"src":"Messages/more-coins.svg","acn":{"id":8} """);
        var view = Place<IMSBannerView_v2>();
        Assert.Equal(new Vector2(224, 170), view.Node.Find("Image")!.Size);
        Tap(view.Node);
        Assert.Single(Reported(MessageTracking.Click));

        var button = Host.Templates.Open<Button>(Host.Root);
        button.Node.Get<ButtonsOverViewRummy>()!.Clickable = false;
        view.LinkedButton = button;
        view.UpdateModel();
        view.UpdateModel();
        Assert.Null(view.Node.Find("Image"));
        button.Click();
        SampleMessages.Deliver("""{"rIZs":["z"]}""");
        button.Click();
        Assert.Equal(2, Reported(MessageTracking.Click).Count);

        // The button is seen also without the content that could not be had.
        Send("z", $$""" {{AtX1}},{{From("missing")}},"acn":{"id":8} """);
        World.Run(.2);
        button.Click();
        Assert.Equal(3, Reported(MessageTracking.Click).Count);
        Host.TakeErrors();
    }

    [Fact]
    public void TheFirstGenerationFillsItselfAndKeepsItsContentUntilItsTimeIsUp()
    {
        Send("z", $"{AtX1},{From("banner-starter")},{Selling((Coins500, 0))},{EndsIn(90_061)}");
        var view = Place<IMSBannerView>();
        view.DestroyOnTimerExpired = true;
        SampleMessages.Deliver("""{"rIZs":["z"]}""");
        Assert.Equal("Starter offer | 500 | $0.99 | 25:01:01", TextsOf(view.Node));
        Send("z", $"{AtX1},{From("banner-starter")},{Selling((Coins500, 0))},{EndsIn(1)}");
        World.Run(2);
        Assert.False(view.IsAlive());
    }

    [Fact]
    public void ChangesLeaveNothingBehind() => Assert.Empty(Host.FindLeaks(() =>
    {
        var view = Place<IMSBannerView_v2>();
        foreach (var bundle in new[] { "banner-tall", "banner-tall", "banner-plain" })
        {
            Send("z", $""" {AtX1},"tId":"S1",{From(bundle)},{Selling((Coins500, 5))},{EndsIn(100)} """);
            World.Run(.2);
        }
        view.Node.DestroyNow();
        World.Run(.2);
    }));
}
