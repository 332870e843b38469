using cardGames;
using common;
using Engine;

namespace Client.Tests;

public sealed class OverlayTests : IDisposable
{
    private readonly PopupRun run = new();
    private readonly List<string> told = [];

    public OverlayTests() => Overlays.OnOverlayShown += shown => told.Add(shown ? "shown" : "none left");

    private static OverlaysManager Overlays => OverlaysManager.Instance;

    public void Dispose() => run.Dispose();

    private PlainOverlay Show(string name, bool first = false)
    {
        var overlay = new Node(Overlays.Node, name, node => node.Add<PlainOverlay>());
        Overlays.ShowOverlay(overlay, first, () => told.Add(name + " closed"));
        return overlay.Get<PlainOverlay>()!;
    }

    [Fact]
    public void SeveralLieSideBySideAndBlockUntilTheLastHasGone()
    {
        var first = Show("A");
        var second = Show("B");
        Show("C", first: true);
        Assert.Equal(["C", "A", "B"], Overlays.m_layer.Node.Children.Select(overlay => overlay.Name));
        Assert.Same(first, Overlays.GetShownOverlay);
        Overlays.HideOverlay(first);
        Overlays.HideOverlay(second);
        Assert.True(Overlays.m_layer.Blocks);
        Overlays.HideAllOverlays();
        Assert.Equal((false, false), (Overlays.m_layer.Blocks, Overlays.IsOverlayShown));
        Assert.Equal(["shown", "shown", "shown", "A closed", "B closed", "C closed", "none left"], told);
        Overlays.HideOverlay(null);
    }

    [Fact]
    public void AnOverlayThatFollowsOnAHiddenOneStaysListed()
    {
        Show("A").OverrideCloseDelegate(() => Show("B"));
        Overlays.HideAllOverlays();
        Assert.Equal(("B", true), (Overlays.GetShownOverlay.Node.Name, Overlays.m_layer.Blocks));
    }

    [Fact]
    public void TheBoxCountsFromTheFirstLandingToTheLast()
    {
        var box = NewCoinBox();
        run.Stack.Lobby_flight_target = Overlays.Node;
        run.Stack.Lobby_coins_balance = box;
        var shown = new List<long>();

        Overlays.FlyStandardCoinsComet(run.Stack.Node, 1000);
        run.Host.Run(.7);
        Assert.Equal(0, box.Amount);
        while (Overlays.IsOverlayShown)
        {
            shown.Add(box.Amount);
            run.Host.Run(.05);
        }

        Assert.Equal([0, 170, 336, 502, 668, 834, 1000], shown.Distinct());
    }

    [Theory]
    [InlineData("lands", 5, 5_000_000_000)]
    [InlineData("lands", 1, 5_000_000_000)]
    [InlineData("lands", 0, 5_000_000_000)]
    [InlineData("is blocked", 5, 0)]
    [InlineData("is hidden", 5, 5_000_000_000)]
    [InlineData("ends with its scene", 5, 5_000_000_000)]
    public void AFlightReportsItsEndOnceWithAllCoinsCounted(string fate, int comets, long counted)
    {
        var box = NewCoinBox();
        var reports = new List<long>();
        var flight = Overlays.ShowCometOverlay();
        flight.SetCoinsBlocker(() => fate == "is blocked");

        flight.FlyComets(run.Stack.CoinTrail, comets, run.Stack.Node, box.Node, text_object: box, amount: 5_000_000_000, CometsFlightDone: () => reports.Add(box.Amount));
        Assert.Equal(comets == 0, reports.Count == 1);
        run.Host.Run(1);
        if (fate == "is hidden")
            Overlays.HideAllOverlays();
        if (fate == "ends with its scene")
            Overlays.EndScene();
        run.Host.Run(2);

        Assert.Equal([counted], reports);
        Assert.Equal((counted, false), (box.Amount, Overlays.IsOverlayShown));
    }

    /// <summary>A flight is heard when it sets off, and at each landing; flights together set off as one.</summary>
    [Fact]
    public void EachCoinIsHeardLanding()
    {
        var heard = new List<string>();
        var counted = new HashSet<PlayingSound>();
        var box = NewCoinBox();
        var animator = box.Node.Add<Animator>();
        Overlays.ShowCometOverlay().FlyComets(run.Stack.CoinTrail, 3, run.Stack.Node, box.Node, animation_controller: animator);
        Overlays.ShowCometOverlay().FlyComets(run.Stack.XPTrail, 5, run.Stack.Node, box.Node, initial_delay: .05);
        for (var step = 0; step < 120; step++)
        {
            run.Host.Step(1.0 / 60);
            heard.AddRange(run.Host.Sound.Sounds.Where(counted.Add).Where(sound => sound.Volume > 0).Select(sound => Path.GetFileName(sound.Clip.Name)));
        }
        Assert.Equal(["comets-fly", "coin-lands", "coin-lands", "coin-lands"], heard);
    }

    [Fact]
    public void AFirstTimeOverlayThatFailsCanBeTriedAgain()
    {
        Overlays.DailyMissionLobbyFTUE = "Nowhere";
        Overlays.ShowDailyMissionLobbyFTUE();
        Assert.Null(Overlays.Node.GetBelow<rummy.views.FooterButtonOverlay>());
        Overlays.DailyMissionLobbyFTUE = nameof(OverlaysManager.DailyMissionLobbyFTUE);
        Overlays.ShowDailyMissionLobbyFTUE();
        run.Host.Run(.5);
        var overlay = Assert.Single(Overlays.Node.AllBelow<rummy.views.FooterButtonOverlay>());
        Assert.False(Overlays.IsOverlayShown);
        run.Host.Click(overlay.Node.Find("Spot")!);
        run.Host.Run(.1);
        // Gone at once, it would let the lobby flash up before the popup to which it leads.
        Assert.InRange(overlay.Node.Get<Group>()!.Opacity, .1, .9);
        run.Host.Run(.2);
        Assert.False(overlay.IsAlive());
        run.Host.TakeErrors();
    }

    private sealed class PlainOverlay : OverlayBase;

    private BalanceCoinTextbox NewCoinBox() => new Node(run.Host.Root, "CoinsText", node => node.Add<Text>()).Add<BalanceCoinTextbox>();
}
