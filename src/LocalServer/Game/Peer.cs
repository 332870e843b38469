namespace LocalServer;

/// <summary>A client on the game port, as features see it. Its messages pass the list of faults in both directions.</summary>
public sealed class Peer
{
    private readonly Backend backend;
    private readonly DelayQueue incoming;
    private readonly DelayQueue outgoing;
    private bool isSilent;

    internal Peer(Backend backend, GameConnection connection)
    {
        this.backend = backend;
        Connection = connection;
        incoming = new(backend);
        outgoing = new(backend);
    }

    /// <summary>Set by the feature that has checked the client's token; null until then.</summary>
    public Player? Player { get; set; }

    public bool IsOpen { get; private set; } = true;

    internal GameConnection Connection { get; }

    /// <summary>The message leaves once the present changes are saved, and not at all if they are undone or the connection has ended.</summary>
    public void Send(SocketMessage message) => backend.AfterCommit(() =>
        Pass(Target.ToClient(message.Code), outgoing, message, passed => Connection.Send(passed.ToString())));

    /// <summary>Undoes what the handler has changed in stored state, drops what it has sent, and sends this in its place.</summary>
    public void Refuse(SocketMessage answer) => backend.Run(() =>
    {
        backend.Undo();
        Send(answer);
    });

    /// <summary>Ends the connection behind the messages that were sent before.</summary>
    public void Cut() => backend.AfterCommit(CutNow);

    internal void Open()
    {
        if (backend.Faults.Take([Target.Connect], FaultKind.Delay) is { } delay)
            incoming.Add(delay.Seconds, () => { });
        var fault = TakeFault(Target.Connect);
        if (fault?.Kind == FaultKind.Silence)
            isSilent = true;
        else if (fault?.Kind == FaultKind.Error)
            SendError(fault);
        else if (fault != null)
            CutNow();
    }

    internal void Receive(SocketMessage message) => Pass(Target.FromClient(message.Code), incoming, message, passed =>
        backend.RunGuarded($"the socket message {passed.Code}", () => backend.Socket.Handlers.Dispatch(this, passed)));

    internal void ReleaseDelayed()
    {
        outgoing.Release();
        incoming.Release();
    }

    private void Pass(string target, DelayQueue queue, SocketMessage message, Action<SocketMessage> deliver)
    {
        if (!IsOpen || isSilent)
            return;
        var seconds = backend.Faults.Take([target], FaultKind.Delay)?.Seconds ?? 0;
        var fault = TakeFault(target);
        queue.Add(seconds, () =>
        {
            if (!IsOpen)
                return;
            if (fault?.Kind == FaultKind.Damage)
                deliver(new(message.Code));
            else if (fault is null or { After: true } or { Kind: FaultKind.Repeat })
                deliver(message);
            if (fault?.Kind == FaultKind.Repeat)
                deliver(message);
            if (fault?.Kind == FaultKind.Cut)
                CutNow();
            if (fault?.Kind == FaultKind.Error)
                SendError(fault);
        });
    }

    private Fault? TakeFault(string target) => backend.Faults.TakeBreakdown(target) ?? backend.Faults.Take([target], FaultKind.Error);

    private void SendError(Fault fault) => Connection.Send($"E{fault.Number}");

    private void CutNow()
    {
        IsOpen = false;
        Connection.Cut();
    }
}
