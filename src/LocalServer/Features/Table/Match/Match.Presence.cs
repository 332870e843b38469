using rummy.models;

namespace LocalServer;

// Players who lose their connection, and come back.
internal sealed partial class Match
{
    /// <summary>The seat stays taken, and is played for whenever its time is up.</summary>
    public void Leave(int seat) => SetAway(seat, true);

    private void Rejoin(int seat)
    {
        SetAway(seat, false);
        Send(seat, Round.Snapshot(this, seat));
        if (Seats[seat].Ending is { } ending)
            Send(seat, SocketMessage.Parse(ending)!);
    }

    private void SetAway(int seat, bool isAway)
    {
        if (Seats[seat].IsAway == isAway)
            return;
        Seats[seat].IsAway = isAway;
        if (!IsOver)
            Send(Seat.Other(seat), new("C6", Id, Seat.Letter(seat), StateOf(seat)));
    }

    private PlayerState StateOf(int seat) => Seats[seat] switch
    {
        { Computer: not null } => PlayerState.Bot,
        { IsAway: true } => PlayerState.Auto_Play_Disconnect,
        _ => PlayerState.Connected,
    };
}
