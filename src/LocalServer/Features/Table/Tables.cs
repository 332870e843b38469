using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>
/// Runs the matches: brings them their players' messages and the time, and keeps each in a file of its own.
/// A match that is found on the disk after a restart stands still until one of its players comes back.
/// </summary>
public sealed class Tables : Feature, IMatchHost
{
    private const int NoMatch = 1;
    private const int NoMatchToQuit = 2;

    /// <summary>What the time alone has begun and could not be saved, for instance on a full disk, is tried again after this.</summary>
    public const double SecondsUntilRetry = 1;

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
    /// <param name="Start">The server's <see cref="Backend.Uptime"/> at which the match's clock showed 0.</param>
    private sealed record Running(double Start, double NextEvent)
    {
        public double ClockAt(double uptime) => uptime - Start;
    }

    private readonly Dictionary<int, Running> running = [];
    private readonly Dictionary<int, Peer> peersByPlayer = [];
    private readonly Queue<PreparedDeal> preparedDeals = [];
    private PreparedDeal? standingDeal;

    [Switch("The pause after a round, in which both hands lie open; null for the game's own.")]
    public int? SecondsBetweenRounds { get; set; }

    [Switch("The name of a prepared deal with which every round is played, such as gin or undercut.")]
    public string Deal
    {
        get;
        set
        {
            standingDeal = value == "" ? null : PreparedDeal.Named(value);
            field = value;
        }
    } = "";

    [Switch("The start data of a match travel as plain text instead of packed.")]
    public bool PlainStartData { get; set; }

    [Switch("The computer says something now and then.")]
    public bool OpponentChats { get; set; } = true;

    [Switch("The computer throws a card at once now and then, and ponders over another; otherwise its tempo is even.")]
    public bool OpponentHesitates { get; set; } = true;

    [Switch("The computer's answer to a rematch, as set when the match ends: byChance, yes, no, yesFirst, noFirst, never or gone.")]
    public RematchAnswer OpponentsRematchAnswer { get; set; }

    Random IMatchHost.Random => Backend.Random;

    internal PreparedDeal? NextDeal => preparedDeals.TryPeek(out var deal) ? deal : standingDeal;

    public DateTimeOffset Now => Backend.Time.GetUtcNow();

    public override void Map(Commands commands) =>
        commands.Signed("hybrid/login", (visit, request) => Success(("sTr", RunningMatchOf(visit.Player)?.Id.ToString() == request.Text("gId"))));

    public override void Map(SocketHandlers socket)
    {
        socket.On("XX", (peer, echo) => peer.Send(echo));
        socket.On("C4", PassOn);
        socket.On("C7", PassOn);
        socket.On("C8", Reconnect);
        socket.On("CA", PassOn);
        socket.On("CE", PassOn);
        foreach (var code in Match.CheatCodes)
            socket.On(code, Cheat);
        socket.OnClosed(Close);
    }

    public override void AtLogin(Visit visit, JsonObject answer)
    {
        if (RunningMatchOf(visit.Player) is { } match)
            answer["mGe"] = new JsonObject { ["gMId"] = match.Id.ToString(), ["gTId"] = match.Table.Id.ToString() };
    }

    /// <summary>A running match ends as if the player had quit it.</summary>
    public override void AtDeletion(Visit visit)
    {
        var player = visit.Player;
        if (RunningMatchOf(player) is { } match)
            Change(match, () => match.Quit(match.SeatOf(player.Id)));
        Detach(player);
        MoveOn(player, nextMatchId: 0);
    }

    public override void Tick(DateTimeOffset now)
    {
        var uptime = Backend.Uptime;
        foreach (var (id, clock) in running.Where(each => each.Value.ClockAt(uptime) >= each.Value.NextEvent).ToList())
        {
            var time = clock.ClockAt(uptime);
            running[id] = clock with { NextEvent = time + SecondsUntilRetry };
            Backend.RunGuarded($"the match {id}", () =>
            {
                var match = Load(id)!;
                Change(match, () => match.Tick(time));
            });
        }
    }

    /// <summary>Has the next rounds dealt like this, one deal each, at whichever table they begin.</summary>
    public void Prepare(params PreparedDeal[] deals) => Backend.Run(() => Array.ForEach(deals, preparedDeals.Enqueue));

    /// <param name="names">Of files in <c>Deals</c>.</param>
    public void Prepare(params string[] names) => Prepare([.. names.Select(PreparedDeal.Named)]);

    /// <summary>Returns the player's latest match, or null if he has none.</summary>
    public MatchView? Look(int playerId) => Backend.Visit(playerId, visit => MatchOf(visit.Player) is { } match
        ? match.ViewOf(match.SeatOf(playerId), running.GetValueOrDefault(match.Id)?.ClockAt(Backend.Uptime) ?? match.Clock)
        : null);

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

    public long MissingCoins(int playerId, long buyIn, DateTimeOffset? voucherAsked)
    {
        var player = Backend.FindPlayer(playerId);
        return voucherAsked is { } asked && player?.Belongings.FindVouchers(buyIn, asked) != null ? 0 : buyIn - (player?.Coins ?? 0);
    }

    void IMatchHost.Send(int playerId, SocketMessage message) => peersByPlayer.GetValueOrDefault(playerId)?.Send(message);

    PreparedDeal? IMatchHost.TakePreparedDeal() => preparedDeals.TryDequeue(out var deal) ? deal : standingDeal;

    // A player may delete his account in the middle of a match. The other one still gets the buy-in.
    long IMatchHost.BalanceOf(int playerId) => Backend.FindPlayer(playerId)?.Coins ?? 0;

    void IMatchHost.NumberBalance(int playerId, JsonObject data) => Backend.FindPlayer(playerId)?.NumberBalance(data);

    JsonObject IMatchHost.MessagesAtDeal(int playerId) => Backend.Visit(playerId, visit => Get<Messages>().Deliver(visit, Occasion.Deal));

    int? IMatchHost.Setting(int playerId, string key) => Backend.FindPlayer(playerId) != null
        && int.TryParse(Backend.Visit(playerId, visit => Get<Settings>().Text(visit.Brand, key)), out var number) ? number : null;

    int? IMatchHost.TakeForcedGap() => Get<Rewards>().TakeNextGap();

    void IMatchHost.AddFeatureData(int playerId, TableOffer table, JsonObject data)
    {
        if (Backend.FindPlayer(playerId) == null)
            return;
        foreach (var feature in Backend.Features)
            Backend.Visit(playerId, visit => feature.DuringMatch(visit, table, data));
    }

    IReadOnlyList<SocketMessage> IMatchHost.Reward(int playerId, TableMoment moment) => Backend.FindPlayer(playerId) == null
        ? []
        : [.. Backend.Features.SelectMany(feature => Backend.Visit(playerId, visit => feature.AtMoment(visit, moment).ToList()))];

    JsonObject IMatchHost.Settle(int playerId, TableOffer table, MatchResult result, Stake stake) =>
        Backend.FindPlayer(playerId) == null ? [] : Backend.Visit(playerId, visit => Payouts.Settle(visit, table, result, stake));

    internal Match? RunningMatchOf(Player player) => MatchOf(player) is { IsOver: false } match ? match : null;

    /// <summary>From now on the messages of the player's match go to this connection, and only its moves count.</summary>
    internal void Attach(Peer peer) => peersByPlayer[peer.Player!.Id] = peer;

    /// <summary>The player's latest match no longer reaches him, and counts him as away.</summary>
    internal void Detach(Player player)
    {
        if (peersByPlayer.Remove(player.Id) && MatchOf(player) is { } match)
            Change(match, () => match.Leave(match.SeatOf(player.Id)));
    }

    /// <summary>Takes the buy-ins and deals. The caller has checked that the players can pay.</summary>
    internal void Begin(Match match)
    {
        match.Id = ++Shared<Counter>().LastId;
        foreach (var seat in match.Seats.Where(seat => seat.Computer == null))
            Backend.Visit(seat.Person.Id, visit => Enter(visit, match, seat));
        Backend.Store.Get<Saved>(FileOf(match.Id)).Match = match;
        running[match.Id] = new(Backend.Uptime, double.PositiveInfinity);
        Change(match, match.Start);
    }

    /// <summary>Sets the match's clock, lets something happen to it, and notes when it next needs a tick.</summary>
    internal void Change(Match match, Action change)
    {
        if (!running.TryGetValue(match.Id, out var clock))
        {
            clock = new(Backend.Uptime - match.Clock, double.PositiveInfinity);
            foreach (var seat in match.Seats)
                seat.IsAway = seat.Computer == null;
        }
        match.Host = this;
        match.Clock = clock.ClockAt(Backend.Uptime);
        change();
        Backend.AfterCommit(() =>
        {
            if (match.IsDeserted)
                running.Remove(match.Id);
            else
                running[match.Id] = clock with { NextEvent = match.NextEvent };
        });
        if (match.IsRematchAgreed)
            Begin(match.Rematch());
    }

    private static string FileOf(int matchId) => $"match-{matchId}";

    private Match? Load(int id) => id == 0 ? null : Backend.Store.Get<Saved>(FileOf(id)).Match;

    private Match? MatchOf(Player player) => Load(player.Of<State>().MatchId);

    private void Enter(Visit visit, Match match, Seat seat)
    {
        var player = visit.Player;
        seat.HasPaidByVoucher = seat.VoucherAsked is { } asked && visit.TryUseVoucher(match.Table.BuyIn, asked);
        if (!seat.HasPaidByVoucher && !visit.TryPay(match.Table.BuyIn))
            throw new InvalidOperationException($"Player {player.Id} can't pay the buy-in of {match.Table.BuyIn}. Check that before a match begins.");
        // He may have changed his look, his deck or his level since the match before.
        seat.Person = Person.Of(player);
        SetLesson(player, match, seat);
        MoveOn(player, match.Id);
    }

    private void SetLesson(Player player, Match match, Seat seat)
    {
        var lesson = Get<Lessons>().For(player.Id, match.Table, isRematch: match.GameNumber > 1);
        var hasTeacher = match.Seats.Any(other => other.Computer != null);
        if (hasTeacher)
            match.Lesson = lesson;
        seat.PutsOffLesson = (lesson != null && !hasTeacher) || Get<Lessons>().IsPutOffBy(player.Id, match.Table);
        var number = player.Of<Profiles.State>().NumberOfNext(match.Table.Game);
        seat.MatchNumber = seat.PutsOffLesson ? number - 1 : number;
    }

    /// <summary>Deletes the player's latest match, unless it is still the latest of the other one.</summary>
    private void MoveOn(Player player, int nextMatchId)
    {
        var previous = MatchOf(player);
        player.Of<State>().MatchId = nextMatchId;
        if (previous != null && previous.Seats.All(other => Backend.FindPlayer(other.Person.Id)?.Of<State>().MatchId != previous.Id))
        {
            Backend.Store.Delete(FileOf(previous.Id));
            Backend.AfterCommit(() => running.Remove(previous.Id));
        }
    }

    /// <summary>Lets a message change the player's match. If that can't be saved, he is told what he can be told without it.</summary>
    private void Change(Match match, Peer peer, SocketMessage message, Action change)
    {
        if (Backend.RunGuarded($"the message {message.Code} to a match", () => Change(match, change)))
            return;
        // After a restart the match stands still until a return has been saved, so nobody may take a seat without that.
        if (!running.ContainsKey(match.Id))
            return;
        // The failure has undone what was changed, so this is the match as it was before.
        var stored = Load(match.Id)!;
        stored.Host = this;
        stored.Clock = match.Clock;
        var answer = stored.AnswerUnsaved(stored.SeatOf(peer.Player!.Id), message);
        // The clock was set for the answer alone. Saving it would fail again.
        Backend.Undo();
        if (answer != null)
            peer.Send(answer);
    }

    private void PassOn(Peer peer, SocketMessage message)
    {
        if (peer.Player is not { } player || peersByPlayer.GetValueOrDefault(player.Id) != peer)
            return;
        if (MatchOf(player) is { } match && match.Id == message.Int(0))
            Change(match, peer, message, () => match.Receive(match.SeatOf(player.Id), message));
        else if (message.Code == "C7")
            peer.Send(new("C7", message.Text(0), NoMatchToQuit));
    }

    private void Cheat(Peer peer, SocketMessage request)
    {
        if (Backend.IsTestMode && peer.Player is { } player && RunningMatchOf(player)?.Id == request.Int(0))
            PassOn(peer, request);
        else
            peer.Send(new(request.Code, Match.CheatRefused));
    }

    private void Reconnect(Peer peer, SocketMessage request)
    {
        if (!Identify(peer, request.Int(1), request.Text(2)))
            return;
        var player = peer.Player!;
        if (MatchOf(player) is not { } match || match.Id != request.Int(0))
        {
            peer.Send(new("C8", NoMatch));
            return;
        }
        Change(match, peer, request, () =>
        {
            if (match.IsForgotten)
            {
                peer.Send(new("C8", NoMatch));
                return;
            }
            if (peersByPlayer.GetValueOrDefault(player.Id) is { } former && former != peer)
                former.Send(new("CF", SessionEndReason.AnotherDevice));
            Attach(peer);
            match.Receive(match.SeatOf(player.Id), request);
        });
    }

    private void Close(Peer peer)
    {
        foreach (var playerId in peersByPlayer.Where(entry => entry.Value == peer).Select(entry => entry.Key).ToList())
            Detach(new(Backend.Store, playerId));
    }
}
