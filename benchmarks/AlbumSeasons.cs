using cardGames.models;
using Gallery;
using LocalServer;

namespace Benchmarks;

/// <summary>How soon players finish a set and the album, if packs, gifts and wild cards are all they get.</summary>
internal static class AlbumSeasons
{
    private const int Seed = 7;
    private const int Seasons = 1_000;
    private const int Days = 56;
    private const int MatchesPerDay = 5;
    private const int FirstLevel = 13;

    /// <summary>Albums open when these tables have, and halfway the player moves up to the next room.</summary>
    private static readonly int[] buyIns = [5_000, 20_000];

    public static void Print()
    {
        using var world = new TestWorld(Seed);
        world.Join().LogIn();
        var id = ModelManager.Instance.GetUser()!.GetID();
        var results = Enumerable.Range(0, Seasons).Select(_ => world.Backend.Visit(id, PlaySeason)).ToList();
        var firstSets = results.Select(result => result.FirstSet).Order().ToList();
        var finished = results.Where(result => result.Album <= Days).Select(result => result.Album).Order().ToList();
        Console.WriteLine($"{Seasons} seasons of {Days} days with {MatchesPerDay} matches, seed {Seed}.");
        Console.WriteLine($"First set: after {firstSets.Average():0.0} days on average, {firstSets[Seasons / 2]} in the median, {firstSets[Seasons * 9 / 10]} for the slowest tenth.");
        Console.WriteLine($"{100.0 * finished.Count / Seasons:0.0} % of the albums were finished, half of them by day {finished.ElementAtOrDefault(finished.Count / 2)}.");
        Console.WriteLine($"Cards at the end: {results.Average(result => result.Cards):0.0} of {AlbumPlan.Season.Cards.Count()}, gifts: {results.Average(result => result.Gifts):0.0}.");
        var longest = results.Select(result => result.LongestWait).Order().ToList();
        Console.WriteLine($"Packs in a row without a new card, while some are missing: at most {longest[Seasons / 2]} in the median, and {longest[^1]} in the worst season.");
    }

    private static Result PlaySeason(Visit visit)
    {
        visit.Player.Level = FirstLevel;
        var album = new PlayerAlbum { Asset = AlbumPlan.Season.Asset };
        var result = new Result();
        Enumerable.Range(0, 3).ToList().ForEach(_ => Open(album, new(1), visit.Random));
        for (var day = 1; day <= Days; day++)
        {
            for (var match = 0; match < MatchesPerDay; match++)
            {
                foreach (var pack in TablePacks.At(buyIns[(day - 1) * buyIns.Length / Days], day))
                    Open(album, pack, visit.Random);
                // The next match is an hour later.
                album.Gifts.Next = null;
                if (!album.Gifts.IsReady(visit.Now))
                    continue;
                result.Gifts++;
                foreach (var won in album.Gifts.Open(visit)[0].Packs)
                    Open(album, won.Kind, visit.Random);
            }
            if (!album.IsComplete)
                result.LongestWait = Math.Max(result.LongestWait, album.PacksWithoutNew);
            if (album.Plan.Sets.Any(album.IsCompleteSet))
                result.FirstSet = Math.Min(result.FirstSet, day);
            if (album.IsComplete)
                result.Album = Math.Min(result.Album, day);
        }
        result.Cards = album.Copies.Count;
        return result;
    }

    private static void Open(PlayerAlbum album, PackKind pack, Random random)
    {
        if (!pack.IsWild)
            AlbumDraw.Open(album, pack, random);
        // A wild card goes to the set that lacks the fewest cards.
        else if (album.PlacesFor(pack.Rarity).OrderBy(place => place.Set.Cards.Count(card => !album.Has(card))).FirstOrDefault() is { Set: { } set, Card: { } card })
            album.Add(set, card);
    }

    private sealed class Result
    {
        public int FirstSet = int.MaxValue;
        public int Album = int.MaxValue;
        public int Cards;
        public int Gifts;

        /// <summary>Looked at once a day.</summary>
        public int LongestWait;
    }
}
