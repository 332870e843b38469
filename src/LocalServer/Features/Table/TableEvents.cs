/*
 * Forces events in a running match that would seldom come up by themselves. Each switch names a
 * player by id and passes a small action to InMatchOf, which finds the match and the player's seat
 * and runs the action through Tables.Change. Some actions alter the match itself, while EndSession
 * and LoginElsewhere just send a message to the player's seat.
 */
namespace LocalServer;

/// <param name="Id">"T" and the number of a phrase, or "A" and the number of an animation.</param>
public sealed record OpponentChat(int PlayerId, string Id);

public sealed record PlayersMeld(int PlayerId, string Cards);

/// <summary>Why the server ends a session, with the numbers of the wire.</summary>
public enum SessionEndReason { AnotherDevice, FullMaintenance, PartialMaintenance, SessionTimeOut }

public sealed record SessionEnd(int PlayerId, SessionEndReason Reason);

public sealed record PlayersMoment(int PlayerId, MomentKind Kind);

/// <summary>Makes the rare things happen in a player's running match, for testers and tests.</summary>
public sealed class TableEvents : Feature
{
    [Switch("The opponent of the player with this id quits.")]
    public void OpponentQuits(int playerId) => InMatchOf(playerId, (match, seat) => match.Quit(Seat.Other(seat)));

    [Switch("The player with this id wins his match without play.")]
    public void AutoWin(int playerId) => InMatchOf(playerId, (match, seat) => match.AwardTo(seat));

    /// <summary>
    /// The phrase goes in as a CA message from the other seat, by the same Receive that handles
    /// what clients send.
    /// </summary>
    [Switch("A player's opponent chats: {\"playerId\": 1001, \"id\": \"T1\"}.")]
    public void OpponentSays(OpponentChat chat) =>
        InMatchOf(chat.PlayerId, (match, seat) => match.Receive(Seat.Other(seat), new("CA", match.Id, new Block(chat.Id))));

    /// <summary>
    /// Enters as the player's own C4 message, so it takes the path of a move sent by his client.
    /// </summary>
    [Switch("The server lays a meld for a Contract player who has drawn: {\"playerId\": 1001, \"cards\": \"7C7D7H\"}.")]
    public void LayMeld(PlayersMeld meld) =>
        InMatchOf(meld.PlayerId, (match, seat) => match.Receive(seat, new("C4", match.Id, Moves.Only(MoveCode.Meld, meld.Cards))));

    [Switch("A player is told that his session ends: {\"playerId\": 1001, \"reason\": \"anotherDevice\"}. His match goes on.")]
    public void EndSession(SessionEnd end) => InMatchOf(end.PlayerId, (match, seat) => match.Send(seat, new("CF", end.Reason)));

    [Switch("The player with this id is told at the table that his account has logged in elsewhere.")]
    public void LoginElsewhere(int playerId) => InMatchOf(playerId, (match, seat) => match.Send(seat, new("RH", 1)));

    [Switch("A player is rewarded as if he had done something at the table: {\"playerId\": 1001, \"kind\": \"knock\"}.")]
    public void Reward(PlayersMoment moment) => InMatchOf(moment.PlayerId, (match, seat) => match.Reward(seat, moment.Kind));

    /// <summary>
    /// Throws if the player has no match or his latest one is over, since RunningMatchOf then
    /// returns null.
    /// </summary>
    private void InMatchOf(int playerId, Action<Match, int> change) => Backend.Visit(playerId, visit =>
    {
        var tables = Get<Tables>();
        var match = tables.RunningMatchOf(visit.Player) ?? throw new ArgumentException($"Player {playerId} is in no running match. Let him sit down first.");
        // Change sets the match's host and clock before the action and notes its next event after
        // the commit; a direct call would skip that.
        tables.Change(match, () => change(match, match.SeatOf(playerId)));
    });
}
