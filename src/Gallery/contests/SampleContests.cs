/*
 * Makes up contests, their players and the changes of rank that the contest scenes show. Live
 * gives a contest without rows, At fills in the rows for a rank, and PlayPlacement takes a panel
 * through the start and end of a game with both. Points and avatars are worked out from the rank
 * alone, so the same call gives the same rows each time. Live reads the clock of Host.Current, so
 * a host must be there.
 */
using cardGames.models;
using cardGames.models.contests;
using common.models;
using Engine;
using rummy.controllers;
using rummy.models;

namespace Gallery.contests;

/// <summary>Contests that no server runs, for scenes and tests.</summary>
public static class SampleContests
{
    /// <summary>
    /// Positive, so it can't meet a rival's ID, which is the negative of his rank.
    /// </summary>
    private const int OwnId = 1001;

    /// <summary>A running contest of 86 players that pays ten places.</summary>
    public static Contest Live(int id = 412, int rank = 12, int pool = 48_500)
    {
        var column = new ContestPaytableColumn { MinPlayers = 1, MaxPlayers = 1_000 };
        // The shares are per place and make up the whole pool: 30 + 20 + 12 + 2 × 6.5 + 5 × 5 =
        // 100.
        column.PayLines.AddRange([new(1, 1, 30, false), new(2, 2, 20, false), new(3, 3, 12, false), new(4, 5, 6.5f, false), new(6, 10, 5, true)]);
        var contest = new Contest
        {
            Id = id,
            Status = Contest.ContestStatus.Ongoing,
            Duration_sec = 1_800,
            Time_to_switch_status = Host.Current.Time.Now.UtcDateTime.AddSeconds(1_100),
            Rank = rank,
            Total_players = 86,
            WinFactor = 2,
            LoseFactor = 1,
            TableFilterData = new RummyTableFilterData { MinBuyIn = 500, MaxBuyIn = 2_500, GameType = GameType.Gin },
            Contest_Paytable = new() { PayColumns = { column } },
        };
        contest.SetContestJackpot(pool - 600, pool);
        return contest;
    }

    /// <param name="ownRank">0 for a player who has not entered.</param>
    public static List<ContestPlayer> Players(int count, int ownRank) => [.. Enumerable.Range(1, count).Select(rank => rank == ownRank
        ? new ContestPlayer(OwnId, rank, PointsOf(rank), SampleAvatars.Anouk, isMe: true)
        : new ContestPlayer(-rank, rank, PointsOf(rank), Rival(rank), isMe: false))];

    /// <summary>Gives the contest the rows that a table's data would bring.</summary>
    /// <param name="gained">Points beyond those that the rank is worth.</param>
    public static Contest At(this Contest contest, int rank, int players = 86, int gained = 0)
    {
        // Ranks begin at 1, so with rank 0 no row is the player's own, and the next line finds
        // nobody and adds nothing. The contest passed in is changed and returned, not copied.
        var all = Players(players, rank);
        all.Find(player => player.IsMe)?.Points += gained;
        // One row above the player, his own and one below: rank 12 skips 10 and takes 11 to 13.
        // Rank 1 skips none and gets 1 to 3; the last of 86 gets only 85 and 86.
        contest.Contest_players_mini_leaderboard_rank = rank == 0 ? [] : [.. all.Skip(rank - 2).Take(3)];
        contest.Contest_players_mini_leaderboard_top3 = [.. all.Take(3)];
        return contest;
    }

    /// <summary>Does to the panel what a game does that takes the player from one rank to another.</summary>
    public static void PlayPlacement(ContestPanelController panel, int startRank, int rank, int players)
    {
        ModelManager.Instance.ContestsLists.ClearActiveContests();
        var contest = Live();
        panel.OnGameStarted(contest.At(startRank, players), animateRanking: false, SubVariant.Regular);
        // Who falls gets 5,000 more, so that his points still grow although the lower rank is
        // worth less. From 12 to 13 they go from 7,750 to 7,500 + 5,000 = 12,500. At an unchanged
        // rank the 50 make the difference.
        panel.OnGameEnded(contest.At(rank, players, gained: startRank < rank && startRank > 0 ? 5_000 : 50));
        panel.AutoClosePanelAtEndGame();
        panel.TriggerEndGameAnimation();
    }

    /// <summary>A game for each of the panel's clips.</summary>
    public static IReadOnlyList<(int StartRank, int Rank, int Players, string Clip)> Placements { get; } =
    [
        (0, 14, 86, "Entering_The_Contest"),
        (0, 1, 86, "Entering_The_Contest_Rank1_outof3"),
        (0, 1, 2, "Entering_The_Contest_Rank1_outof2"),
        (0, 86, 86, "Entering_The_Contest_Rank2_outof2"),
        (0, 1, 1, "Entering_The_Contest_Rank1_empty"),
        (1, 1, 1, "Contest_Placement_Rank1_empty"),
        (2, 1, 2, "Contest_Placement_Rank1_outof2"),
        (86, 86, 86, "Contest_Placement_Rank2_outof2"),
        (1, 1, 86, "Contest_Placement_Nomove_Rank1"),
        (12, 12, 86, "Contest_Placement_Nomove"),
        (12, 13, 86, "None"),
        (86, 1, 86, "Contest_Placement_Rank1_2to3"),
        (2, 1, 86, "Contest_Placement_Small_up"),
        (7, 1, 86, "Contest_Placement_Rank1"),
        (86, 85, 86, "Contest_Placement_2to3"),
        (5, 4, 86, "Contest_Placement_Small_up_normal"),
        (12, 7, 86, "Contest_Placement"),
    ];

    /// <summary>
    /// Neighbours in the ranking get different avatars, repeating after three places.
    /// </summary>
    private static MAvatarModel Rival(int rank) => (rank % 3) switch
    {
        0 => SampleAvatars.Deniz,
        1 => SampleAvatars.Read("Greta", "1|1|0||1_hf18|1_ff02|1_of05|||"),
        _ => SampleAvatars.Tobias,
    };

    /// <summary>
    /// The cast cuts off the fraction before the multiplication, so points are multiples of 250:
    /// rank 1 has 31,250 and rank 12 has 7,750. Far down, neighbours can be equal, as 85 and 86 are
    /// with 2,500.
    /// </summary>
    private static long PointsOf(int rank) => 250 * (long)(125 / Math.Pow(rank, .55));
}
