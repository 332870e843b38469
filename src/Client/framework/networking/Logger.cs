using Engine;

namespace Quillnet;

/// <summary>Where the client's lines go; whoever sets these must expect calls from other threads.</summary>
public static class Logger
{
    private static readonly PerHost<Action<string>> log = new(static () => Host.Current.Log.Info);
    private static readonly PerHost<Action<string>> warning = new(static () => Console.WriteLine);
    private static readonly PerHost<Action<string>> error = new(static () => Console.Error.WriteLine);

    public static Action<string> Log { get => log.Value; set => log.Value = value; }

    public static Action<string> LogWarning { get => warning.Value; set => warning.Value = value; }

    public static Action<string> LogError { get => error.Value; set => error.Value = value; }
}
