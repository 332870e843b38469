using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>What a profile shows: a player's record in each game, and that of whoever sits at his table.</summary>
public sealed class Statistics : Feature
{
    private const int NotAtTheTable = 1;
    private const string UnknownCountry = "ZZ";

    /// <summary>Those whose flags the clients have.</summary>
    private static readonly string[] countries = ["BR", "US", "AU", "NZ", "CA", "GB", "BE", "AT", "DK", "FI", "FR", "DE", "IE", "IL", "IT", "LU", "NO", "ES", "SE", "CH", "AE"];

    /// <param name="Record">What the client reads as statistics.</param>
    private sealed record Profile(int Level, long Experience, long Threshold, JsonObject Record);

    private sealed record Tally(int Played = 0, int Won = 0, int Streak = 0, int BestStreak = 0, int Rounds = 0, int RoundsWon = 0, int Gins = 0, int Knocks = 0);

    private sealed class State
    {
        /// <summary>By the game's letter.</summary>
        public Dictionary<string, Tally> Games = [];

        /// <summary>By the latest login.</summary>
        public string Country = UnknownCountry;
    }

    [Switch("Requests for statistics are refused.")]
    public bool AreRefused { get; set; }

    [Switch("Requests for statistics succeed without any figures.")]
    public bool AreNull { get; set; }

    public override void Map(Commands commands)
    {
        commands.Signed("playerProfile", DescribeOwn);
        commands.Plain("getOpponentStats", TellOpponent);
    }

    public override void Map(SocketHandlers socket) => socket.On("CI", DescribeOpponent);

    public override void AtFirstLogin(Visit visit)
    {
        if (visit.Player.IsSample)
            visit.Player.Of<State>().Games = new() { ["G"] = Invented(412), ["C"] = Invented(97), ["T"] = Invented(33) };
    }

    public override void BeforeLogin(Visit visit, LoginDetails login) =>
        visit.Player.Of<State>().Country = countries.Contains(Backend.Region) ? Backend.Region : UnknownCountry;

    public override void AfterMatch(Visit visit, MatchResult match, JsonObject endData)
    {
        var games = visit.Player.Of<State>().Games;
        var before = games.GetValueOrDefault(match.Game) ?? new();
        var hasWon = match.Outcome == MatchOutcome.Won;
        var streak = hasWon ? before.Streak + 1 : 0;
        games[match.Game] = new(
            Played: before.Played + 1,
            Won: before.Won + (hasWon ? 1 : 0),
            Streak: streak,
            BestStreak: Math.Max(before.BestStreak, streak),
            Rounds: before.Rounds + match.Rounds,
            RoundsWon: before.RoundsWon + match.RoundsWon,
            Gins: before.Gins + match.GinsOrHunts,
            Knocks: before.Knocks + match.Knocks);
    }

    internal static string CountryOf(Player player) => player.Of<State>().Country;

    /// <summary>An invented one that stays the same.</summary>
    internal static string CountryOf(string computersName) => countries[computersName.Sum(letter => letter) % countries.Length];

    /// <summary>A believable record of somebody who has played that many matches.</summary>
    private static Tally Invented(int played)
    {
        var won = played * (46 + played % 11) / 100;
        var roundsWon = won * 3 + (played - won);
        var gins = roundsWon * (18 + played % 17) / 100;
        var best = Math.Min(won, 3 + played / 60);
        return new(played, won, Streak: Math.Min(best, played % 3), best, Rounds: played * 4, roundsWon, gins, Knocks: roundsWon - gins);
    }

    private static Tally TallyOf(Player player, string game) => player.Of<State>().Games.GetValueOrDefault(game) ?? new();

    private static JsonObject Describe(Tally tally, string country)
    {
        int ShareOfWins(int rounds) => tally.RoundsWon == 0 ? 0 : (int)Math.Round(100.0 * rounds / tally.RoundsWon);
        return new()
        {
            ["cWSk"] = tally.Streak,
            ["lHWSk"] = tally.BestStreak,
            ["nGWTl"] = tally.Won,
            ["nGPTl"] = tally.Played,
            ["nRPd"] = tally.Rounds,
            ["nRWn"] = tally.RoundsWon,
            ["gPGe"] = ShareOfWins(tally.Gins),
            ["kPGe"] = ShareOfWins(tally.Knocks),
            ["coy"] = country,
        };
    }

    private JsonObject DescribeOwn(Visit visit, Request request)
    {
        if (AreRefused)
            return Failure(NotAllowed, "Statistics are switched off.");
        if (AreNull)
            return Success();
        var player = visit.Player;
        var figures = Describe(TallyOf(player, visit.Brand.Game()), CountryOf(player));
        return SuccessWith(figures, ("lel", player.Level), ("xTd", Levels.Threshold(player.Level)), ("xp", player.Experience));
    }

    private void DescribeOpponent(Peer peer, SocketMessage request)
    {
        var match = peer.Player is { } asker && !AreRefused ? Get<Tables>().RunningMatchOf(asker) : null;
        if (match == null || match.Id != request.Int(0) || Find(match, request.Int(1)) is not { } profile)
        {
            peer.Send(new("CI", request.Text(0), NotAtTheTable));
            return;
        }
        var figures = AreNull ? "null" : Block.Plain(profile.Record);

        // The last value is the balance, which is nobody else's business.
        peer.Send(new("CI", match.Id, 0, profile.Level, profile.Experience, profile.Threshold, figures, 0));
    }

    /// <summary>The same by a web command. It asks for whoever sits at the player's table, or for any opponent of a level.</summary>
    private JsonObject TellOpponent(Visit visit, Request request)
    {
        if (AreRefused)
            return Failure(NotAllowed, "Statistics are switched off.");
        var match = Get<Tables>().RunningMatchOf(visit.Player);
        var profile = request.Body.ContainsKey("lel") ? Computers(Math.Max(1, request.Int("lel")), countries[0])
            : match == null ? null
            : Find(match, request.Int("uky"));
        if (profile == null)
            return Failure(NotThere, "There is no such player at the table.");
        JsonNode record = AreNull ? "null" : profile.Record;
        return Success(("uSs", record), ("xp", profile.Experience), ("lel", profile.Level), ("xTd", profile.Threshold), ("cBe", 0));
    }

    /// <summary>Returns null if nobody with this id sits in the match.</summary>
    private Profile? Find(Match match, int playerId)
    {
        if (Array.Find(match.Seats, each => each.Person.Id == playerId) is not { Person: var person } seat)
            return null;
        if (seat.Computer != null || Backend.FindPlayer(playerId) is not { } player)
            return Computers(person.Level, person.Country);
        return new(person.Level, player.Experience, Levels.Threshold(person.Level), Describe(TallyOf(player, match.Table.Game), person.Country));
    }

    private static Profile Computers(int level, string country)
    {
        var threshold = Levels.Threshold(level);
        return new(level, threshold * 2 / 5, threshold, Describe(Invented(level * level + 2 * level), country));
    }
}
