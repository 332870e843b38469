using System.Globalization;
using System.Numerics;
using Engine;

namespace rummy.views;

/// <summary>Says on the line over each meld of the hand what the meld is worth, at tables where the first melds need points.</summary>
[Element]
public sealed class MeldPointsView : Component
{
    /// <summary>Keeps the labels off the cards' indices.</summary>
    private const float Rise = 4;

    private readonly List<Label> labels = [];

    /// <summary>Has one <see cref="Text"/>.</summary>
    public Template labelTemplate = null!;

    private sealed record Label(Node Node, Text Points)
    {
        public GamePieceView? First { get; set; }
        public GamePieceView? Last { get; set; }
    }

    /// <summary>Replaces all labels.</summary>
    public void Show(List<(List<GamePieceView> Pieces, int Points)> melds)
    {
        while (labels.Count < melds.Count)
        {
            var node = labelTemplate.Open(Node);
            labels.Add(new(node, node.GetBelow<Text>()!));
        }
        foreach (var (index, label) in labels.Index())
        {
            var (pieces, points) = index < melds.Count ? melds[index] : ([], 0);
            label.First = pieces.FirstOrDefault();
            label.Last = pieces.LastOrDefault();
            label.Points.Content = points.ToString(CultureInfo.InvariantCulture);
        }
        Follow();
    }

    // The cards move for a while after their order has changed.
    protected override void OnLateUpdate() => Follow();

    private static Node? LineOf(GamePieceView? piece) => piece.IsAlive() && piece is CardView { cardMeldIndication.Node: { IsActive: true } line } ? line : null;

    private void Follow()
    {
        foreach (var label in labels)
        {
            var (first, last) = (LineOf(label.First), LineOf(label.Last));
            label.Node.Active = first != null && last != null;
            if (first == null || last == null)
                continue;
            var middle = (first.ToCanvas(Vector2.Zero) + last.ToCanvas(new(last.Width, 0))) / 2;
            label.Node.CanvasPosition = middle - new Vector2(0, Rise);
        }
    }
}
