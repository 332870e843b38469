using System.Diagnostics;
using cardGames;
using cardGames.models;
using common;
using common.utils;
using Gallery;
using LocalServer;
using rummy.utils;
using rummy.views;

namespace Benchmarks;

/// <summary>A robot plays a thousand matches for kavrels and for points. What each end screen shows is held against the server's balance.</summary>
internal static class MatchRewards
{
    private const int Matches = 1000;
    private const int MatchesPerReport = 10;
    private const double FastStep = .05;

    private static ModularEndGameOverlay? Screen => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>();

    public static void Print()
    {
        using var world = new TestWorld(seed: 7);
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        world.Backend.Get<Tables>().SecondsBetweenRounds = 1;
        world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        var game = SampleLesson.PutBehind(world.Launch("ann").RunToLobby());
        var playerId = ModelManager.Instance.GetUser()!.GetID();
        var offers = Rooms.Tables.Where(table => table is { Game: "G", World: 1, Rounds: 1, Kavrels.Count: > 1 }).Append(TestTables.CoinsForPoints).ToArray();
        var random = new Random(7);
        var longestFrames = new List<double>();
        var wins = 0;
        for (var match = 1; match <= Matches; match++)
        {
            var offer = offers[match % offers.Length];
            FreshLobbies.ComeToRest(game, secondsOfCalm: 1, collects: true);
            var before = world.Backend.Visit(playerId, visit => (Coins: visit.Player.Coins = Math.Max(visit.Player.Coins, 20_000), visit.Player.Level));
            var prizesBefore = PrizesBeside(world, playerId);
            // Without vouchers the balance shows every buy-in. Missions bring new ones.
            world.Backend.Visit(playerId, visit => visit.Player.Belongings.Vouchers.Clear());
            CardGamesVoucherController.Instance.NewVouchersReceived([], clearFirst: true);
            var robot = GinRobot.SitDown(game, game.FetchTable(offer));
            longestFrames.Add(PlayToTheButtons(world, skipAfter: match % 3 == 0 ? 10 * random.NextDouble() : double.PositiveInfinity));
            world.Run(2);
            // The coins of a quest's stage fly last.
            var user = ModelManager.Instance.GetUser()!;
            world.RunUntil(() => user.ShownCoins == user.GetCoins());

            var after = world.Backend.Visit(playerId, visit => (visit.Player.Coins, visit.Player.Level));
            var gain = after.Coins - before.Coins - (after.Level > before.Level ? Levels.Bonus(after.Level) : 0)
                - Math.Max(0, PrizesBeside(world, playerId) - prizesBefore);
            Compare($"match {match} (table {offer.Id}, from {before} to {after})", offer, gain, after.Coins);
            wins += gain > 0 ? 1 : 0;
            robot.Node.DestroyNow();
            Screen!.EndGameUserControls.ReturnToLobby();
            world.RunUntil(() => AsyncSceneLoader.Instance is { CurrentScene: BaseAsyncSceneLoader.ActiveScene.Lobby, IsLoading: false });
            if (match % MatchesPerReport == 0)
                Console.WriteLine($"{match} matches ({wins} won) agree with the server. Longest frame from the result to the buttons, without drawing: "
                    + $"{longestFrames[0]:0} ms in the first match, then {longestFrames.Skip(1).Max():0} ms, median {longestFrames.Order().ElementAt(match / 2):0} ms.");
        }
    }

    /// <summary>Counts what the running missions have paid so far. It falls when one of them ends.</summary>
    public static long PaidByMissions(TestWorld world, int playerId) => world.Backend.Visit(playerId, visit => world.Backend.Get<Missions>().Running(visit)
        .SelectMany(mission => mission.Challenges).Where(challenge => challenge.IsPaid).Sum(challenge => PlayerMission.PayoutOf(challenge).Goods.Coins));

    /// <summary>The same with the running quest.</summary>
    private static long PrizesBeside(TestWorld world, int playerId) => PaidByMissions(world, playerId)
        + world.Backend.Visit(playerId, visit => world.Backend.Get<Quests>().Running(visit)?.Stages.Where(stage => stage.IsPaid).Sum(stage => stage.Prize.Coins) ?? 0);

    /// <returns>The longest step, in milliseconds, from the one that opens the end screen.</returns>
    private static double PlayToTheButtons(TestWorld world, double skipAfter)
    {
        var longest = 0.0;
        var shownFor = 0.0;
        for (var seconds = 0.0; Screen?.EndGameUserControls.Node.Active != true; seconds += FastStep)
        {
            if (seconds > 1800)
                throw new TimeoutException("The match or its end screen is stuck.");
            var start = Stopwatch.GetTimestamp();
            world.Step(FastStep);
            if (Screen is not { } screen)
                continue;
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            shownFor += FastStep;
            if (PopupManager.Instance.IsPopupShown)
                PopupManager.Instance.HidePopup();
            else if (shownFor > skipAfter && screen.m_skipButton is { Reacts: true, Node.Active: true })
                screen.Skip();
        }
        return longest;
    }

    /// <param name="gain">What the match has added to the server's balance, without a level's bonus and the prizes of missions and quests. Negative after a loss.</param>
    private static void Compare(string match, TableOffer offer, long gain, long balance)
    {
        void Expect(string what, object paid, object shown)
        {
            if (!paid.Equals(shown))
                throw new InvalidOperationException($"In {match} the screen shows {shown} as {what}, but the server has {paid}.");
        }

        var screen = Screen!;
        Expect("the balance", balance, screen.header.balanceCoinTextbox.Amount);
        if (offer.Kavrels.Count == 0)
        {
            var sideBet = gain - Math.Sign(gain) * offer.BuyIn;
            Expect("the side bet", FormatUtils.FormatRoundedNumber(sideBet), screen.AwardingSummary.c4pPayout.Content.Split('>')[^1]);
            return;
        }
        var summary = screen.KavrelsAwardingSummary;
        var badge = gain > 0 ? summary.winKavrelMultiplier : summary.loseKavrelMultiplier;
        Expect("the multiplier", $"{Math.Abs(gain) / (float)offer.BuyIn}", badge.text.Content.Split('<')[0]);
        Expect("the coins", FormatUtils.FormatBuyIn(gain > 0 ? gain + offer.BuyIn : -gain), summary.matchPayout.Content);
    }
}
