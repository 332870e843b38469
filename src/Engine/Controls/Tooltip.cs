/*
 * Opens a bubble from a template on a layer of its own under the node and fits it into the window.
 * Pointer and game both end up in Show, which builds a new layer each time, and Hide destroys it.
 * One timer field serves the wait before the bubble and the wait that ends it, so Hide also calls
 * off a bubble that has not come yet.
 */
namespace Engine;

/// <summary>Explains its node in a bubble while the pointer rests on it, or when the game asks for it.</summary>
[Element]
public sealed class Tooltip : Component, IHover
{
    private const double Patience = .6;
    private const float MostWidth = 480, Edge = 8;

    private Node? bubble;
    private Timer? waiting;
    private double lastPress;

    public string Text { get; set; } = "";

    public bool IsShown => bubble.IsAlive();

    /// <summary>Shows the bubble, by itself for so many seconds; 0 leaves it until <see cref="Hide"/>.</summary>
    public void Show(double seconds = 0)
    {
        Hide();
        if (Text == "" || !IsRunning)
            return;
        var layer = new Node(Node, "Tooltip", node =>
        {
            node.Fill();
            node.Add<Canvas>(canvas => canvas.Order = Canvas.Top);
            node.Add<Group>(group => group.Blocks = false);
        });
        bubble = layer;
        // Only a press later than this one hides the bubble, so a press that led to showing it
        // does not.
        lastPress = Host.Input.Pointer.PressTime;
        Place(Host.Templates.Find(nameof(Tooltip)).Open(layer));
        layer.FadeTo(1, .15).From(0).On(Clock.Real);
        if (seconds > 0)
            waiting = Delay(seconds, Hide, Clock.Real);
    }

    public void Hide()
    {
        waiting?.Cancel();
        bubble?.Destroy();
        bubble = null;
    }

    protected internal override void OnDisabled() => Hide();

    void IHover.OnPointerEnter(PointerEvent e) => waiting = Delay(Patience, () => Show(), Clock.Real);

    void IHover.OnPointerExit(PointerEvent e) => Hide();

    /// <summary>Any press takes it away.</summary>
    protected internal override void OnUpdate()
    {
        if (IsShown && Host.Input.Pointer.PressTime > lastPress)
            Hide();
    }

    private void Place(Node shown)
    {
        var text = shown.Find("Text")!.Get<Text>()!;
        text.Content = Text;
        // A text that would take 600 units gets 480; one of 200 keeps its width.
        if (text.PreferredWidth > MostWidth)
            text.Node.Width = MostWidth;
        shown.AnchorMin = shown.AnchorMax = new(.5f, 0);
        shown.Pivot = new(.5f, 1);
        shown.Position = default;
        var bounds = shown.CanvasBounds;
        if (bounds.Top < Edge)
            TurnDown(shown);
        // A left edge at -20 moves the bubble 28 to the right; a right edge 10 beyond the window
        // moves it 18 to the left. TurnDown changes only the vertical placing, so the bounds
        // measured before it still serve here.
        shown.X = Math.Max(0, Edge - bounds.Left) - Math.Max(0, bounds.Right + Edge - Host.Root.Width);
    }

    /// <summary>Hangs the bubble below the node, with its pointer up.</summary>
    private static void TurnDown(Node shown)
    {
        shown.AnchorMin = shown.AnchorMax = new(.5f, 1);
        shown.Pivot = new(.5f, 0);
        shown.GetBelow<Picture>()!.MirrorY = true;
        var row = shown.Get<ItemContainer>()!;
        row.Padding = row.Padding with { Top = row.Padding.Bottom, Bottom = row.Padding.Top };
    }
}
