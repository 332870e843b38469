using System.Globalization;
using Benchmarks;
using Engine;
using Gallery;

// These runs report what averages hide, or play on the rig. Options go to BenchmarkDotNet.
(string Subject, Run[] Runs)[] groups =
[
    ("After a change: players who look for faults, each run from a seed", [
        new("month", "[BRAND DAYS SEED]", "a newcomer tries by the pointer alone everything that opens", () => MonthOfPlay.Print(args[1..])),
        new("troubled-month", "[BRAND DAYS SEED]", "the same with a poor connection", () => MonthOfPlay.Print(args[1..], withMishaps: true)),
        new("slow-month", "[BRAND DAYS SEED]", "with late answers: what does the lobby open by itself?",
            () => MonthOfPlay.Print(args[1..], isSlow: true)),
        new("open-month", "[BRAND DAYS SEED]", "without ever ending the program", () => MonthOfPlay.Print(args[1..], staysOpen: true)),
        new("monkeys", "[WORLDS SEED]", "play without sense, and must get back to the lobby",
            () => MonkeyRuns.Print(Number(1) ?? 12, Number(2) ?? 1)),
        new("table-bursts", "[BURSTS SEED]", "the same at the tables, which must then agree with the server",
            () => TableBursts.Print(Number(1) ?? 200, Number(2) ?? 1)),
        new("table-monkeys", "[GESTURES SEED | BRAND NUMBER]", "clumsy hands on cards and tiles; BRAND NUMBER repeats one finding",
            () => TableMonkeys.Print(args[1..])),
        new("table-stalls", "[WORLDS SEED]", "the machine stalls, so that whole turns come at once",
            () => TableStalls.Print(Number(1) ?? 20, Number(2) ?? 1)),
        new("paired-tables", "[CHECKS SEED]", "two robots play each other with cuts; both screens must agree",
            () => PairedTables.Print(Number(1) ?? 200, Number(2) ?? 1)),
        new("end-screens", "[MATCHES SEED]", "rematch or leave, while lines, programs and machines fail",
            () => EndScreens.Print(Number(1) ?? 50, Number(2) ?? 1)),
        new("match-troubles", "[BRAND MESSAGE]", "two matches, each time with one trouble at another message: brisko out:C5",
            () => MatchTroubles.Print(Word(1) ?? "brisko", Word(2))),
        new("troubled-matches", "[MATCHES SEED]", "many matches of Gin with faults",
            () => TroubledMatches.Print(TroubledGame.Gin, Number(1) ?? 1000, Number(2) ?? 7)),
        new("troubled-contract", "[MATCHES SEED]", "of Contract",
            () => TroubledMatches.Print(TroubledGame.Contract, Number(1) ?? 500, Number(2) ?? 7)),
        new("troubled-tiles", "[MATCHES SEED]", "of tiles", () => TroubledMatches.Print(TroubledGame.Tiles, Number(1) ?? 200, Number(2) ?? 7)),
        new("lessons", "", "each lesson followed, broken off in every step, and played at random", LessonMonkeys.Print),
        new("lobby-trips", "", "to a table and back, by all ways of the end screen", LobbyTrips.Print),
        new("double-clicks", "[PLACE …]", "a second click must change nothing", () => DoubleClicks.Print(args[1..])),
        new("slipping-presses", "[TIMES SEED SCENE …]", "each button of the gallery's scenes, pressed as hands do",
            () => SlippingPresses.Print(Number(1) ?? 3, Number(2) ?? 1, args.Length > 3 ? args[3..] : [])),
        new("taken-back-presses", "[PLACE …]", "presses that must do nothing, such as those of other mouse buttons",
            () => TakenBackPresses.Print(args[1..])),
        new("late-presses", "[PLACE …]", "each press that asks the server, with a late answer, none, or a refusal",
            () => LatePresses.Print(args[1..])),
        new("lost-answers", "[BRAND PLAYER TROUBLES REQUEST]", "loses each request of a start and of the lobby's screens: brisko rich silent,twice getAlbum",
            () => LostAnswers.Print(Word(1), Word(2), Word(3), Word(4))),
        new("troubled-prizes", "[PRIZE TROUBLES]", "each request that pays, with answers late, twice or never",
            () => TroubledPrizes.Print(Word(1), Word(2))),
        new("late-refreshes", "[PRIZE]", "takes each prize while what is asked after it is late or lost",
            () => TroubledPrizes.PrintRefreshes(Word(1))),
        new("troubled-purchases", "", "a thousand purchases with cuts and restarts", TroubledPurchases.Print),
        new("figures", "[WALKS SEED]", "what the screens show must be what the server keeps",
            () => FigureWalks.Print(Number(1) ?? 12, Number(2) ?? 1)),
        new("fresh-lobbies", "[ROUNDS SEED]", "a restart must show the same as the lobby before it",
            () => FreshLobbies.Print(Number(1) ?? 12, Number(2) ?? 7)),
        new("open-screens", "[BRAND …]", "goods that are bought over an open screen must show on it", () => OpenScreens.Print(args[1..])),
        new("countdowns", "[BRAND …]", "all that can end ends at once, while the player looks on", () => Countdowns.Print(args[1..])),
        new("households", "[HOUSEHOLDS SEED]", "people with several accounts sign in and out in three windows",
            () => Households.Print(Number(1) ?? 10, Number(2) ?? 1)),
        new("server-stops", "[STOPS SEED]", "stops the server before each single step on the disk",
            () => ServerStops.Print(Number(1) ?? 500, Number(2) ?? 7)),
    ]),
    ("What moves and sounds", [
        new("movements", "[WAY FOLDER FROM TO]", "lists what flashes, jumps or snaps in size, with pictures; WAY can also be a scene of the gallery",
            () => Movements.Print(Word(1), Word(2), Word(3), Word(4))),
        new("sounds", "[WAY all]", "lists what doesn't fit what is seen", () => SoundRuns.Print(Word(1), Word(2))),
    ]),
    ("Robots that play one feature and hold it against the server", [
        new("gin-rounds", "", "a thousand rounds", GinRounds.Print),
        new("contract-rounds", "", "a thousand rounds", ContractRounds.Print),
        new("match-rewards", "", "a thousand end screens", MatchRewards.Print),
        new("missions", "", "a week", MissionWeek.Print),
        new("quests", "", "one after another", QuestRuns.Print),
        new("events", "", "until every chest is collected", EventRuns.Print),
        new("piggy", "", "thirty days", PiggyMonth.Print),
        new("mini-game", "", "a thousand suppers", MiniGameRuns.Print),
        new("album-seasons", "", "how soon players finish a set and the album", AlbumSeasons.Print),
        new("slots", "", "what the machines pay back", SlotMachines.Print),
        new("opponents", "[MATCHES SEED]", "how often players beat the computer", () => OpponentStrength.Print(Number(1) ?? 200, Number(2) ?? 7)),
    ]),
    ("Speed and memory, each on a machine that does nothing else", [
        new("start", "", "how long the game's own waits take at its start", StartTime.Print),
        new("lobby", "", "the longest frame while a large lobby is filled", LobbyFilling.Print),
        new("first-openings", "", "the lobby's large screens, the first time and the second", FirstOpenings.Print),
        new("scene", "[SCENE]", "the frames of a scene of the gallery, and what it leaves behind; not for matches", () => SceneFrames.Print(Word(1) ?? "album")),
        new("gin-table", "", "a frame beside its bare drawing", GinTableFrames.Print),
        new("screen-frames", "", "the same for the lobby and the other tables", ScreenFrames.Print),
        new("contract-drag", "", "a drag over a full table", ContractRounds.PrintDrag),
        new("tile-drag", "", "a drag over a full board", TileRounds.PrintDrag),
        new("tile-frames", "", "the deal and the last tile's flight", TileMatches.PrintFrames),
        new("many-players", "[PLAYERS]", "the answer to a move, with 400 players at once", () => ManyPlayers.Print(Number(1) ?? 400)),
        new("socket", "", "the longest frame under a flood of messages", SocketFrames.Print),
        new("worst-hands", "", "the hands that take longest to solve", WorstHands.Print),
        new("rig", "", "how fast time passes in tests", RigSpeed.Print),
        new("lobby-leaks", "", "what a hundred logins and popups leave behind", LobbyLeaks.Print),
        new("contract-leaks", "", "what matches leave behind", ContractRounds.PrintLeaks),
        new("tile-rounds", "", "what rounds leave behind", TileRounds.Print),
        new("tile-worlds", "", "what visits to changing worlds leave behind", TileMatches.PrintWorlds),
        new("framework", "", "what its goods and skins leave behind", FrameworkLeaks.Print),
    ]),
];
var all = groups.SelectMany(group => group.Runs);

if (args is [] or ["--help" or "-h"])
{
    foreach (var (subject, runs) in groups)
    {
        Console.WriteLine(subject);
        foreach (var run in runs)
            Console.WriteLine($"  {run.Name + ' ' + run.Options,-45} {run.About}".TrimEnd());
        Console.WriteLine();
    }
    Console.WriteLine($"""
        What stands in brackets may be left out.
        PLACE is one of {string.Join(", ", DoubleClicks.Starts.Keys)}
        WAY is one of {string.Join(", ", Playthrough.Ways.Keys)}
        With --list flat BenchmarkDotNet names some more, for --filter.
        """);
}
else if (all.FirstOrDefault(run => run.Name == args[0]) is { } chosen)
{
    chosen.Start();
}
else if (args[0].StartsWith('-'))
{
    BenchmarkDotNet.Running.BenchmarkSwitcher.FromAssembly(typeof(SocketFrames).Assembly).Run(args);
}
else
{
    Console.Error.WriteLine($"There is no run '{args[0]}'.{Nearest.Hint(args[0], all.Select(run => run.Name))} Without a name this program lists them all.");
    return 2;
}
return 0;

string? Word(int place) => args.ElementAtOrDefault(place);

int? Number(int place) => Word(place) is { } word ? int.Parse(word, CultureInfo.InvariantCulture) : null;

/// <param name="Options">The arguments that it takes.</param>
internal sealed record Run(string Name, string Options, string About, Action Start);
