namespace Engine;

/// <summary>What the game may ask of the machine. Main thread only.</summary>
public sealed class SystemServices(ISystemPort port, Log log) : IDisposable
{
    private static readonly string[] Schemes = ["http", "https", "mailto", "sms"];

    /// <summary>Set while the servers run on this machine: then nothing is missing without a network.</summary>
    public bool NeedsNoNetwork { get; set; }

    public bool HasNetwork => NeedsNoNetwork || port.HasNetwork;

    /// <summary>Keeps the screen from going dark while the player only watches.</summary>
    public bool KeepsAwake
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            port.KeepAwake(value);
        }
    }

    /// <summary>Opens a web page, or a new mail or message. Files and programs are never opened, whoever sent the address.</summary>
    public bool Open(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && Schemes.Contains(uri.Scheme) && !Attaches(uri))
            return port.Open(uri.AbsoluteUri);
        log.Warning($"'{address}' is not opened: only web pages and new mails and messages are, without attachments.");
        return false;
    }

    public void Dispose() => KeepsAwake = false;

    // Some mail programs take files of the player's into the mail if the address names them.
    private static bool Attaches(Uri uri) =>
        uri.Scheme == "mailto" && uri.Query.TrimStart('?').Split('&').Any(f => Uri.UnescapeDataString(f).StartsWith("attach", StringComparison.OrdinalIgnoreCase));
}
