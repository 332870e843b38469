using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>
/// Runs the matches: brings them their players' messages and the time, and keeps each in a file of its own.
/// A match that is found on the disk after a restart stands still until one of its players comes back.
/// </summary>
public sealed class Tables : Feature, IMatchHost
{
    private const int NoMatch = 1;

    private sealed class State
    {
        /// <summary>The player's latest match, which may be over; 0 if he has had none.</summary>
        public int MatchId;
    }

    private sealed class Counter
    {
        public int LastId = 5000;
    }

    private sealed class Saved
    {
        public Match? Match;
    }

    /// <summary>Lets a tick see that a match has nothing to do without loading it.</summary>
    /// <param name="Start">The moment at which the match's clock showed 0.</param>
    private sealed record Running(DateTimeOffset Start, double NextEvent)
    {
        public double ClockAt(DateTimeOffset now) => (now - Start).TotalSeconds;
    }

    private readonly Dictionary<int, Running> running = [];
    private readonly Dictionary<int, Peer> peersByPlayer = [];
    private readonly Queue<PreparedDeal> preparedDeals = [];

    [Switch("The pause after a round, in which both hands lie open.")]
    public int SecondsBetweenRounds { get; set; } = 20;

    [Switch("The name of a prepared deal with which every round is played, such as gin or undercut.")]
    public string Deal { get; set; } = "";

    Random IMatchHost.Random => Backend.Random;

    internal PreparedDeal? NextDeal => preparedDeals.TryPeek(out var deal) ? deal : StandingDeal;

    private PreparedDeal? StandingDeal => Deal == "" ? null : PreparedDeal.Named(Deal);

    private DateTimeOffset Now => Backend.Time.GetUtcNow();

    public override void Map(SocketHandlers socket)
    {
        socket.On("XX", (peer, echo) => peer.Send(echo));
        socket.On("C4", PassOn);
        socket.On("C7", PassOn);
        socket.On("C8", Reconnect);
        socket.On("CA", PassOn);
        socket.OnClosed(Detach);
    }

    public override void Tick(DateTimeOffset now)
    {
        foreach (var (id, clock) in running.Where(each => each.Value.ClockAt(now) >= each.Value.NextEvent).ToList())
        {
            // If the match fails, it waits for its players' next message instead of failing in every tick.
            running[id] = clock with { NextEvent = double.PositiveInfinity };
            Backend.RunGuarded($"the match {id}", () => Change(Load(id)!, match => match.Tick(match.Clock)));
        }
    }

    /// <summary>Has the next rounds dealt like this, one deal each, at whichever table they begin.</summary>
    public void Prepare(params PreparedDeal[] deals) => Backend.Run(() => Array.ForEach(deals, preparedDeals.Enqueue));

    /// <param name="names">Of files in <c>Deals</c>.</param>
    public void Prepare(params string[] names) => Prepare([.. names.Select(PreparedDeal.Named)]);

    /// <summary>Returns the player's latest match, or null if he has none.</summary>
    public MatchView? Look(int playerId) => Backend.Visit(playerId, visit =>
    {
        if (MatchOf(visit.Player) is not { } match)
            return null;
        var seat = match.SeatOf(playerId);
        var round = match.Round;
        return new MatchView
        {
            GameId = match.Id.ToString(),
            Table = match.Table,
            Seat = Seat.Letter(seat),
            State = match.State,
            Round = match.RoundNumber,
            IsPlayersTurn = round.Turn == seat,
            Hand = round.Hands[seat].ToString(),
            OpponentHand = round.Hands[Seat.Other(seat)].ToString(),
            Pile = round.Pile.ToString(),
            Deck = round.Deck.ToString(),
            Score = match.Seats[seat].Score,
            OpponentScore = match.Seats[Seat.Other(seat)].Score,
            SecondsLeft = Math.Max(0, match.Deadline - (running.GetValueOrDefault(match.Id)?.ClockAt(Now) ?? match.Clock)),
        };
    });

    /// <summary>Sets the peer's player if the token is that player's latest one. Otherwise answers with E5.</summary>
    /// <returns>False if the message must not be carried out.</returns>
    public bool Identify(Peer peer, int playerId, string token)
    {
        if (Get<Accounts>().FindLogin(token) is { IsReplaced: false } login && login.Player.Id == playerId)
        {
            peer.Player = login.Player;
            return true;
        }
        peer.Refuse(new("E5"));
        return false;
    }

    void IMatchHost.Send(int playerId, SocketMessage message) => peersByPlayer.GetValueOrDefault(playerId)?.Send(message);

    PreparedDeal? IMatchHost.TakePreparedDeal() => preparedDeals.TryDequeue(out var deal) ? deal : StandingDeal;

    JsonObject IMatchHost.Settle(Match match, int seat, MatchOutcome outcome) => Backend.Visit(match.Seats[seat].Person.Id, visit =>
    {
        visit.Give(new() { Coins = outcome == MatchOutcome.Won ? 2 * match.Table.BuyIn : 0 });
        var endData = visit.EndMatch(new(outcome, match.Table.Game, match.Table.BuyIn));
        endData["cBe"] = visit.Player.Coins;
        return endData;
    });

    internal Match? MatchOf(Player player) => Load(player.Of<State>().MatchId);

    /// <summary>From now on the messages of the player's match go to this connection, and only its moves count.</summary>
    internal void Attach(Peer peer) => peersByPlayer[peer.Player!.Id] = peer;

    /// <summary>Takes the buy-ins and deals. The caller has checked that the players can pay.</summary>
    internal void Begin(Match match)
    {
        match.Id = ++Shared<Counter>().LastId;
        foreach (var seat in match.Seats.Where(seat => seat.Computer == null))
        {
            Backend.Visit(seat.Person.Id, visit =>
            {
                if (!visit.TryPay(match.Table.BuyIn))
                    throw new InvalidOperationException($"Player {visit.Player.Id} can't pay the buy-in of {match.Table.BuyIn}. Check that before a match begins.");
                visit.Player.Of<State>().MatchId = match.Id;
                seat.StartData = Block.Packed(new JsonObject { ["cBe"] = visit.Player.Coins, ["tId"] = match.Id });
            });
        }
        Backend.Store.Get<Saved>(FileOf(match.Id)).Match = match;
        running[match.Id] = new(Now, double.PositiveInfinity);
        Change(match, match => match.Start());
    }

    private static string FileOf(int matchId) => $"match-{matchId}";

    private Match? Load(int id) => id == 0 ? null : Backend.Store.Get<Saved>(FileOf(id)).Match;

    /// <summary>Sets the match's clock, lets something happen to it, and notes when it next needs a tick.</summary>
    private void Change(Match match, Action<Match> change)
    {
        if (!running.TryGetValue(match.Id, out var clock))
        {
            clock = new(Now - TimeSpan.FromSeconds(match.Clock), double.PositiveInfinity);
            foreach (var seat in match.Seats)
                seat.IsAway = seat.Computer == null;
        }
        match.Host = this;
        match.Clock = clock.ClockAt(Now);
        change(match);
        Backend.AfterCommit(() => running[match.Id] = clock with { NextEvent = match.NextEvent });
    }

    private Match? MatchAt(Peer peer) => peer.Player is { } player && peersByPlayer.GetValueOrDefault(player.Id) == peer ? MatchOf(player) : null;

    private void PassOn(Peer peer, SocketMessage message)
    {
        if (MatchAt(peer) is { } match && match.Id == message.Int(0))
            Change(match, match => match.Receive(match.SeatOf(peer.Player!.Id), message));
    }

    private void Reconnect(Peer peer, SocketMessage request)
    {
        if (!Identify(peer, request.Int(1), request.Text(2)))
            return;
        if (MatchOf(peer.Player!)?.Id != request.Int(0))
        {
            peer.Send(new("C8", NoMatch));
            return;
        }
        Attach(peer);
        PassOn(peer, request);
    }

    private void Detach(Peer peer)
    {
        if (peer.Player is not { } player || peersByPlayer.GetValueOrDefault(player.Id) != peer)
            return;
        peersByPlayer.Remove(player.Id);
        if (MatchOf(player) is { } match)
            Change(match, match => match.Leave(match.SeatOf(player.Id)));
    }
}
