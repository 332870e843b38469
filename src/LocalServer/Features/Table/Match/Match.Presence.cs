using rummy.models;

namespace LocalServer;

// Players who lose their connection, and come back.
internal sealed partial class Match
{
    /// <summary>True if both are people, and neither is there. Played for, they would never finish a round.</summary>
    internal bool IsDeserted => Seats.All(seat => seat.IsAway);

    /// <summary>The seat stays taken, and is played for whenever its time is up.</summary>
    public void Leave(int seat)
    {
        SetAway(seat, true);
        if (IsOver)
            WithdrawFromRematch(seat);
    }

    private void Rejoin(int seat)
    {
        var other = Seat.Other(seat);
        SetAway(seat, false);
        Send(seat, Round.Snapshot(this, seat));
        Reward(seat, MomentKind.Return);
        if (Seats[seat].Ending is { } ending)
            Send(seat, SocketMessage.Parse(ending)!);
        // While he was away the other one was told not to wait for him, and can't agree any more.
        var isRematchOff = Seats[other].IsAway || Seats[seat].WantsRematch == false;
        if (IsOver && isRematchOff)
            SetAnswer(other, false);
        else if (Seats[other].IsAway)
            Send(seat, StatusOf(other));
        else if (Seats[other].WantsRematch != null)
            Send(seat, AnswerOf(other));
    }

    private void SetAway(int seat, bool isAway)
    {
        if (Seats[seat].IsAway == isAway)
            return;
        Seats[seat].IsAway = isAway;
        if (!IsOver)
            Send(Seat.Other(seat), StatusOf(seat));
    }

    private SocketMessage StatusOf(int seat) => new("C6", Id, Seat.Letter(seat), StateOf(seat));

    private PlayerState StateOf(int seat) => Seats[seat] switch
    {
        { Computer: not null } => PlayerState.Bot,
        { IsAway: true } => PlayerState.Auto_Play_Disconnect,
        _ => PlayerState.Connected,
    };
}
