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
    public void CoinsFlyToTheirGoalAndTheOverlayGoes()
    {
        run.Stack.Lobby_flight_target = Overlays.Node;
        Overlays.FlyStandardCoinsComet(run.Stack.Node, 100);
        run.Host.Run(1.2);
        Assert.True(Overlays.IsOverlayOfTypeShown<CometOverlay>());
        run.Host.Run(.3);
        Assert.False(Overlays.IsOverlayShown);
    }

    [Fact]
    public void AFirstTimeOverlayComesOnceAndAFailedOneCanBeTriedAgain()
    {
        Overlays.DailyMissionLobbyFTUE = "Nowhere";
        run.Stack.OnLastPopupClosed += Overlays.ShowDailyMissionLobbyFTUE;
        run.Stack.HidePopup();
        run.Host.Run(.2);
        Assert.Null(Overlays.Node.GetBelow<FirstTimeOverlay>());
        Overlays.DailyMissionLobbyFTUE = nameof(OverlaysManager.DailyMissionLobbyFTUE);
        run.Stack.HidePopup();
        run.Host.Run(.2);
        run.Stack.HidePopup();
        run.Host.Run(.2);
        var overlay = Assert.Single(Overlays.Node.AllBelow<FirstTimeOverlay>());
        Assert.False(Overlays.IsOverlayShown);
        run.Host.Click(overlay.Node.Find("OK")!);
        run.Host.Run(.1);
        Assert.False(overlay.IsAlive());
        run.Host.TakeErrors();
    }

    private sealed class PlainOverlay : OverlayBase;
}
