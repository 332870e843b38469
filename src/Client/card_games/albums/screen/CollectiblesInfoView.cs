using Engine;
using rummy.views;

namespace common.collectibles;

/// <summary>Explains the album on a few pages.</summary>
[Element]
public sealed class CollectiblesInfoView : Component
{
    private const int PAGE_LIMIT = 4;

    private int currentPage;

    public Button backBtn = null!;
    public Button nextBtn = null!;

    /// <summary>The next button of the first page, if there are no dots.</summary>
    public Button? tellMeMoreBtn;
    public Button closeBtn = null!;
    public Node[] pages = [];

    /// <summary>The dots of the pages; they may be missing.</summary>
    public PageDots? indicators;

    /// <summary>How many pages there are, if not five.</summary>
    public int overridePageLimit;

    private int Last => overridePageLimit > 0 ? overridePageLimit - 1 : PAGE_LIMIT;

    public void ChangePage(int change)
    {
        pages[currentPage].Active = false;
        currentPage = Math.Clamp(currentPage + change, 0, Last);
        pages[currentPage].Active = true;
        ShowButtons();
    }

    protected override void OnCreated()
    {
        backBtn.Clicked += () => ChangePage(-1);
        nextBtn.Clicked += () => ChangePage(1);
        tellMeMoreBtn?.Clicked += () => ChangePage(1);
        closeBtn.Clicked += () => Node.Active = false;
    }

    protected override void OnEnabled()
    {
        foreach (var page in pages)
            page.Active = false;
        currentPage = 0;
        pages[0].Active = true;
        indicators?.SetCount(Last + 1);
        ShowButtons();
    }

    private void ShowButtons()
    {
        var hasDots = indicators != null;
        backBtn.Node.Active = currentPage != 0;
        nextBtn.Node.Active = hasDots ? currentPage != Last : currentPage is 1 or 2;
        tellMeMoreBtn?.Node.Active = !hasDots && currentPage == 0;
        indicators?.Light(currentPage);
    }
}
