/*
 * Shows the rules one page at a time, in a window that a button opens. Opening, and the two
 * arrows, go through ChangePage, which keeps the number in range, lets ShowPage switch the page
 * nodes and the arrows, and raises onPageChange for whoever shows the place. Enabling the
 * component calls ShowPage directly, so it goes to the first page without raising anything.
 */
using Engine;

namespace Velmora.Bits.Minigame.View;

/// <summary>Something with pages, whose place can be shown as dots.</summary>
public interface Iindicatorable
{
    int maxPages { get; }

    int currentPage { get; }

    /// <summary>Gets the page's place, counted from 0.</summary>
    Action<int>? onPageChange { get; set; }
}

/// <summary>The rules, page by page.</summary>
[Element]
public sealed class MiniGameInfoView : Component, Iindicatorable
{
    private int _currentPage;

    public Button _backBtn = null!;
    public Button _nextBtn = null!;
    public Node infoWindow = null!;
    public List<Node> pages = [];

    public int maxPages => pages.Count;

    public int currentPage => _currentPage;

    public Action<int>? onPageChange { get; set; }

    public void OpenInfoWindow()
    {
        infoWindow.Active = true;
        // Taking away the current page leads to the first one: on page 2 the sum is 2 - 2 = 0.
        // Unlike ShowPage alone, this also tells the listener.
        ChangePage(-_currentPage);
    }

    public void CloseInfoWindow() => infoWindow.Active = false;

    public void ChangePage(int change)
    {
        // With 4 pages, a step on from page 3 gives Clamp(4, 0, 3) = 3, so the page stays.
        // Math.Clamp throws if its upper bound is below the lower one, so there must be at least
        // one page.
        ShowPage(Math.Clamp(_currentPage + change, 0, pages.Count - 1));
        Host.Raise(onPageChange, _currentPage);
    }

    protected override void OnCreated()
    {
        _backBtn.Clicked += () => ChangePage(-1);
        _nextBtn.Clicked += () => ChangePage(1);
    }

    protected override void OnEnabled() => ShowPage(0);

    private void ShowPage(int page)
    {
        _currentPage = page;
        foreach (var (i, node) in pages.Index())
            node.Active = i == page;
        _backBtn.Node.Active = page > 0;
        _nextBtn.Node.Active = page < pages.Count - 1;
    }
}

/// <summary>Opens the rules.</summary>
[Element]
public sealed class MiniGameInfoButton : Component
{
    public Button _infoBtn = null!;
    /// <summary>
    /// If this is unset, a click looks for the rules below the MiniGameView that lies above the
    /// button.
    /// </summary>
    public MiniGameInfoView? _infoPopup;

    [Names(ContentKind.Cue)]
    public string buttonClick = "MiniGameInfoButton.buttonClick";

    protected override void OnCreated() => _infoBtn.Clicked += () =>
    {
        MiniGamesController.Instance.SoundsGameAdapter.PlayAudioClip(buttonClick, loop: false);
        (_infoPopup ?? Node.GetAbove<MiniGameView>()?.Node.GetBelow<MiniGameInfoView>())?.OpenInfoWindow();
    };
}
