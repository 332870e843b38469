using Engine;
using rummy.controllers;

namespace rummy.views;

/// <summary>Keeps all worlds on the page that the player chose in one of them, and remembers it for the next visit.</summary>
[Element]
public sealed class TabsSyncController : Component
{
    public event Action<string>? OnPageChanged;

    public void Add(PageSelectionPanel panel)
    {
        OnPageChanged += panel.AttemptToSyncPage;
        panel.OnSwitchingPage += AttemptToSyncAllTabs;
    }

    public void Remove(PageSelectionPanel panel)
    {
        OnPageChanged -= panel.AttemptToSyncPage;
        panel.OnSwitchingPage -= AttemptToSyncAllTabs;
    }

    public void AttemptToSyncAllTabs(string title)
    {
        RummyStateController.Instance.SetLastTabTitle(title);
        Host.Raise(OnPageChanged, title);
    }
}
