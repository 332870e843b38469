/*
 * Times the frames in which a contest leaderboard opens and scrolls, at two player counts, and
 * then searches for leaks over hours of game time. Print calls LongestFrame once per count and
 * divides the results, so both runs use the same seed, canvas and number of frames. StepStart
 * links the two halves of a measurement: added under the root node, it stamps the start time
 * inside the step, and LongestFrame reads the elapsed time after drawing. PrintLeaks builds its
 * own world and needs no clock.
 */
using System.Diagnostics;
using cardGames;
using cardGames.models;
using common;
using Gallery;
using LocalServer;
using SkiaSharp;

namespace Benchmarks;

/// <summary>Whether a long leaderboard costs a frame more than a short one, and whether hours of contests leave anything behind.</summary>
internal static class ContestRuns
{
    private const int Openings = 9;
    private const int Frames = 150;

    public static void Print()
    {
        var few = LongestFrame(players: 20);
        var many = LongestFrame(players: 200);
        Console.WriteLine($"Longest frame while a leaderboard opens and scrolls, median of {Openings} openings: "
            + $"{few:0.0} ms with 20 players, {many:0.0} ms with 200 ({many / few:0.00} times).");
        PrintLeaks();
    }

    /// <summary>A frame is the game's step and its draw calls. The server's work between the steps doesn't count.</summary>
    private static double LongestFrame(int players)
    {
        using var world = new TestWorld(seed: 7) { IsSeen = true };
        using var canvas = new SKNoDrawCanvas(1920, 1080);
        var contests = world.Backend.Get<Contests>();
        contests.Rivals = players;
        contests.EndIn(200);
        var game = world.Join(SamplePlayer.Device);
        game.LogIn();
        game.LoadWardrobe();
        // The probe's lambda captures this variable and overwrites it in each step, so the time
        // taken below leaves out whatever ran in the step before the probe.
        var start = 0L;
        var probe = new Engine.Node(game.Host.Root).Add<StepStart>(probe => probe.Reached = () => start = Stopwatch.GetTimestamp());
        var longest = new List<double>();
        // Eleven openings run, from -2 to 8. The two negative ones are played and checked but not
        // recorded, which keeps first-use costs out of the median.
        for (var opening = -2; opening < Openings; opening++)
        {
            var popup = CardGamesPopupManager.Instance.ShowContestsPopup(AddMode.ShowAndRemove, null);
            world.Run(.5);
            var contest = ModelManager.Instance.ContestsLists.OngoingContests[0];
            // Emptied so that the count checked after the frames proves that this opening filled
            // the list again.
            contest.Contest_players = null;
            // Deferred to the probe, which runs it just after the clock starts, so the cost of
            // opening falls into the first frame.
            probe.Once = () => ContestsController.Instance.ShowContestLeaderboardPopup(contest);
            var worst = 0.0;
            for (var frame = 0; frame < Frames; frame++)
            {
                // Scrolls at frames 0, 4 and so on to 148: 38 times 120, or 4,560 in all.
                if (frame % 4 == 0)
                    popup.m_leaderboard.m_scroll_rect.ScrollBy(new(0, 120));
                world.Step();
                game.Host.Draw(canvas);
                worst = Math.Max(worst, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            }
            if (contest.Contest_players?.Count != players)
                throw new InvalidOperationException($"The leaderboard has {contest.Contest_players?.Count} players, not {players}.");
            if (opening >= 0)
                longest.Add(worst);
            popup.CloseButtonClicked();
            world.Run(.5);
        }
        // With nine values, index 4 is the middle one. An even number of openings would give the
        // upper of the two middle values.
        return longest.Order().ElementAt(Openings / 2);
    }

    private static void PrintLeaks()
    {
        using var world = new TestWorld(seed: 7) { IsSeen = true };
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        var lists = 0;
        ModelManager.Instance.ContestsLists.OnContestDataChanged += () => lists++;
        var leaks = game.Host.FindLeaks(times: 4, visit: () =>
        {
            CardGamesPopupManager.Instance.ShowContestsPopup(AddMode.ShowAndRemove, null);
            // 18,000 steps of 0.1 s are half an hour of game time per visit. The leaderboard opens
            // at steps 100, 3,100 and so on to 15,100, six times.
            for (var step = 0; step < 18_000; step++)
            {
                if (step % 3_000 == 100)
                    ContestsController.Instance.ShowContestLeaderboardPopup(ModelManager.Instance.ContestsLists.OngoingContests[0]);
                world.Step(.1);
            }
            // Popups still open at the end of a visit would be counted as left behind.
            PopupManager.Instance.RemoveAllPopups();
            world.Run(1);
        });
        Console.WriteLine($"Two hours in the lobby after a first half hour, with the contests open and {lists} new lists: "
            + $"{(leaks.Count == 0 ? "no leak" : string.Join(' ', leaks))}. {game.Host.TakeCensus()}");
    }

    /// <summary>Marks the beginning of the game's step, before answers are handled.</summary>
    private sealed class StepStart : Engine.Component
    {
        public Action? Reached { get; set; }

        public Action? Once { get; set; }

        /// <summary>
        /// The clock starts before the single action runs. That action is cleared after it returns,
        /// so a new one that it set itself would be lost.
        /// </summary>
        protected internal override void OnUpdate()
        {
            Reached?.Invoke();
            Once?.Invoke();
            Once = null;
        }
    }
}
