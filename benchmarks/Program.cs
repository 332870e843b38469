using System.Globalization;
using Benchmarks;
using Gallery;

// These runs report what averages hide, or play on the rig. Some take numbers, such as their size and a seed. All other arguments go to BenchmarkDotNet.
var runs = new Dictionary<string, Action>
{
    ["album-seasons"] = AlbumSeasons.Print,
    ["albums"] = AlbumOpenings.Print,
    ["avatars"] = AvatarCrowd.Print,
    ["bonuses"] = BonusFrames.Print,
    ["contests"] = ContestRuns.Print,
    ["contract-leaks"] = ContractRounds.PrintLeaks,
    ["contract-drag"] = ContractRounds.PrintDrag,
    ["contract-rounds"] = ContractRounds.Print,
    ["end-screens"] = () => EndScreens.Print(Number(1) ?? 50, Number(2) ?? 1),
    ["events"] = EventRuns.Print,
    ["framework"] = FrameworkLeaks.Print,
    ["fresh-lobbies"] = () => FreshLobbies.Print(Number(1) ?? 12, Number(2) ?? 7),
    ["friends"] = FriendLists.Print,
    ["countdowns"] = () => Countdowns.Print(args[1..]),
    ["double-clicks"] = () => DoubleClicks.Print(args[1..]),
    ["figures"] = () => FigureWalks.Print(Number(1) ?? 12, Number(2) ?? 1),
    ["first-openings"] = FirstOpenings.Print,
    ["gin-rounds"] = GinRounds.Print,
    ["gin-table"] = GinTableFrames.Print,
    ["households"] = () => Households.Print(Number(1) ?? 10, Number(2) ?? 1),
    ["late-presses"] = () => LatePresses.Print(args[1..]),
    ["late-refreshes"] = () => TroubledPrizes.PrintRefreshes(args.ElementAtOrDefault(1)),
    ["lessons"] = LessonMonkeys.Print,
    ["lobby"] = LobbyFilling.Print,
    ["lost-answers"] = () => LostAnswers.Print(args.ElementAtOrDefault(1), args.ElementAtOrDefault(2), args.ElementAtOrDefault(3), args.ElementAtOrDefault(4)),
    ["lobby-trips"] = LobbyTrips.Print,
    ["lobby-leaks"] = LobbyLeaks.Print,
    ["looks-and-decks"] = LooksAndDecks.Print,
    ["match-troubles"] = () => MatchTroubles.Print(args.ElementAtOrDefault(1) ?? "brisko", args.ElementAtOrDefault(2)),
    ["match-rewards"] = MatchRewards.Print,
    ["messages"] = MessageViews.Print,
    ["many-players"] = () => ManyPlayers.Print(Number(1) ?? 400),
    ["mini-game"] = MiniGameRuns.Print,
    ["missions"] = MissionWeek.Print,
    ["monkeys"] = () => MonkeyRuns.Print(Number(1) ?? 12, Number(2) ?? 1),
    ["movements"] = () => Movements.Print(args.ElementAtOrDefault(1), args.ElementAtOrDefault(2), args.ElementAtOrDefault(3), args.ElementAtOrDefault(4)),
    ["month"] = () => MonthOfPlay.Print(args[1..]),
    ["open-month"] = () => MonthOfPlay.Print(args[1..], staysOpen: true),
    ["offers"] = OfferViews.Print,
    ["open-screens"] = () => OpenScreens.Print(args[1..]),
    ["opponents"] = () => OpponentStrength.Print(Number(1) ?? 200, Number(2) ?? 7),
    ["paired-tables"] = () => PairedTables.Print(Number(1) ?? 200, Number(2) ?? 1),
    ["piggy"] = PiggyMonth.Print,
    ["quests"] = QuestRuns.Print,
    ["rig"] = RigSpeed.Print,
    ["troubled-month"] = () => MonthOfPlay.Print(args[1..], withMishaps: true),
    ["troubled-matches"] = () => TroubledMatches.Print(TroubledGame.Gin, Number(1) ?? 1000, Number(2) ?? 7),
    ["troubled-contract"] = () => TroubledMatches.Print(TroubledGame.Contract, Number(1) ?? 500, Number(2) ?? 7),
    ["troubled-tiles"] = () => TroubledMatches.Print(TroubledGame.Tiles, Number(1) ?? 200, Number(2) ?? 7),
    ["taken-back-presses"] = () => TakenBackPresses.Print(args[1..]),
    ["table-bursts"] = () => TableBursts.Print(Number(1) ?? 200, Number(2) ?? 1),
    ["table-monkeys"] = () => TableMonkeys.Print(args[1..]),
    ["table-stalls"] = () => TableStalls.Print(Number(1) ?? 20, Number(2) ?? 1),
    ["tile-frames"] = TileMatches.PrintFrames,
    ["tile-worlds"] = TileMatches.PrintWorlds,
    ["tile-drag"] = TileRounds.PrintDrag,
    ["tile-rounds"] = TileRounds.Print,
    ["troubled-prizes"] = () => TroubledPrizes.Print(args.ElementAtOrDefault(1), args.ElementAtOrDefault(2)),
    ["troubled-purchases"] = TroubledPurchases.Print,
    ["socket"] = SocketFrames.Print,
    ["screen-frames"] = ScreenFrames.Print,
    ["server-stops"] = () => ServerStops.Print(Number(1) ?? 500, Number(2) ?? 7),
    ["slipping-presses"] = () => SlippingPresses.Print(Number(1) ?? 3, Number(2) ?? 1, args.Length > 3 ? args[3..] : []),
    ["slots"] = SlotMachines.Print,
    ["slow-month"] = () => MonthOfPlay.Print(args[1..], isSlow: true),
    ["sounds"] = () => SoundRuns.Print(args.ElementAtOrDefault(1), args.ElementAtOrDefault(2)),
    ["start"] = StartTime.Print,
    ["worst-hands"] = WorstHands.Print,
};

if (args is [])
    Console.WriteLine($"Runs: {string.Join(", ", runs.Keys.Order())}\n");
if (args is [var name, ..] && runs.TryGetValue(name, out var run))
    run();
else
    BenchmarkDotNet.Running.BenchmarkSwitcher.FromAssembly(typeof(SocketFrames).Assembly).Run(args);

int? Number(int place) => args.Length > place ? int.Parse(args[place], CultureInfo.InvariantCulture) : null;
