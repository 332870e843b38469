using System.Text.Json;

namespace LocalServer;

/// <summary>One side of the reels: three names for each reel, from the left and from the top.</summary>
/// <param name="Pays">What each line pays, in times of the bet.</param>
/// <param name="FreeGames">How many games the result brings.</param>
public sealed record SlotResult(string[] Names, double[] Pays, int FreeGames = 0);

/// <summary>
/// The reel strips and the pay table of a slot machine. They stand in machines.json, from which content/art/make/slot_machines.py
/// makes the tables that players see.
/// </summary>
public abstract class SlotMachine
{
    protected const int Rows = 3;

    private static readonly JsonSerializerOptions format = new(JsonSerializerOptions.Web) { RespectRequiredConstructorParameters = true };
    private static readonly Lazy<Tables> tables = new(Read);

    private protected sealed record Table(int[] Bets, string[] Reels, Dictionary<string, double[]> Pays);

    private sealed record ThreeTable(int[] Bets, string[] Reels, Dictionary<string, double[]> Pays, double[] CentreStops, string[] Fruits, double AnyFruits);

    private sealed record FiveTable(int[] Bets, string[] Reels, Dictionary<string, double[]> Pays, string[] Lines, FreeGamesRule FreeGames);

    private sealed record FreeGamesRule(string Symbol, int Count, int Games);

    private sealed record Tables(ThreeTable Three, FiveTable Five);

    private readonly string[][] reels;

    private protected SlotMachine(string name, Table table)
    {
        Name = name;
        Bets = table.Bets;
        reels = [.. table.Reels.Select(reel => reel.Split(' '))];
        PayTable = table.Pays;
    }

    public static SlotMachine Three { get; } = new ThreeReels(tables.Value.Three);

    public static SlotMachine Five { get; } = new FiveReels(tables.Value.Five);

    /// <summary>The word in the names of its answers.</summary>
    public string Name { get; }

    /// <summary>The lowest first.</summary>
    public IReadOnlyList<int> Bets { get; }

    public int NameCount => reels.Length * Rows;

    protected int ReelCount => reels.Length;

    /// <summary>By symbol, in times of the bet: for three equal ones, and on five reels for four and five.</summary>
    public IReadOnlyDictionary<string, double[]> PayTable { get; }

    public SlotResult Spin(Random random) => Judge([.. reels.SelectMany((strip, reel) => Stop(reel, strip, random))]);

    /// <summary>The result that these names make on the reels.</summary>
    public abstract SlotResult Judge(string[] names);

    /// <summary>Turns a strip to one of its places, and returns the three names that are seen.</summary>
    protected abstract string[] Stop(int reel, string[] strip, Random random);

    private static Tables Read()
    {
        using var file = typeof(SlotMachine).Assembly.GetManifestResourceStream("machines.json")!;
        return JsonSerializer.Deserialize<Tables>(file, format)!;
    }

    /// <summary>Its reels stop on a symbol, or between two of them: then the name in the middle is "Z".</summary>
    private sealed class ThreeReels(ThreeTable table) : SlotMachine("Three", new(table.Bets, table.Reels, table.Pays))
    {
        private const string Between = "Z";

        public override SlotResult Judge(string[] names)
        {
            string?[] upper = new string?[ReelCount], middle = new string?[ReelCount], lower = new string?[ReelCount];
            for (var reel = 0; reel < ReelCount; reel++)
            {
                if (names[reel * Rows + 1] == Between)
                    (upper[reel], lower[reel]) = (names[reel * Rows], names[reel * Rows + 2]);
                else
                    middle[reel] = names[reel * Rows + 1];
            }
            return new(names, [Pay(middle), Pay(upper), Pay(lower), Pay([upper[0], middle[1], lower[2]]), Pay([lower[0], middle[1], upper[2]])]);
        }

        protected override string[] Stop(int reel, string[] strip, Random random)
        {
            var place = random.Next(strip.Length);
            string At(int offset) => strip[(place + offset) % strip.Length];
            return random.NextDouble() < table.CentreStops[reel] ? [At(0), At(1), At(2)] : [At(0), Between, At(1)];
        }

        private double Pay(string?[] line)
        {
            if (line.Contains(null))
                return 0;
            if (line.All(name => name == line[0]))
                return PayTable[line[0]!][0];
            return line.All(table.Fruits.Contains) ? table.AnyFruits : 0;
        }
    }

    /// <summary>Three, four or five equal symbols from the left pay. Enough gems anywhere bring free games.</summary>
    private sealed class FiveReels(FiveTable table) : SlotMachine("Five", new(table.Bets, table.Reels, table.Pays))
    {
        public override SlotResult Judge(string[] names)
        {
            var rule = table.FreeGames;
            return new(names, [.. table.Lines.Select(line => Pay(names, line))], names.Count(name => name == rule.Symbol) >= rule.Count ? rule.Games : 0);
        }

        protected override string[] Stop(int reel, string[] strip, Random random)
        {
            var place = random.Next(strip.Length);
            return [.. Enumerable.Range(place, Rows).Select(index => strip[index % strip.Length])];
        }

        private double Pay(string[] names, string line)
        {
            string At(int reel) => names[reel * Rows + (line[reel] - '0')];
            var equal = 1;
            while (equal < ReelCount && At(equal) == At(0))
                equal++;
            return equal >= 3 && PayTable.TryGetValue(At(0), out var pays) ? pays[equal - 3] : 0;
        }
    }
}
