using Engine;

namespace platform;

/// <summary>What the device and outside services are to the game. The program sets it before the first scene.</summary>
public sealed record Platform
{
    private static readonly PerHost<Platform?> current = new();

    public static Platform Current
    {
        get => current.Value ?? throw new InvalidOperationException("Platform.Current is not set: the program sets it before it opens the first scene.");
        set => current.Value = value;
    }

    /// <summary>Names the brand: each has an entry of its own in the application data.</summary>
    public required string PackageId { get; init; }

    /// <summary>Three numbers with dots.</summary>
    public required string AppVersion { get; init; }

    /// <summary>Where the program finds its servers.</summary>
    public required ServerAddresses Servers { get; init; }

    /// <summary>The address that the program was started with, if any; it can carry a bonus code or an invitation.</summary>
    public string? LaunchUrl { get; init; }

    /// <summary>True if the program was started with the testers' option.</summary>
    public bool IsTester { get; init; }

    /// <summary>The device's own name for itself; "n/a" when it has none.</summary>
    public string DeviceUniqueIdentifier { get; init; } = "n/a";

    /// <summary>Only some systems know an id for all apps of one maker.</summary>
    public Func<string?>? GetAppSetID { get; init; }

    /// <summary>What kind of machine the game runs on.</summary>
    public string DeviceModel { get; init; } = System.Runtime.InteropServices.RuntimeInformation.OSDescription;

    public required IRemoteConfigurationService RemoteConfiguration { get; init; }
    public required ICrashReporter CrashReporter { get; init; }

    /// <summary>Ends the program and starts it anew as the brand of this name, with the same player. Null where that can't be done.</summary>
    public Action<string>? SwitchToBrand { get; init; }

    /// <summary>Shows a header and a body as a notification of the system. Null where that can't be done.</summary>
    public Action<string, string>? ShowNotification { get; init; }

    public IAnalytics? Analytics { get; init; }
    public IAttribution? Attribution { get; init; }
}

/// <param name="Web">Base address of everything that speaks HTTP.</param>
/// <param name="GameHost">Host of the game server's socket.</param>
public sealed record ServerAddresses(string Web, string GameHost, int GamePort)
{
    /// <summary>For screens that are shown on their own: nothing answers at these addresses.</summary>
    public static readonly ServerAddresses None = new("http://127.0.0.1:9", "127.0.0.1", 9);
}
