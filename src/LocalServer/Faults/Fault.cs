namespace LocalServer;

public enum FaultKind
{
    /// <summary>It comes <see cref="Fault.Seconds"/> late. On a socket, later messages wait behind it.</summary>
    Delay,

    /// <summary>A request is never answered; a socket message is lost.</summary>
    Silence,

    /// <summary>The connection ends.</summary>
    Cut,

    /// <summary>A foreign page comes in place of the answer, or with <see cref="Fault.After"/> its first half. A socket message loses its block.</summary>
    Damage,

    /// <summary>A request gets the status 404; a socket message is lost; a connect is refused.</summary>
    Missing,

    /// <summary>A socket message arrives twice, as after a connection on which nobody knew whether it had got through.</summary>
    Repeat,

    /// <summary>A command fails with <see cref="Fault.Number"/>, another request gets it as its status, and on a socket E and the number is sent.</summary>
    Error,
}

/// <summary>Something that goes wrong on purpose.</summary>
/// <param name="Target">As <see cref="LocalServer.Target"/> writes it. A star stands for any text.</param>
public sealed record Fault(string Target, FaultKind Kind)
{
    /// <summary>How often it still strikes; null for always.</summary>
    public int? Times { get; init; }

    public double Seconds { get; init; }
    public int Number { get; init; }

    /// <summary>The request or message gets through first, and the fault strikes the answer or the connection.</summary>
    public bool After { get; init; }

    public static Fault Delay(string target, double seconds, int? times = null) => new(target, FaultKind.Delay) { Seconds = seconds, Times = times };

    public static Fault Silence(string target, int? times = null) => new(target, FaultKind.Silence) { Times = times };

    public static Fault Cut(string target, int? times = null) => new(target, FaultKind.Cut) { Times = times };

    /// <summary>The request is carried out, but its answer is lost.</summary>
    public static Fault CutAfter(string target, int? times = null) => Cut(target, times) with { After = true };

    public static Fault Damage(string target, int? times = null) => new(target, FaultKind.Damage) { Times = times };

    public static Fault Missing(string target, int? times = null) => new(target, FaultKind.Missing) { Times = times };

    public static Fault Repeat(string target, int? times = null) => new(target, FaultKind.Repeat) { Times = times };

    public static Fault Error(string target, int number, int? times = null) => new(target, FaultKind.Error) { Number = number, Times = times };
}

/// <summary>What a fault can strike. Without an argument each means all of its kind.</summary>
public static class Target
{
    /// <summary>A new connection to the game port.</summary>
    public const string Connect = "connect";

    /// <param name="path">As the feature maps it: "claimBonus", "piggy/getPiggy".</param>
    public static string Command(string path = "*") => "command:" + path;

    /// <param name="path">Below the content host's root: "kavrels/Splash/*".</param>
    public static string Content(string path = "*") => "content:" + path;

    /// <param name="path">Of any web request, commands and content included: "/settings*".</param>
    public static string Web(string path = "*") => "web:" + path;

    public static string FromClient(string code = "*") => "in:" + code;

    public static string ToClient(string code = "*") => "out:" + code;

    internal static bool IsWellFormed(string target) => target == Connect || IsAddress(target) || StartsWithAny(target, Command(""), FromClient(""), ToClient(""));

    internal static bool IsMessage(string target) => StartsWithAny(target, FromClient(""), ToClient(""));

    internal static bool IsAddress(string target) => StartsWithAny(target, Content(""), Web(""));

    private static bool StartsWithAny(string target, params string[] kinds) => kinds.Any(kind => target.StartsWith(kind, StringComparison.Ordinal));
}
