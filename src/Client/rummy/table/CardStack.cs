using Engine;

namespace rummy;

/// <summary>Closed cards on each other: as high as there are many.</summary>
[Element]
public sealed class CardStack : Component
{
    private const int CardsPerLayer = 4;
    private const int MostCards = 500;
    private const float LayerHeight = 2.2f;

    [Names(ContentKind.Picture)]
    public string Back { get; set { field = value; Show(); } } = "card-back-1";

    public int Count { get; set { field = value; Show(); } }

    /// <summary>How far the top card lies above the lowest.</summary>
    public float Height => Count / CardsPerLayer * LayerHeight;

    protected override void OnCreated() => Show();

    private void Show()
    {
        if (Node == null)
            return;
        if (Count > MostCards)
            Count = this.Limited(Count, MostCards);
        var layers = Count == 0 ? 0 : 1 + Count / CardsPerLayer;
        for (var i = Node.Children.Count; i < layers; i++)
        {
            var height = i * LayerHeight;
            _ = new Node(Node, "Layer", layer =>
            {
                layer.Fill(top: -height, bottom: height);
                layer.Add<Picture>();
            });
        }
        for (var i = 0; i < Node.Children.Count; i++)
        {
            Node.Children[i].Active = i < layers;
            Node.Children[i].Get<Picture>()!.Art = Back;
        }
    }
}
