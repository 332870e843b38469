/*
 * Builds one tab for each page of a world, keeps the highlight on the current one and swaps the
 * page views beneath. A clicked tab comes back through SwitchToPage, which animates the change and
 * announces the title; a panel below a TabsSyncController also registers there, and
 * AttemptToSyncPage follows a title without animation or a further announcement. Separately,
 * message data decides whether the jokers' tab or a banner stands beside the tabs, through two
 * flags kept on LobbyController. Init has to run before any switch, because the switches index the
 * page views it receives.
 */
using cardGames.models;
using common;
using common.controllers;
using common.ims;
using common.ims.model;
using Engine;
using rummy.controllers;

namespace rummy.views;

/// <summary>The tabs of a world's pages, and beside them the tab that leads to the jokers' rooms.</summary>
[Element]
public sealed class PageSelectionPanel : Component
{
    public const string SPECIAL_TABLE_STATIC_LOCATION = "JKR1";
    public const string SPECIAL_TABLE_BANNER_LOCATION = "JKR2";

    /// <summary>
    /// Clicks on the jokers' tab are logged only from this level on.
    /// </summary>
    private const int LowestTrackedLevel = 20;

    /// <summary>
    /// In the order of the pages, so one index serves for a tab, its page view and currPageIdx.
    /// </summary>
    private readonly List<PageTabButtonView> tabs = [];
    private List<PageView> pagesViews = [];
    private bool isSubscribed;

    public Template tabPrefab = null!;

    /// <summary>The row in which the tabs are made.</summary>
    public Node tabsRow = null!;
    public Node background = null!;
    public Button jokersButton = null!;

    /// <summary>The place of the banner that can replace the jokers' tab.</summary>
    public Node JKR2bannerRect = null!;

    /// <summary>Raised with the page's title when the player has chosen a tab.</summary>
    public event Action<string>? OnSwitchingPage;

    public int currPageIdx { get; private set; }

    /// <summary>
    /// Without a user this is 0, which counts as below any positive level requirement.
    /// </summary>
    private static int PlayerLevel => ModelManager.Instance.GetUser()?.GetLevel() ?? 0;

    private static int JokerRoomLevel => LocalDataController.instance.GetSettingAsInt("MinLevelJokerRoom", 5);

    private static Dictionary<string, List<IMSInteractionZone>> Banners => IMSController.Instance.BannersByLocations;

    /// <summary>
    /// The two lists must run in the same order, since a tab's index is used to pick the page view.
    /// May be called again: old tabs are destroyed first. It only highlights the default tab and
    /// doesn't show that page.
    /// </summary>
    public void Init(List<Page> pages, List<PageView> pagesViews, int defaultTab)
    {
        Subscribe();
        IMSDataArrived();
        this.pagesViews = pagesViews;
        tabs.ForEach(tab => tab.Node.DestroyNow());
        tabs.Clear();
        foreach (var page in pages)
        {
            var tab = tabPrefab.Open<PageTabButtonView>(tabsRow);
            tab.InitTab(tabs.Count, page.Title, page.SubTitle, SwitchToPage);
            tabs.Add(tab);
        }
        MakeCurrent(defaultTab);

        background.Active = pages.Count > 1;
        // Needed even after IMSDataArrived, which returns before this step outside the lobby
        // scene.
        ShowJokersTab();
        Node.Active = true;
    }

    /// <returns>-1 if there is no such page.</returns>
    public int GetPageIndexFromID(int pageID) => pagesViews.FindIndex(page => page.PageID == pageID);

    public void SwitchToPage(int pageIdx)
    {
        if (pageIdx == currPageIdx)
            return;
        RummySoundsController.Instance.PlayTabSwitch();
        // Must be read before MakeCurrent overwrites the index. From page 0 to page 2 it is true,
        // and the new tiles then fade in from the first to the last.
        var toRight = currPageIdx < pageIdx;
        var next = pagesViews[pageIdx];
        // The old page reports how long its fade takes, .2 seconds, and the new one appears only
        // after that.
        Delay(pagesViews[currPageIdx].DeSelectPageQuickAnima(), () =>
        {
            next.SelectPage(toRight);
            next.UpdateVouchers();
        });
        // Comes before the event, so that a sync call with this title finds it current already and
        // doesn't cut the animation short.
        MakeCurrent(pageIdx);
        Host.Raise(OnSwitchingPage, next.PageTitle);
    }

    public void SwitchToPageImmediately(int pageIdx)
    {
        // With no swipe in the scene the pattern fails and the switch goes ahead.
        if (pageIdx == currPageIdx || StepSwipe.Instance is { isAlwaysLocked: true })
            return;
        pagesViews[currPageIdx].DeSelectPageImmediately();
        pagesViews[pageIdx].SelectImmediately();
        pagesViews[pageIdx].UpdateVouchers();
        MakeCurrent(pageIdx);
    }

    public void AttemptToSyncPage(string title)
    {
        var index = pagesViews.FindIndex(page => page.PageTitle == title);
        // The panel that announced the title hears of it too, in the middle of its transition.
        if (index >= 0 && pagesViews[currPageIdx].PageTitle != title)
            SwitchToPageImmediately(index);
    }

    public void OnJokersButtonClick()
    {
        if (PlayerLevel < JokerRoomLevel)
        {
            PopupManager.Instance.ShowMessagePopup($"CONTENT LOCKED\nThis feature will unlock as soon as you reach Level {JokerRoomLevel}!", AddMode.ShowAndRemove);
            return;
        }
        // A missing location and an empty list both end here; otherwise the first zone is the one
        // executed.
        if (Banners.GetValueOrDefault(SPECIAL_TABLE_STATIC_LOCATION) is not [var banner, ..])
            return;
        IMSController.Instance.ExecuteAction(banner, 0);
        if (PlayerLevel >= LowestTrackedLevel)
            TrackingManager.Instance.LogAnalyticsEvent("FooterBtn_JKR1", new Dictionary<string, string> { ["type"] = "Shown" });
    }

    private void MakeCurrent(int pageIdx)
    {
        currPageIdx = pageIdx;
        for (var i = 0; i < tabs.Count; i++)
        {
            if (i == pageIdx)
                tabs[i].HighlightTab();
            else
                tabs[i].DehighlightTab();
        }
    }

    private void IMSDataArrived()
    {
        var lobby = LobbyController.Instance;
        if (!lobby.IsLobbyScene)
            return;
        LoggerController.Write("LobbyFooterView: IMS Data Arrived");
        if (PlayerLevel >= LocalDataController.instance.GetSettingAsInt("MinLevelWildJokerRoom", 20))
            jokersButton.Caption = "Wild\n8 Jokers";
        // True as soon as the location holds at least one zone. The level matters only for the
        // jokers' tab below.
        lobby.isVariantBannerTabAvailable = Banners.GetValueOrDefault(SPECIAL_TABLE_BANNER_LOCATION) is [_, ..];
        lobby.isJokersTabAvailable = Banners.GetValueOrDefault(SPECIAL_TABLE_STATIC_LOCATION) is [_, ..] && PlayerLevel >= JokerRoomLevel;
        ShowJokersTab();
    }

    private void ShowJokersTab()
    {
        var lobby = LobbyController.Instance;
        // The banner wins: if both flags are set, the tab is hidden and only the banner's place
        // shows.
        jokersButton.Node.Active = lobby.isJokersTabAvailable && !lobby.isVariantBannerTabAvailable;
        JKR2bannerRect.Active = lobby.isVariantBannerTabAvailable;
    }

    private void Subscribe()
    {
        // Init can run repeatedly, and a second subscription would handle each data change twice.
        if (isSubscribed)
            return;
        isSubscribed = true;
        var messages = IMSController.Instance;
        messages.IMSEventDataChanged += IMSDataArrived;
        AtEnd(() => messages.IMSEventDataChanged -= IMSDataArrived);
        if (Node.GetAbove<TabsSyncController>() is not { } sync)
            return;
        sync.Add(this);
        AtEnd(() => sync.Remove(this));
    }
}
