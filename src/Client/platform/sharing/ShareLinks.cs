namespace platform;

/// <summary>Addresses that begin a message with a text of the game's. Every value is escaped, so that nothing in it can end it or add a field.</summary>
public static class ShareLinks
{
    private static string Web => Platform.Current.Servers.Web.TrimEnd('/') + "/share";

    public static string Mail(string title, string body) => $"mailto:?subject={Escape(title)}&body={Escape(body.Replace("\n", "\r\n"))}";

    public static string Sms(string body) => $"sms:?body={Escape(body)}";

    /// <summary>The page of a service for short public messages.</summary>
    public static string ShortMessage(string body) => $"{Web}/intent/tweet?text={Escape(body)}";

    /// <summary>The page on which a mail is written in the browser.</summary>
    public static string WebMail(string title, string body) => $"{Web}/mail/u/0/?view=cm&fs=1&su={Escape(title)}&body={Escape(body)}&tf=1";

    private static string Escape(string value) => Uri.EscapeDataString(value);
}
