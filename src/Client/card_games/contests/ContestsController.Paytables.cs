/*
 * Attaches paytables to contests and answers what a rank is worth. LoadAndSavePaytable reads the
 * kept JSON files first and asks the server only for ids without a usable file;
 * GetContestPaytableComplete then attaches the answer and writes the file for the next run. The
 * static questions work on Contest_Paytable alone: FittingColumns picks the columns for the number
 * of players, and the pay lines of a column map ranks to percentages of the pool.
 */
using System.Text.Json.Nodes;
using cardGames.models.contests;
using common;
using common.comm;
using common.utils;

namespace cardGames;

// The paytables, which the device keeps for ever, and the questions about them. Without a paytable a contest has no lines and no prizes.
public partial class ContestsController
{
    /// <summary>Returns the column for the contest's number of players, or null.</summary>
    public static ContestPaytableColumn? FindActivePaytable(Contest contest)
    {
        var column = FittingColumns(contest).FirstOrDefault();
        // Warns only when a paytable is attached but covers no such number of players; a contest
        // still without a paytable gives null silently.
        if (column == null && contest.Contest_Paytable is { } paytable)
            LoggerController.Warning($"No paytable column was found for {contest.Total_players} players in paytable {paytable.Id}.", LoggerController.Module.Contest);
        return column;
    }

    /// <summary>
    /// With no column or no line the comparison is against null, which is false.
    /// </summary>
    public static bool IsContestPlayerInTheMoney(Contest contest, ContestPlayer player) => player.Rank <= FindActivePaytable(contest)?.LastLine?.MaxRank;

    /// <summary>Returns the next better line that the player can reach; null if he holds the best one.</summary>
    public static ContestPaytableLine? FindNextRankAndPrize(Contest contest)
    {
        if (FindActivePaytable(contest) is not { } column)
            return null;
        // A player without a rank counts as the worst possible, so the search below ends at the
        // last line, the easiest to reach.
        var rank = Lists.GetActiveContest(contest.Id).Current_playar_in_contest?.Rank ?? int.MaxValue;
        // Relies on lines sorted from best to worst, as it stops at the first that fails. With
        // MaxRank 1, 3 and 10, rank 5 gives the line ending at 3, and rank 1 gives null.
        return column.PayLines.TakeWhile(line => line.MaxRank < rank).LastOrDefault();
    }

    /// <summary>
    /// The percentage is out of 100: 25 of a pool of 2000 pays 500.
    /// </summary>
    public static double CalculatePrize(Contest contest, ContestPaytableLine line) => (double)(decimal)line.PrizePercentage * contest.Pool_prize / 100;

    /// <summary>Returns the prize for the player's rank; 0 outside the paytable.</summary>
    public static double FindPrizeMatch(Contest contest, ContestPlayer player) =>
        FittingColumns(contest).SelectMany(column => column.PayLines)
            .FirstOrDefault(line => player.Rank >= line.MinRank && player.Rank <= line.MaxRank) is { } paid
            ? CalculatePrize(contest, paid)
            : 0;

    public void GetContestPaytableComplete(bool success, ContestPaytable paytable, JsonNode? json)
    {
        if (!success || json == null)
            return;
        // Attached before the file is written, so a failing disk costs only the kept copy.
        foreach (var contest in Lists.AllContests.Where(contest => contest.Paytable_Ids is [var first, ..] && first == paytable.Id))
            contest.Contest_Paytable = paytable;
        try
        {
            JsonUtils.SaveJsonFile(json, PaytableFile(paytable.Id));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LoggerController.Warning($"Paytable {paytable.Id} can't be kept and will be fetched again: {e.Message}", LoggerController.Module.Contest);
        }
    }

    /// <summary>
    /// Both bounds are inclusive, and a contest without a paytable gives an empty sequence.
    /// </summary>
    private static IEnumerable<ContestPaytableColumn> FittingColumns(Contest contest) =>
        contest.Contest_Paytable?.PayColumns.Where(column => contest.Total_players >= column.MinPlayers && contest.Total_players <= column.MaxPlayers) ?? [];

    private static string PaytableFile(int id) => $"paytables/paytableData_{id}.json";

    /// <summary>Returns null if the file is missing, can't be read, or holds something else.</summary>
    private static ContestPaytable? ReadKeptPaytable(int id)
    {
        try
        {
            var paytable = Server.GetCardGamesModelParser()!.ParsePaytable(JsonUtils.LoadJsonFile(PaytableFile(id)));
            // A file with another id or no columns counts as missing, so its id is fetched again.
            return paytable.Id == id && paytable.PayColumns.Count > 0 ? paytable : null;
        }
        catch (Exception e)
        {
            LoggerController.Warning($"The kept paytable {id} can't be read and is fetched again: {e.Message}", LoggerController.Module.Contest);
            return null;
        }
    }

    private void LoadAndSavePaytable(List<Contest> contests)
    {
        // Contests can share a paytable; Distinct reads each file once and keeps ToDictionary from
        // throwing on a repeated key.
        var kept = contests.SelectMany(contest => contest.Paytable_Ids).Distinct().ToDictionary(id => id, ReadKeptPaytable);
        foreach (var contest in contests)
        {
            if (contest.Paytable_Ids.Select(id => kept[id]).LastOrDefault(paytable => paytable != null) is { } found)
                contest.Contest_Paytable = found;
        }
        foreach (var id in kept.Keys.Where(id => kept[id] == null))
            Server.GetContestsPaytable(id, GetContestPaytableComplete);
    }
}
