using Engine;

namespace common.comm;

/// <summary>What the communication wants the player to see. Whoever shows popups listens.</summary>
public sealed class PlayerNotices
{
    private static readonly PerHost<PlayerNotices> current = new(static () => new());

    public static PlayerNotices Current => current.Value;

    /// <summary>The player was thrown out; nothing that was waited for will come.</summary>
    public event Action<Command.Reason>? OnForcedDisconnect;

    /// <summary>Takes the place of all popups.</summary>
    public event Action<string>? OnMessage;

    public void ForceDisconnect(Command.Reason reason) => Host.Current.Raise(OnForcedDisconnect, reason);

    public void ShowMessage(string text) => Host.Current.Raise(OnMessage, text);
}
