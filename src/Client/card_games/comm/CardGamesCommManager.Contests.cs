/*
 * Sends the contest requests and turns each answer into models before a callback sees it. List,
 * paytable, leaderboard and award requests go through Ask, which reads the whole answer first and
 * then either hands the result to its take action or runs its failed action. The frequent refresh
 * of dynamic data builds its own request because it needs a short timeout, and the prize claim
 * goes through SendClaim so that it is signed. The contest list alone is stored in ModelManager;
 * the other results go to the caller.
 */
using System.Text.Json.Nodes;
using cardGames.models;
using cardGames.models.contests;
using common.comm;
using common.controllers;
using common.utils;

namespace cardGames.comm;

/// <summary>The requests for lists, leaderboards and claims always complete. Paytables and awards call nobody after a failure.</summary>
public abstract partial class CardGamesCommManager
{
    // The server reads the flags by these names, whatever they say: the first stands for running contests.
    public void GetContests(bool getOnGoing, bool getFuture, bool getCompleted, CommandCompleted? onComplete) => Ask(
        "getContests",
        new() { ["fUe"] = getOnGoing ? 1 : 0, ["oGg"] = getFuture ? 1 : 0, ["cOd"] = getCompleted ? 1 : 0 },
        answer => Parser.ParseContests(answer.Member("cOts")),
        contests =>
        {
            // The shared lists change before the callback runs, so a caller that looks at
            // ContestsLists inside onComplete finds the new contests. After a failure the old
            // lists stay.
            ModelManager.Instance.ContestsLists.Replace(contests);
            onComplete?.Invoke(true);
        },
        failed: () => onComplete?.Invoke(false),
        isQuiet: true);

    public void GetContestsPaytable(int paytable_id, GetContestPaytableComplete? onComplete) => Ask(
        "getContestsPayTable",
        new() { ["pOTs"] = new JsonArray(paytable_id) },
        answer =>
        {
            // One id is asked for, so the first element is the paytable; an empty array gives a
            // null node, which goes to the parser as it is.
            var json = answer.Array("pOTs").FirstOrDefault();
            return (Paytable: Parser.ParsePaytable(json), Json: json);
        },
        read => onComplete?.Invoke(true, read.Paytable, read.Json));

    /// <summary>
    /// After a success the id is the one in the answer; after a failure it is the id asked for,
    /// with an empty list.
    /// </summary>
    public void GetContestsLeaderboard(int contest_id, GetContestLeaderboardComplete? onComplete) => Ask(
        "getContestsLeaderBoard",
        new() { ["ctId"] = contest_id },
        answer => (Id: answer.Int("ctId"), Players: Parser.ParseContestPlayers(answer, "pLs")),
        board => onComplete?.Invoke(true, board.Id, board.Players),
        failed: () => onComplete?.Invoke(false, contest_id, []));

    public void GetContestsMiniLeaderboard(int contest_id, GetContestMiniLeaderboardComplete? onComplete) => Ask(
        "getContestsMiniLeaderBoard",
        new() { ["ctId"] = contest_id, ["rNm"] = 1 },
        answer => (Id: answer.Int("ctId"), Players: Parser.ParseContestPlayers(answer, "pLs"), Top: Parser.ParseContestPlayers(answer, "tOp3")),
        board => onComplete?.Invoke(true, board.Id, board.Players, board.Top));

    public void GetContestAwards(Action<bool, List<ClaimContestData>>? onComplete) => Ask(
        "getContestsAwards",
        [],
        answer => Parser.ParseAwards(answer.Member("cAd")),
        awards =>
        {
            onComplete?.Invoke(true, awards);
            awards.ForEach(TrackAward);
        });

    /// <summary>Is left out while other requests are in trouble; the next one comes soon.</summary>
    public void GetContestsDynamicData(IEnumerable<Contest> ongoingContests, Action<bool, List<ContestDynamicData>>? onComplete)
    {
        // This path returns without calling onComplete, so a caller must not wait for one callback
        // per call.
        if (m_client.HasRetryCommand)
            return;
        var ids = new JsonArray([.. ongoingContests.Select(contest => JsonValue.Create(contest.Id))]);
        var body = new JsonObject { ["ctIds"] = ids, ["pPl"] = 1, ["rak"] = 1, ["tPs"] = 1 };
        m_client.SendRequest(new("getContestsDynamicData", body, Take) { IsQuiet = true, HasShortTimeout = true });

        void Take(bool success, JsonNode? answer)
        {
            // When nothing could be read, data is null and the callback gets false with an empty
            // list.
            var isRead = Answers.TryRead(success, () => Parser.ParseDynamicDataList(answer), out var data);
            onComplete?.Invoke(isRead, data ?? []);
        }
    }

    public void ClaimContestReward(int contestID, PrizeClaimCompleted? onComplete, Action<NoAnswer>? unanswered = null) => SendClaim(
        "claimContestPrize",
        new() { ["ctId"] = contestID },
        (success, answer) => Complete(onComplete, success, answer, () => BonusModelParser.ParseBonusAwarded(answer.Member("bAd"))),
        unanswered);

    /// <summary>
    /// Only read runs inside TryRead. Changes to shared state belong in take, which runs once the
    /// result is complete.
    /// </summary>
    private void Ask<T>(string command, JsonObject body, Func<JsonNode?, T> read, Action<T> take, Action? failed = null, bool isQuiet = false)
    {
        m_client.SendRequest(new(command, body) { Ended = Take, IsQuiet = isQuiet });

        void Take(bool success, JsonNode? answer, NoAnswer? _)
        {
            if (Answers.TryRead(success, () => read(answer), out var result))
                take(result);
            else
                failed?.Invoke();
        }
    }

    private static void TrackAward(ClaimContestData award)
    {
        // The two events are independent: rank 1 with 500 coins sends both, rank 4 with 50 coins
        // only the second.
        if (award.Contest_rank == 1)
            TrackingManager.Instance.TrackOneTimeEvent("ContestWinner");
        if (award.Contest_coins_prize > 0)
            TrackingManager.Instance.TrackOneTimeEvent("ContestInTheMoney");
    }
}
