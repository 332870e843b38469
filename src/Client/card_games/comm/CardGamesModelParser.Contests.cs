/*
 * Turns contest JSON into models: contest lists, live figures, leaderboard players, awards and
 * prize tables. ParseContests reads three arrays and hands the status of each down through
 * ParseContestsList to ParseContest, which builds one contest with the table filter the subclass
 * supplies. ParsePaytable stands apart and uses GetIntRangeFromString for both player counts and
 * places.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using cardGames.models;
using cardGames.models.contests;
using common;
using common.utils;
using static cardGames.models.contests.Contest;

namespace cardGames.comm;

public abstract partial class CardGamesModelParser
{
    /// <summary>Replaces all contests of the list; after an error it stays as it was.</summary>
    public void ParseContestsLists(ContestsList contestsList, JsonNode? json) => contestsList.Replace(ParseContests(json));

    /// <summary>
    /// A contest's status follows from the array it arrives in, not from a field of its own; the
    /// result keeps the order future, ongoing, completed.
    /// </summary>
    public List<Contest> ParseContests(JsonNode? json) =>
    [
        .. ParseContestsList(json.Array("fUe"), ContestStatus.Future),
        .. ParseContestsList(json.Array("oGg"), ContestStatus.Ongoing),
        .. ParseContestsList(json.Array("cOd"), ContestStatus.Completed),
    ];

    public List<Contest> ParseContestsList(JsonArray contests, ContestStatus status) => [.. contests.Select(contest => ParseContest(contest, status))];

    /// <summary>
    /// An ongoing contest with pTPPl 400 and tPPl 500 hands 400 and 500 to SetContestJackpot; with
    /// another status it hands over 500 twice.
    /// </summary>
    public virtual Contest ParseContest(JsonNode? json, ContestStatus status)
    {
        var filter = CreateTableFilterdata();
        filter.MinBuyIn = json.Member("bet").Int("sTt");
        filter.MaxBuyIn = json.Member("bet").Int("eNd");
        filter.SpecialOnly = json.Flag("iSl");
        // The seconds in tTs become a UTC time counted from this device's clock, while eAt and gTe
        // stay the plain numbers received.
        var contest = new Contest
        {
            Id = json.Int("ctId"),
            Status = status,
            Paytable_Ids = [.. json.Ints("pOTs")],
            Duration_sec = json.Int("dRn"),
            Time_to_switch_status = GetEndDateAsDateTime(json.Int("tTs")),
            WinFactor = json.Float("wFr"),
            LoseFactor = json.Float("lFr"),
            EndTime = json.Long("eAt"),
            GraceTime = json.Int("gTe"),
            Rank = json.Int("rak"),
            Total_players = json.Int("tPs"),
            TableFilterData = filter,
        };
        // Only the pool of a running contest counts up.
        contest.SetContestJackpot(json.Int(status == ContestStatus.Ongoing ? "pTPPl" : "tPPl"), json.Int("tPPl"));
        return contest;
    }

    /// <summary>
    /// A missing key or a value that is no array gives an empty list; players without readable
    /// points are dropped.
    /// </summary>
    public List<ContestPlayer> ParseContestPlayers(JsonNode? json, string key) =>
        [.. (json.Member(key) as JsonArray ?? []).Select(ParseContestPlayer).NotNull()];

    /// <returns>None without the player's points.</returns>
    public ContestPlayer? ParseContestPlayer(JsonNode? json)
    {
        var id = json.Int("uky");
        // Digits with an optional leading sign pass, whatever the device's culture: "-20" is read,
        // but "1,000", "1.5" and an empty text are not.
        if (!long.TryParse(json.Text("pts"), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var points))
        {
            LoggerController.Warning($"The leaderboard lists player {id} with '{json.Text("pts")}' points; the line is left out.", LoggerController.Module.Contest);
            return null;
        }
        var avatar = MAvatarController.Instance.DeserializeAvatarData(json.Member("avr"), isBot: id < 0, level: 0);
        // Without a current user the id is compared with null, so isMe is false.
        return new(id, json.Int("rak"), points, avatar, isMe: id == ModelManager.Instance.GetUser()?.GetID());
    }

    public List<ContestDynamicData> ParseDynamicDataList(JsonNode? json) => [.. json.Array("data").Select(
        contest => new ContestDynamicData(contest.Int("ctId"), contest.Int("pPl"), contest.Int("rak"), contest.Int("tPs")))];

    public List<ClaimContestData> ParseAwards(JsonNode? awards) => [.. (awards as JsonArray ?? []).Select(ParseAward)];

    public ClaimContestData ParseAward(JsonNode? json) => new(json.Int("ctId"), json.Int("pre"), json.Int("rak"));

    /// <summary>
    /// Prizes and places are matched by position, so 'place' needs an entry for each prize of a
    /// column. With place ["1", "2", "3 - 5"] and num_pl {"10 - 20": [50, 30, 20]}, the column for
    /// 10 to 20 players gets 50 for place 1, 30 for place 2 and 20 for places 3 to 5, the last line
    /// being flagged as such.
    /// </summary>
    public ContestPaytable ParsePaytable(JsonNode? json)
    {
        var places = json.Array("place");
        var paytable = new ContestPaytable { Id = json.Int("pOId") };
        foreach (var (players, prizes) in json.Object("num_pl"))
        {
            var (fewest, most) = GetIntRangeFromString(players);
            var column = new ContestPaytableColumn { MinPlayers = fewest, MaxPlayers = most };
            var shares = prizes.Elements();
            for (var at = 0; at < shares.Count; at++)
            {
                // Only places that have a prize are read.
                var (from, to) = GetIntRangeFromString(places[at].AsText() ?? "");
                column.PayLines.Add(new(from, to, (float)shares[at].AsDouble(), at == shares.Count - 1));
            }
            paytable.PayColumns.Add(column);
        }
        return paytable;
    }

    /// <summary>"3 - 5" is (3, 5), "7" is (7, 7); what is no number is (-1, -1).</summary>
    public static (int From, int To) GetIntRangeFromString(string range)
    {
        var parts = range.Replace(" ", "").Split('-');
        // Parts after the second are ignored: "3-5-7" gives (3, 5).
        if (parts is [var from, var to, ..])
            return (from.ToInt(), to.ToInt());
        var only = parts[0].ToIntOrDefault(-1);
        return (only, only);
    }
}
