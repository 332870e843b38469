using System.Numerics;
using common.ims.views;
using Engine;

namespace Client.Tests;

public sealed class CarouselTests : MessageRun
{
    private readonly IMSRotatingBannerView carousel;
    private int defaultTaps;

    public CarouselTests()
    {
        carousel = Host.Templates.Find("Carousel").Open<IMSRotatingBannerView>(Host.Scenes.Open("Test", SceneContent.From(_ => { })).Root);
        carousel.DefaultBannerAction += () => defaultTaps++;
    }

    /// <summary>The page in view and the lit point.</summary>
    private string Shown => $"{carousel.m_curr.GetBelow<IMSBannerView_v2>(onlyActive: true)?.Model?.Id}{LitPoint}";

    private string LitPoint => string.Concat(carousel.m_indicationPoints_holder.Children.Where(point => point.Children[0].Visual!.IsRunning).Select(point => point.Name[^1]));

    [Theory]
    [InlineData(0, ", , , , ")]
    [InlineData(1, "a0, a0, a0, a0, a0")]
    [InlineData(2, "a0, b1, a0, b1, a0")]
    [InlineData(3, "a0, b1, c2, b1, a0")]
    public void ItSlidesByItselfAndByASwipeAndOnlyATapActs(int zones, string pages)
    {
        Deliver(zones);
        var seen = new List<string> { Shown };
        World.Run(3.4);
        seen.Add(Shown);
        foreach (var travel in new[] { -20, 90, 90 })
        {
            Move(travel);
            seen.Add(Shown);
        }
        Assert.Equal((pages, 0), (string.Join(", ", seen), defaultTaps + Reported("click").Count));

        // Pulled away from the banner, or held when the window loses the keyboard, it was no tap.
        var middle = carousel.Node.Middle;
        Host.Drag(middle, middle with { Y = middle.Y + carousel.Node.Height }, steps: 2);
        Host.Press(middle);
        Host.Input.FocusLost();
        World.Step();
        Host.Release(middle);
        World.Run(1.1);
        Move(19);
        Move(0);
        Assert.Equal(zones == 0 ? (1, 0) : (0, 1), (defaultTaps, Reported("click").Count));
    }

    [Fact]
    public void ATapIsForThePageThatWasPressed()
    {
        Deliver(3);
        Host.Press(carousel.Node.Middle);
        World.RunUntil(() => Shown == "b1");
        Host.Release(carousel.Node.Middle);
        Assert.Equal("a", Assert.Single(Reported("click")).Parameters.GetValueOrDefault("page"));
    }

    /// <summary>During a slide two pages are in view.</summary>
    [Theory]
    [InlineData(0, "b")]
    [InlineData(-140, "a")]
    public void ATapInASlideIsForThePageUnderThePointer(int fromMiddle, string page)
    {
        Deliver(3);
        World.RunUntil(() => carousel.m_activeBanners.X < -240);
        Assert.Equal("a0", Shown);
        Host.Click(carousel.Node.Middle + new Vector2(fromMiddle, 0));
        Assert.Equal(page, Assert.Single(Reported("click")).Parameters.GetValueOrDefault("page"));
    }

    [Fact]
    public void AChangeStartsAtTheFirstPageAndAPageThatHasGoneLeavesItsSlotEmpty()
    {
        Deliver(3);
        Move(-90);
        Send("other", From("tip"));
        World.Step();
        Assert.Equal("a0", Shown);
        Assert.NotNull(carousel.m_curr.GetBelow<Text>(onlyActive: true));

        carousel.m_next.Children[0].DestroyNow();
        Move(-90);
        Move(0);
        Assert.Equal(("1", 0), (Shown, Reported("click").Count));
        Move(-90);
        Assert.Equal("c2", Shown);
    }

    [Fact]
    public void APageThatCannotBeLoadedIsPassedBy()
    {
        Deliver(3);
        Send("c", $$""" "mTe":"B","lon":"L1",{{From("missing")}} """);
        AwaitContent();
        World.Run(.1);
        Assert.NotEmpty(Host.TakeErrors());
        Assert.Equal("a0", Shown);
        Move(90);
        Assert.Equal("b1", Shown);

        Send("b", $$""" "mTe":"B","lon":"L1",{{From("missing")}} """);
        AwaitContent();
        World.Run(4);
        Assert.NotEmpty(Host.TakeErrors());
        Assert.Equal("a0", Shown);
    }

    [Fact]
    public void APageWhoseTimeIsUpGoes()
    {
        Deliver(1);
        foreach (var (id, seconds) in new[] { ("b", 20), ("a", 40) })
            Send(id, $$""" "mTe":"B","lon":"L1",{{From("page-tip")}},"vLt":{"exs":{{UnixNow + seconds}}} """);
        AwaitContent();
        World.Run(22);
        Assert.Equal((1, "a0"), (carousel.m_indicationPoints_holder.Children.Count, Shown));
        World.Run(20);
        Assert.Equal(("", true), (Shown, carousel.m_default_banner.Active));
    }

    private void Deliver(int zones)
    {
        Ims.RemoveAllBanners();
        foreach (var id in "abc"[..zones])
            Send($"{id}", $$""" "mTe":"B","lon":"L1",{{From("page-tip")}},"acn":{"id":29},"trg":{"cEe":1},"tDa":{"page":"{{id}}"} """);
        AwaitContent();
    }

    private void Move(float travel)
    {
        Host.Drag(carousel.Node.Middle, carousel.Node.Middle + new Vector2(travel, 0), steps: 2);
        World.Run(.35);
    }
}
