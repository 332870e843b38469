using cardGames;
using cardGames.comm;
using cardGames.models;
using common.facebook;
using common.utils;
using Engine;

namespace common;

/// <summary>Opens the support form, help and other pages in the system's browser.</summary>
public class WebExternalController : Component
{
    /// <summary>The subject of a support request that is about nothing in particular.</summary>
    public const int GeneralSubject = 1;

    private const string Language = "en";

    public static WebExternalController Instance => Singles.Get<WebExternalController>();

    private static User? Player => ModelManager.Instance.GetUser();

    private static int PlatformCode => StateController.Instance.GetPlatformCode();

    private string SupportForm => $"{GetBaseUrl()}/{LocalDataController.instance.GetSetting("supportHtml", "support.html?v=1")}";

    protected override void OnCreated() => Singles.First(this);

    public virtual string? GetBaseUrl() => CardGamesCommManager.Instance.FbCanvasUrl;

    /// <summary>
    /// Addresses of files and programs are refused with a warning: the address may come from a server.
    /// Where there is no browser, the player is told the address of the page.
    /// </summary>
    public void OpenUrl(string url)
    {
        if (Host.SystemServices.Open(url))
            LocalNotificationController.Instance.goingOutsideNoNotification = true;
        else if (Uri.TryCreate(url, UriKind.Absolute, out var page) && page.Scheme is "http" or "https")
            // Many callers close their own popup after this call, and would close the message in its place.
            InvokingUtils.InvokeNextFrame(() => ShowAddress(page), this);
    }

    public void OpenSupportPage(int subject = GeneralSubject, string? message = null) =>
        OpenUrl($"{SupportForm}&{PlayerFields()}&name={Escape(Player?.Nickname)}&subject={subject}&message={Escape(message)}");

    /// <summary>The support form without the player's data.</summary>
    public void OpenEmptySupportPage() => OpenUrl($"{SupportForm}&plt={PlatformCode}");

    /// <summary>The support form for the start of the program, where there may be no player yet.</summary>
    public void OpenSupportForWhoeverIsHere()
    {
        if (Player != null)
            OpenSupportPage();
        else
            OpenEmptySupportPage();
    }

    /// <summary>A help or policy page, with the player's data.</summary>
    public void OpenHelpPage(string rootHelpPageUrl) => OpenUrl($"{rootHelpPageUrl}?{PlayerFields()}");

    // "did" stays empty: the device id is a guest's key to the account.
    private static string PlayerFields()
    {
        var email = FacebookController.Instance.UserFacebookData?.email;
        return $"did=&uid={Player?.GetID()}&email={Escape(email)}&plt={PlatformCode}&lang={Language}";
    }

    /// <summary>Leaves out the query, which may hold the player's data.</summary>
    private static void ShowAddress(Uri page) =>
        PopupManager.Instance.ShowMessagePopup($"Your browser can't be opened. You will find the page here:\n{page.GetLeftPart(UriPartial.Path)}", AddMode.ShowAndKeep);

    private static string Escape(string? value) => Uri.EscapeDataString(value ?? "");
}
