using System.Diagnostics;
using System.Net.Http.Json;
using System.Text.Json.Nodes;
using Engine;
using Gallery;
using LocalServer;

namespace Benchmarks;

/// <summary>
/// Stops the server before each single step that its store makes on the disk while something valuable is saved: copies what a kill
/// would leave there, and starts a new server from it. A player who has heard nothing then does the same again. In the end he must
/// have exactly what he has without the stop.
/// </summary>
internal sealed class ServerStops
{
    private const string Device = "ann";

    /// <summary>The last moves of the deals "knock" and "gin".</summary>
    private const string Knock = "{6,2S},{4,AC2C3C},{4,7D7H7S},{4,9H0HJH},{3,KD}";
    private const string Gin = "{6},{4,AC2C3C},{4,7D7H7S7C},{4,9H0HJH},{3,KD}";

    /// <param name="Do">Does it, or only what is left of it after a stop.</param>
    private sealed record Deed(string Name, Action<ServerStops> Prepare, Action<ServerStops> Do);

    private static readonly Deed[] deeds =
    [
        new("purchase", player => { }, player => player.Buy()),
        new("first deal", player => { }, player => player.SitDown()),
        new("round", player => player.Begin("knock", TestTables.Regular), player => player.EndRound(Knock)),
        new("end of match", player => player.Begin("gin", TestTables.SingleRound), player => player.EndRound(Gin)),
        new("claim", player => { }, player => player.Command("claimBonus", new() { ["bTe"] = (int)BonusType.Hourly })),
        new("pack", player => { }, player => player.OpenFirstPack()),
    ];

    private readonly TestWorld world;
    private readonly WirePlayer wire;
    private readonly int seed;

    private ServerStops(TestWorld world, int seed)
    {
        this.world = world;
        this.seed = seed;
        wire = new(world, Device);
        var login = wire.LogIn();
        if (login["mGe"] == null)
            return;
        wire.GameId = login["mGe"]!["gMId"]!.ToString();
        wire.Reconnect();
    }

    private string Possessions => world.Backend.Visit(wire.Id, visit =>
    {
        var player = visit.Player;
        var cards = 0;
        world.Backend.Get<Albums>().Change(wire.Id, (_, album) => cards = album.Copies.Values.Sum());
        var match = world.Backend.Get<Tables>().Look(wire.Id);
        return $"{player.Coins} coins, {player.Experience} points in level {player.Level}, {player.Belongings.Packs.Values.Sum()} packs, {cards} cards, "
            + $"{player.Of<Purchases.State>().Count} purchases, {player.Of<Profiles.State>().Games["G"]} games, "
            + (match == null ? "no match" : $"round {match.Round} with the score {match.Score}, over: {match.State == MatchState.GameOver}");
    });

    /// <param name="count">How often the server is stopped at least.</param>
    public static void Print(int count, int firstSeed)
    {
        var watch = Stopwatch.StartNew();
        var stops = new SortedDictionary<string, int>();
        var faults = 0;
        for (var seed = firstSeed; stops.Values.Sum() < count; seed++)
        {
            foreach (var deed in deeds)
            {
                var (made, wrong) = StopAtEachStep(deed, seed);
                stops[deed.Name] = stops.GetValueOrDefault(deed.Name) + made;
                faults += wrong;
            }
        }
        var counts = string.Join(", ", stops.Select(each => $"{each.Key}: {each.Value}"));
        Console.WriteLine($"{stops.Values.Sum()} stops in {watch.Elapsed.TotalSeconds:0} s ({counts}): {faults} with a wrong result.");
    }

    private static (int Stops, int Faults) StopAtEachStep(Deed deed, int seed)
    {
        using var copies = new TemporaryFolder();
        using var world = new TestWorld(seed);
        var player = new ServerStops(world, seed);
        deed.Prepare(player);
        var before = player.Possessions;
        var stops = 0;
        void Copy()
        {
            var state = Directory.CreateDirectory(Path.Combine(copies.Path, $"{++stops}", "state"));
            foreach (var file in Directory.GetFiles(Path.Combine(world.Backend.Folder, "state")))
                File.Copy(file, Path.Combine(state.FullName, Path.GetFileName(file)));
        }
        world.Backend.Store.Disk.Stepping += Copy;
        deed.Do(player);
        world.Backend.Store.Disk.Stepping -= Copy;
        // Everything is saved, but the answer is lost.
        Copy();
        var expected = player.Possessions;
        if (expected == before)
            throw new InvalidOperationException($"The {deed.Name} has changed nothing: {before}.");

        var faults = 0;
        for (var stop = 1; stop <= stops; stop++)
        {
            using var next = new TestWorld(seed, options => options with { Folder = Path.Combine(copies.Path, $"{stop}") });
            next.SetClock(world.Now - next.Now);
            var again = new ServerStops(next, seed);
            deed.Do(again);
            if (again.Possessions == expected)
                continue;
            faults++;
            Console.WriteLine($"Seed {seed}, {deed.Name}, stopped before step {stop} of {stops}:\n  expected {expected}\n  found    {again.Possessions}");
        }
        return (stops, faults);
    }

    private JsonObject Command(string path, JsonObject body) => world.Backend.Run(() =>
        world.Backend.Commands.Run(world.Backend.Commands.Find(path)!, world.Backend.FindPlayer(wire.Id), new(body)));

    private void Buy()
    {
        var package = Shop.Packages.ElementAt(seed % Shop.Packages.Count());
        var payment = AskShop("pay", new() { ["device"] = Device, ["order"] = "1", ["product"] = package.StoreId(), ["payer"] = $"{wire.Id}" });
        Command("validatePurchase", new() { ["pId"] = package.Id, ["rct"] = payment["receipt"]!.ToString() });
        AskShop("confirm", new() { ["device"] = Device, ["transaction"] = payment["transaction"]!.ToString() });
    }

    private JsonNode AskShop(string path, JsonObject body)
    {
        using var http = new HttpClient();
        using var answer = http.PostAsJsonAsync($"{world.Server.Address}{PlayShop.Path}/{path}", body).GetAwaiter().GetResult();
        return JsonNode.Parse(answer.EnsureSuccessStatusCode().Content.ReadAsStream())!;
    }

    private void SitDown()
    {
        if (wire.GameId == "")
            wire.SitDown(TestTables.Variants[seed % TestTables.Variants.Count]);
    }

    /// <summary>Plays a prepared deal up to the player's last move.</summary>
    private void Begin(string deal, TableOffer table) => wire.Begin(deal, "{2}", table);

    private void EndRound(string lastMove)
    {
        if (wire.View.State == MatchState.Play)
            wire.Do(lastMove);
    }

    private void OpenFirstPack()
    {
        var packs = world.Backend.Visit(wire.Id, visit => new Dictionary<int, int>(visit.Player.Belongings.Packs));
        if (packs.Values.Sum() == 3)
            Command("collectibles/openPack", new() { ["pId"] = packs.Keys.First() });
    }
}
