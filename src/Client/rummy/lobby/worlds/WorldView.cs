using cardGames.models;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>One world of the lobby: its name, its pages and their tabs. It is hidden until the swipe gives its animator an entrance.</summary>
[Element]
public class WorldView : Component
{
    public Text worldName = null!;

    // A promotional world has no pages, so its template has none of these three.
    public PageSelectionPanel? pageTabsHolder;
    public Node? pageViewHolder;
    public Template? pageViewObject;

    public RummyWorld World { get; private set; } = null!;

    public List<PageView> pagesViews { get; private set; } = [];

    public Animator Animator => Node.Get<Animator>()!;

    public virtual void SetWorld(World world)
    {
        World = (RummyWorld)world;
        worldName.Content = world.GetName() ?? "";
        SetPages(World.Pages);
    }

    public void SetPages(List<Page> pages)
    {
        pagesViews.ForEach(view => view.Node.DestroyNow());
        pagesViews = [];
        foreach (var page in pages)
        {
            var view = pageViewObject!.Open<PageView>(pageViewHolder!);
            view.InitPageView(page);
            if (pagesViews.Count > 0)
                view.DeSelectPageImmediately();
            pagesViews.Add(view);
        }
        if (pages.Count <= 1)
            return;
        pageTabsHolder!.Init(pages, pagesViews, defaultTab: 0);
        pageTabsHolder.SwitchToPageImmediately(OpeningPage());
    }

    public virtual void UpdateContestData() => pagesViews.ForEach(page => page.UpdateContestData());

    public virtual void UpdateVouchers() => pagesViews.ForEach(page => page.UpdateVouchers());

    public void UpdateCollectibleData() => pagesViews.ForEach(page => page.UpdateCollectibleData());

    public void UpdateQuestData() => pagesViews.ForEach(page => page.UpdateQuestData());

    public void UpdateTopicalData() => pagesViews.ForEach(page => page.UpdateTopicalData());

    public void CloseListenersInChildren() => pagesViews.ForEach(page => page.CloseListenersInChildren());

    /// <summary>The server's proposal counts once in a run, for the first world with tabs. After that, the tab that the player chose last.</summary>
    private int OpeningPage()
    {
        var store = RummyModelManager.Instance;
        if (!store.OpenTabUsingInitialTabId)
        {
            var lastTitle = RummyStateController.Instance.GetLastTabTitle();
            return Math.Max(0, pagesViews.FindIndex(page => page.PageTitle.Equals(lastTitle, StringComparison.OrdinalIgnoreCase)));
        }
        store.OpenTabUsingInitialTabId = false;
        var proposed = pageTabsHolder!.GetPageIndexFromID(store.InitialTabID);
        if (proposed >= 0)
            return proposed;
        return pagesViews.Count == 3 ? 1 : 0;
    }
}
