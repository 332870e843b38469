using cardGames;
using common;
using Engine;
using platform;

namespace rummy.views;

/// <summary>The buttons that lead to the maker's other games. Its node's children stand for Kavrels, Brisko and Tessora, in this order.</summary>
[Element]
public sealed class RummyAppButtons : Component
{
    private static readonly (MultiAppManager.App App, string Setting)[] apps =
    [
        (MultiAppManager.App.Kavrels, "GinRedirectionLink"),
        (MultiAppManager.App.Brisko, "BriskoRedirectionLink"),
        (MultiAppManager.App.Tessora, "TessoraRedirectionLink"),
    ];

    /// <summary>The end of the settings' names: each place has links of its own, so that their clicks can be told apart.</summary>
    public string place = "";

    public void ButtonClicked(int index)
    {
        if (index < 0 || index >= apps.Length)
            return;
        var (app, setting) = apps[index];
        var link = LocalDataController.instance.GetSetting($"{setting}_{place}", AppLinks.Of(app.ToString()));
        if (link == "")
            return;
        if (AppLinks.TryOpen(link))
            LocalNotificationController.Instance.goingOutsideNoNotification = true;
        else
            WebExternalController.Instance.OpenUrl(link);
    }

    protected override void OnCreated()
    {
        foreach (var (button, (app, _)) in Node.Children.Zip(apps))
            button.Active = app != MultiAppManager.GetApp();
    }
}
