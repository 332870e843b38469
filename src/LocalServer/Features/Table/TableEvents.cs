namespace LocalServer;

/// <param name="Id">"T" and the number of a phrase, or "A" and the number of an animation.</param>
public sealed record OpponentChat(int PlayerId, string Id);

public sealed record PlayersMeld(int PlayerId, string Cards);

/// <summary>Why the server ends a session, with the numbers of the wire.</summary>
public enum SessionEndReason { AnotherDevice, FullMaintenance, PartialMaintenance, SessionTimeOut }

public sealed record SessionEnd(int PlayerId, SessionEndReason Reason);

/// <summary>Points of a timed event that are won at the table.</summary>
/// <param name="Balance">The player's points in the event, these included.</param>
/// <param name="MatchTotal">The points that this match has brought, these included.</param>
public sealed record ItemAward(int PlayerId, int Points, int Balance, int MatchTotal)
{
    public int PlanId { get; init; } = 1;
    public int ItemAssetId { get; init; } = 1;
    public int GameEventId { get; init; } = 1;
    public int StageThreshold { get; init; } = 100;
    public int StageAssetId { get; init; } = 1;
}

/// <summary>Makes the rare things happen in a player's running match, for testers and tests.</summary>
public sealed class TableEvents : Feature
{
    [Switch("The opponent of the player with this id quits.")]
    public void OpponentQuits(int playerId) => InMatchOf(playerId, (match, seat) => match.Quit(Seat.Other(seat)));

    [Switch("The player with this id wins his match without play.")]
    public void AutoWin(int playerId) => InMatchOf(playerId, (match, seat) => match.AwardTo(seat));

    [Switch("A player's opponent chats: {\"playerId\": 1001, \"id\": \"T1\"}.")]
    public void OpponentSays(OpponentChat chat) =>
        InMatchOf(chat.PlayerId, (match, seat) => match.Receive(Seat.Other(seat), new("CA", match.Id, new Block(chat.Id))));

    [Switch("The server lays a meld for a Contract player who has drawn: {\"playerId\": 1001, \"cards\": \"7C7D7H\"}.")]
    public void LayMeld(PlayersMeld meld) =>
        InMatchOf(meld.PlayerId, (match, seat) => match.Receive(seat, new("C4", match.Id, Moves.Only(MoveCode.Meld, meld.Cards))));

    [Switch("A player is told that his session ends: {\"playerId\": 1001, \"reason\": \"anotherDevice\"}. His match goes on.")]
    public void EndSession(SessionEnd end) => InMatchOf(end.PlayerId, (match, seat) => match.Send(seat, new("CF", end.Reason)));

    [Switch("The player with this id is told at the table that his account has logged in elsewhere.")]
    public void LoginElsewhere(int playerId) => InMatchOf(playerId, (match, seat) => match.Send(seat, new("RH", 1)));

    [Switch("A player is shown points of a timed event, which are not credited: {\"playerId\": 1001, \"points\": 5, \"balance\": 5, \"matchTotal\": 5}.")]
    public void Award(ItemAward award) => InMatchOf(award.PlayerId, (match, seat) => match.Send(seat, new("PB",
        award.PlanId, award.ItemAssetId, award.GameEventId, award.Points, award.StageThreshold, award.Balance, award.StageAssetId, match.Id, award.MatchTotal)));

    private void InMatchOf(int playerId, Action<Match, int> change) => Backend.Visit(playerId, visit =>
    {
        var tables = Get<Tables>();
        var match = tables.RunningMatchOf(visit.Player) ?? throw new ArgumentException($"Player {playerId} is in no running match. Let him sit down first.");
        tables.Change(match, () => change(match, match.SeatOf(playerId)));
    });
}
