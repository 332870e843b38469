using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>Finds an opponent for whoever asks for a seat: a client that waits for the same table, or else the computer. Searching costs nothing.</summary>
public sealed class Matchmaking : Feature
{
    private enum Answer { Ok, GameNotFound, AlreadyConnected, AlreadyInMatchmaking, InsufficientFunds }

    /// <param name="Bot">The seat, avatar and level that the client proposes for a computer opponent.</param>
    /// <param name="Since">The server's <see cref="Backend.Uptime"/>.</param>
    private sealed record Search(Peer Peer, Player Player, TableOffer Table, Block Bot, double Since, DateTimeOffset? VoucherAsked);

    /// <param name="Avatar">As the client has proposed it at the first match.</param>
    private sealed record Acquaintance(string Avatar, int Level);

    private sealed class State
    {
        /// <summary>The computer opponents whom the player has met, by their names.</summary>
        public Dictionary<string, Acquaintance> Met = [];
    }

    /// <summary>Computers have ids below those of all players.</summary>
    private const int ComputerId = 1;

    private const string ComputersCardBack = "Decks/wine-back.svg";

    /// <summary>A beginner meets players who are at most this much above him.</summary>
    private const int LevelsAboveBeginner = 4;
    private const int LastLevelOfBeginners = 9;

    private readonly List<Search> searches = [];

    [Switch("The seconds after which the computer sits down with a waiting player; below 0 it never does.")]
    public double OpponentAfterSeconds { get; set; } = 1.5;

    [Switch("The player's seat, W or N. If empty, he takes the seat that his client has not given to the computer.")]
    public string PlayerSeat { get; set; } = "";

    private Tables Tables => Get<Tables>();

    public override void Map(SocketHandlers socket)
    {
        socket.On("C1", AskForSeat);
        socket.OnClosed(peer => searches.RemoveAll(search => search.Peer == peer));
    }

    public override void DefaultSettings(Brand brand, JsonObject settings)
    {
        // In every brand a newcomer is sent straight to a table.
        settings["FtueKillSwitch9A"] = false;
        // Up to this level the sort button shines while the hand has a better order.
        settings["shinySortTillLevel"] = 3;
    }

    public override void AtDeletion(Visit visit) => searches.RemoveAll(search => search.Player.Id == visit.Player.Id);

    public override void Tick(DateTimeOffset now)
    {
        while (OpponentAfterSeconds >= 0 && searches.Find(search => Backend.Uptime - search.Since >= OpponentAfterSeconds) is { } search)
        {
            searches.Remove(search);
            if (StillStands(search) && !Backend.RunGuarded("the start of a match", () => Begin(search, guest: null)))
                searches.Add(search with { Since = Backend.Uptime - OpponentAfterSeconds + Tables.SecondsUntilRetry });
        }
    }

    /// <summary>Whoever meets the player again looks as before, and has risen by a level at most.</summary>
    private static Person ComputerOf(Search host)
    {
        var bot = host.Bot;
        var avatar = bot.Json(1) ?? [];
        var name = Block.Cleaned(avatar["n"]?.ToString() ?? "Robin");
        var level = LevelOfComputer(bot.Int(2), host.Player.Level);
        var met = host.Player.Of<State>().Met;
        var before = met.GetValueOrDefault(name, new(Block.Plain(avatar), level));
        met[name] = before with { Level = Math.Max(host.Table.MinLevel, Math.Clamp(level, before.Level, before.Level + 1)) };
        return new(ComputerId, name, met[name].Avatar, met[name].Level, ComputersCardBack)
        {
            Country = Statistics.CountryOf(name),
            DeckId = Decks.Coloured,
        };
    }

    /// <summary>Clients propose a level by the table's price alone, and so at least 5.</summary>
    private static int LevelOfComputer(int proposed, int playersLevel)
    {
        var isTooHigh = playersLevel <= LastLevelOfBeginners && proposed > playersLevel + LevelsAboveBeginner;
        return isTooHigh ? playersLevel + (proposed % (LevelsAboveBeginner + 1)) : Math.Max(1, proposed);
    }

    private static bool IsOpenTo(Player player, TableOffer table) => table.MinLevel <= player.Level;

    /// <summary>A lesson needs an opponent who follows its script, so whoever has one waits for the computer.</summary>
    private bool HasLesson(Search search) => Get<Lessons>().For(search.Player.Id, search.Table, isRematch: false) != null;

    private void AskForSeat(Peer peer, SocketMessage request)
    {
        if (!Tables.Identify(peer, request.Int(0), request.Text(1)))
            return;
        var player = peer.Player!;
        searches.RemoveAll(search => !search.Peer.IsOpen || search.Peer.Player?.Id != search.Player.Id);
        if (Tables.RunningMatchOf(player) is { } running)
            peer.Send(new("C1", Answer.AlreadyConnected, running.Table.Id, running.Id));
        else if (searches.FindIndex(search => search.Player.Id == player.Id) is >= 0 and var index)
        {
            searches[index] = searches[index] with { Peer = peer };
            peer.Send(new("C1", Answer.AlreadyInMatchmaking));
        }
        else if (Get<Lobby>().FindTable(request.Text(2)) is not { } table || !IsOpenTo(player, table))
            peer.Send(new("C1", Answer.GameNotFound));
        else
            StartSearch(new(peer, player, table, request.Inner(4).Inner(0), Backend.Uptime, VoucherAsked: request.Int(3) != 0 ? Backend.Time.GetUtcNow() : null));
    }

    private void StartSearch(Search search)
    {
        if (!StillStands(search))
            return;
        Tables.Detach(search.Player);
        search.Peer.Send(new("C1", Answer.Ok));
        while (!HasLesson(search) && searches.Find(other => other.Table.Id == search.Table.Id && !HasLesson(other)) is { } waiting)
        {
            if (!StillStands(waiting))
            {
                searches.Remove(waiting);
                continue;
            }
            if (Backend.RunGuarded("the start of a match", () => Begin(waiting, search)))
            {
                searches.Remove(waiting);
                return;
            }
            // It could not be saved, which has dropped the answer too. Both wait on, and the computer sits down with each as soon as it can.
            search.Peer.Send(new("C1", Answer.Ok));
            break;
        }
        searches.Add(search);
    }

    /// <summary>Returns false if the player has gone, has sat down elsewhere or can't pay. In the last case he is told how much is missing.</summary>
    private bool StillStands(Search search)
    {
        var missing = Tables.MissingCoins(search.Player.Id, search.Table.BuyIn, search.VoucherAsked);
        if (missing > 0)
            search.Peer.Send(new("C1", Answer.InsufficientFunds, missing));
        return missing <= 0 && search.Peer.IsOpen && Tables.RunningMatchOf(search.Player) == null;
    }

    private void Begin(Search host, Search? guest)
    {
        var wanted = Tables.NextDeal?.Seat is { Length: > 0 } dealt ? dealt : PlayerSeat;
        var otherSeat = wanted == "" ? Seat.ByLetter(host.Bot.Text(0)) : Seat.Other(Seat.ByLetter(wanted));
        var seats = new Seat[2];
        seats[Seat.Other(otherSeat)] = new() { Person = Person.Of(host.Player), IsHost = true, VoucherAsked = host.VoucherAsked };
        seats[otherSeat] = guest == null
            ? new() { Person = ComputerOf(host), Computer = Games.NewOpponent(host.Table, otherSeat) }
            : new() { Person = Person.Of(guest.Player), VoucherAsked = guest.VoucherAsked };
        Tables.Attach(host.Peer);
        if (guest != null)
            Tables.Attach(guest.Peer);
        Tables.Begin(new() { Table = host.Table, Seats = seats });
    }
}
