/*
 * Shows one page's title and subtitle and reports a click with the index given in InitTab. The
 * click doesn't change its own look: the owner answers through the callback and then calls
 * HighlightTab or DehighlightTab.
 */
using Engine;
using SkiaSharp;

namespace rummy.views;

/// <summary>The tab of one page.</summary>
[Element]
public sealed class PageTabButtonView : Component
{
    private const double transitionTime = .1;

    private int idx;
    private bool isHighlighted;
    private Action<int>? OnChangePage;

    public Group selectedImage = null!;
    public Text pageTitle = null!;
    public Text pageSubTitle = null!;
    public SKColorF selectedColor;
    public SKColorF unselectedColor;

    /// <summary>
    /// An empty subtitle is derived from the title: "Turbo" gets "1 round", while an unknown title
    /// gets none and the subtitle's node is hidden.
    /// </summary>
    public void InitTab(int index, string title, string subTitle, Action<int> onChangePage)
    {
        idx = index;
        OnChangePage = onChangePage;
        pageTitle.Content = title;
        pageSubTitle.Content = subTitle switch
        {
            "" => SubTitleFor(title),
            "1 Round" => "1 ROUND",
            _ => subTitle,
        };
        pageSubTitle.Node.Active = pageSubTitle.Content != "";
    }

    public void HighlightTab() => Show(highlighted: true);

    public void DehighlightTab() => Show(highlighted: false);

    public void OnClick()
    {
        // A click during any page's transition is dropped, not queued.
        if (!isHighlighted && !PageView.InTransitionAnimation)
            OnChangePage?.Invoke(idx);
    }

    private static string SubTitleFor(string title) => title.ToLowerInvariant() switch
    {
        "turbo" or "fast" => "1 round",
        "medium" or "regular" => "20 pts",
        "long" => "40 pts",
        _ => "",
    };

    private void Show(bool highlighted)
    {
        isHighlighted = highlighted;
        pageTitle.Color = pageSubTitle.Color = highlighted ? selectedColor : unselectedColor;
        // Stops a fade still under way, so that it can't work against the new one. An inactive tab
        // gets a fade of zero length.
        selectedImage.CancelTweens();
        selectedImage.FadeTo(highlighted ? 1 : 0, Node.IsActive ? transitionTime : 0);
    }
}
