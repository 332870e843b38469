using Benchmarks;

// These runs report what averages hide, or play on the rig. All other arguments go to BenchmarkDotNet.
var runs = new Dictionary<string, Action>
{
    ["album-seasons"] = AlbumSeasons.Print,
    ["albums"] = AlbumOpenings.Print,
    ["avatars"] = AvatarCrowd.Print,
    ["bonuses"] = BonusFrames.Print,
    ["contests"] = ContestRuns.Print,
    ["contract-leaks"] = ContractRounds.PrintLeaks,
    ["contract-opponent"] = ContractOpponentStrength.Print,
    ["contract-drag"] = ContractRounds.PrintDrag,
    ["contract-rounds"] = ContractRounds.Print,
    ["events"] = EventRuns.Print,
    ["framework"] = FrameworkLeaks.Print,
    ["friends"] = FriendLists.Print,
    ["gin-rounds"] = GinRounds.Print,
    ["gin-table"] = GinTableFrames.Print,
    ["lessons"] = LessonMonkeys.Print,
    ["lobby"] = LobbyFilling.Print,
    ["lobby-trips"] = LobbyTrips.Print,
    ["lobby-leaks"] = LobbyLeaks.Print,
    ["looks-and-decks"] = LooksAndDecks.Print,
    ["match-rewards"] = MatchRewards.Print,
    ["messages"] = MessageViews.Print,
    ["mini-game"] = MiniGameRuns.Print,
    ["missions"] = MissionWeek.Print,
    ["month"] = () => MonthOfPlay.Print(args[1..]),
    ["offers"] = OfferViews.Print,
    ["piggy"] = PiggyMonth.Print,
    ["quests"] = QuestRuns.Print,
    ["rig"] = RigSpeed.Print,
    ["troubled-month"] = () => MonthOfPlay.Print(args[1..], withMishaps: true),
    ["troubled-matches"] = TroubledMatches.PrintGin,
    ["troubled-contract"] = TroubledMatches.PrintContract,
    ["troubled-tiles"] = TroubledMatches.PrintTiles,
    ["tile-frames"] = TileMatches.PrintFrames,
    ["tile-worlds"] = TileMatches.PrintWorlds,
    ["tile-drag"] = TileRounds.PrintDrag,
    ["tile-rounds"] = TileRounds.Print,
    ["troubled-purchases"] = TroubledPurchases.Print,
    ["socket"] = SocketFrames.Print,
    ["slots"] = SlotMachines.Print,
    ["start"] = StartTime.Print,
    ["worst-hands"] = WorstHands.Print,
};

if (args is [var name, ..] && runs.TryGetValue(name, out var run))
    run();
else
    BenchmarkDotNet.Running.BenchmarkSwitcher.FromAssembly(typeof(SocketFrames).Assembly).Run(args);
