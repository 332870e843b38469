using common;
using Engine;
using rummy.controllers;

namespace Client.Tests;

/// <summary>Which of popups, overlays and the waiting sign takes the pointer. <c>Host.Click</c> fails on a node that is covered.</summary>
public sealed class DepthTests : IDisposable
{
    private readonly PopupRun run = new();

    private static OverlaysManager Overlays => OverlaysManager.Instance;

    public void Dispose() => run.Dispose();

    [Theory]
    [InlineData(Depths.Overlay, 0, true)]
    [InlineData(Depths.OverlayOverPopups, 0, false)]
    [InlineData(Depths.OverlayOverPopups, 32001, true)]
    public void TheHigherOfPopupAndOverlayTakesThePointer(int overlayDepth, int popupDepth, bool isPopupAbove)
    {
        var overlay = Cover(overlayDepth);
        var popup = run.Stack.ShowMessagePopup("Hello", AddMode.ShowAndRemove, ontop: popupDepth);
        run.Settle();
        run.Host.Click(popup.m_ok.Node.ToCanvas(popup.m_ok.Node.Size / 2));
        run.Host.Click(new System.Numerics.Vector2(5, 5));
        Assert.Equal((isPopupAbove, isPopupAbove ? 0 : 2), (popup.Ok_clicked, overlay.Clicks));
    }

    [Fact]
    public void TroubleCanBeAnsweredWhateverLiesOnTheScreen()
    {
        var overlay = Cover(Depths.OverlayOverPopups);
        run.Stack.ShowWaitingIndication(true);
        ShowDisconnection();
        run.Settle();
        run.Host.Click(((DisconnectPopup)run.Stack.GetOpenPopup!).m_green_button.Node);
        ViewManager.Instance.ConnectionTimeoutHandler("login");
        run.Settle();
        run.Host.Click(((MessagePopup)run.Stack.GetOpenPopup!).m_ok.Node);

        // The next popup is back at the usual depth.
        run.Stack.ShowWaitingIndication(false);
        run.Add("Usual");
        run.Settle();
        run.Host.Click(overlay.Node);
    }

    [Fact]
    public void ADoubleClickOnAButtonOfTheGameActsOnce()
    {
        var clicks = 0;
        ShowDisconnection();
        var button = ((DisconnectPopup)run.Stack.GetOpenPopup!).m_green_button;
        button.Clicked += () => clicks++;
        run.Settle();
        run.Host.Click(button.Node);
        run.Host.Click(button.Node);
        Assert.Equal(1, clicks);
        run.Host.Run(1.6);
        run.Host.Click(button.Node);
        Assert.Equal(2, clicks);
    }

    /// <summary>Its button does nothing, so the popup stays.</summary>
    private void ShowDisconnection() => run.Stack.AddPopup(run.Host.Templates.Open<DisconnectPopup>(run.Stack.m_popups.Node).Node, AddMode.ShowAndRemove);

    private static CoveringOverlay Cover(int depth)
    {
        var overlay = new CoveringOverlay(depth);
        var node = new Node(Overlays.Node, "Cover", cover =>
        {
            cover.Fill();
            cover.Add(overlay);
            cover.Add<TouchArea>();
        });
        Overlays.ShowOverlay(node, first: false);
        return overlay;
    }

    private sealed class CoveringOverlay(int depth) : OverlayBase, IClick
    {
        public override int Depth => depth;

        public int Clicks { get; private set; }

        public void OnPointerClick(PointerEvent e) => Clicks++;
    }
}
