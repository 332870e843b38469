namespace common.comm;

/// <summary>Carries messages to and from the game server. All operations, callbacks and events belong to the main thread.</summary>
public abstract class Connector(string host, int port, CommandsManager commandsManager)
{
    private const string UnreachableHost = "XXX";

    private readonly string m_org_host = host;

    protected readonly int m_port = port;
    protected readonly CommandsManager m_commands_manager = commandsManager;
    protected readonly Encoder m_encoder = new(CodecDelimiter.BLOCK_START, CodecDelimiter.BLOCK_END, CodecDelimiter.PARAM);
    protected readonly Decoder m_decoder = new(CodecDelimiter.BLOCK_START, CodecDelimiter.BLOCK_END, CodecDelimiter.PARAM);
    protected string m_host = host;

    /// <summary>Raised once the connection is up, after the callback of <see cref="Connect"/>.</summary>
    public event Action? Client_connected;

    /// <summary>Raised after each message that was handed to the transport.</summary>
    public event Action? Client_sent_done;

    /// <summary>Starts an attempt and abandons the one before it.</summary>
    /// <param name="callback">Gets the result in a later frame, unless <see cref="Disconnect"/> abandons the attempt first.</param>
    public abstract void Connect(Action<bool> callback);

    public abstract void Disconnect();

    public abstract void Send(MMessage message);

    public abstract bool IsConnected();

    /// <summary>Handles what has arrived since the last frame.</summary>
    public virtual void OnUpdate() { }

    /// <summary>For testers: with false, every later attempt to connect fails, until this is called with true.</summary>
    public void ModifyHostName(bool set_to_original) => m_host = set_to_original ? m_org_host : UnreachableHost;

    protected void RaiseConnected() => Client_connected?.Invoke();

    protected void RaiseSent() => Client_sent_done?.Invoke();
}
