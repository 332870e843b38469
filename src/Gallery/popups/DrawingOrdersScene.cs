/*
 * Lays out three overlapping cards with a canvas each and changes their drawing orders through
 * TemplateUtils. A Follower per card writes the canvas's present order below it, so the effect of
 * a step can be read as well as seen. The steps work on the same canvases, each starting from what
 * the last one left.
 */
using common;
using Engine;

namespace Gallery.popups;

/// <summary>Parts of a downloaded screen are brought into the drawing orders of the one that shows it.</summary>
public sealed class DrawingOrdersScene : GalleryScene
{
    /// <summary>
    /// The orders differ from the positions: the middle card begins on top and the right one at the
    /// bottom.
    /// </summary>
    private static readonly (string Card, int Order)[] Cards = [("hearts-jack", 5), ("hearts-queen", 8), ("hearts-king", 1)];

    public override void Build(Stage stage)
    {
        var fan = new Node(stage.Root, "Fan");
        foreach (var (card, order) in Cards)
        {
            var number = new Text { FontSize = 44, Weight = 700 };
            var canvas = new Canvas { Order = order };
            _ = new Node(fan, card, node =>
            {
                // The node already counts among the children here, so the cards stand at 0, 180
                // and 360. At 280 wide they overlap by 100, which makes the order visible.
                node.Position = new((fan.Children.Count - 1) * 180, 0);
                node.Size = new(280, 400);
                node.Add<Picture>(picture => picture.Art = "card-classic-" + card);
                node.Add(canvas);
                _ = new Node(node, "Number", label =>
                {
                    label.Y = 250;
                    label.Size = new(200, 60);
                    label.Add(number);
                });
            });
            number.Align = TextAlign.Center;
            // The closure holds this card's own text and canvas, as both are declared inside the
            // loop.
            stage.Root.Add<Follower>(follower => follower.Show = () => number.Content = $"{canvas.Order}");
        }
        stage.Step("Lowest at 10", () => TemplateUtils.SetMinimumSortingOrder(fan, 10));
        stage.Step("Highest at 10", () => TemplateUtils.SetMaximumSortingOrder(fan, 10));
        stage.Step("The queen above", () => TemplateUtils.ResetSortingOrderToOriginal(fan, "hearts-queen", 50));
        stage.Step("All equal", () => TemplateUtils.SetExactSortingOffset(fan, 3));
    }

    /// <summary>
    /// Repeats an action on each update, so the numbers stay right whoever changes the orders.
    /// Until Show is set, it does nothing.
    /// </summary>
    private sealed class Follower : Component
    {
        public Action Show { get; set; } = () => { };

        protected override void OnUpdate() => Show();
    }
}
