using Engine;

namespace Velmora.Bits.Minigame.View;

/// <summary>A dot for each page, with a filled one on the page that is shown.</summary>
[Element]
public sealed class InfoIndicatorsView : Component
{
    private readonly List<Node> indicators = [];
    private Iindicatorable? indicatorable;

    /// <summary>Carries the component that has the pages; the nearest one above if it is empty.</summary>
    public Node? indicatorableObject;
    public Template emptyIndicatorTemplate = null!;
    public Node selectedIndicator = null!;

    protected override void OnStarted()
    {
        indicatorable = indicatorableObject == null ? Node.GetAbove<Iindicatorable>() : indicatorableObject.Get<Iindicatorable>();
        if (indicatorable == null)
        {
            Host.Log.Error("indicatorableObject  doesn't have a component which is Iindicatorable");
            return;
        }
        if (indicatorable.maxPages < 1)
            Host.Log.Error("invalid max pages");
        for (var i = 0; i < indicatorable.maxPages; i++)
            indicators.Add(emptyIndicatorTemplate.Open(Node));
        PlaceOn(indicatorable.currentPage);
        indicatorable.onPageChange += PlaceOn;
    }

    protected override void OnDestroyed() => indicatorable?.onPageChange -= PlaceOn;

    private void PlaceOn(int page)
    {
        if (page < 0 || page >= indicators.Count)
        {
            Host.Log.Error("Received an invalid page index");
            return;
        }
        indicators[page].Attach(selectedIndicator);
        selectedIndicator.Position = default;
    }
}
