using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>A computer player in a contest. He plays his matches at even intervals from <paramref name="Joins"/> until the contest's end.</summary>
internal sealed record ContestRival(int Id, long Joins, long Ends, int Matches, long FinalPoints)
{
    private const int PointsStep = 50;

    private static readonly string[] men =
        ["Tobias", "Deniz", "Ravi", "Mateo", "Jonas", "Kwame", "Emil", "Hiro", "Luca", "Omar", "Piet", "Sandro", "Viktor", "Yusuf", "Bruno", "Anders", "Felix", "Idris", "Marek", "Theo"];

    private static readonly string[] women =
        ["Mirela", "Greta", "Noor", "Ines", "Amara", "Lotte", "Yuki", "Selma", "Paloma", "Wanda", "Freya", "Zofia", "Leila", "Odile", "Carmen", "Tilda", "Priya", "Edith", "Maren", "Rosa"];

    /// <summary>0 until he has joined.</summary>
    public long PointsAt(long time)
    {
        if (time < Joins)
            return 0;
        var played = Math.Min(Matches, 1 + (time - Joins) * Matches / (Ends - Joins));
        return FinalPoints * played / Matches / PointsStep * PointsStep;
    }

    /// <summary>A rival's name and face follow from his id.</summary>
    public static JsonObject AvatarOf(int id)
    {
        var dice = new Random(-id);
        var isWoman = id % 2 == 0;
        var names = isWoman ? women : men;
        var letter = isWoman ? 'f' : 'm';
        var turn = -id / 2;
        var initial = (char)('A' + turn / names.Length % 26);
        var items = $"1_h{letter}{dice.Next(1, 73):00}|1_f{letter}{dice.Next(1, 13):00}|1_o{letter}{dice.Next(1, 16):00}";
        return new() { ["n"] = $"{names[turn % names.Length]} {initial}.", ["me"] = 1, ["d"] = $"{(isWoman ? 1 : 0)}|1|{dice.Next(4)}||{items}|||" };
    }
}

/// <summary>Makes the rivals of a contest. They follow from its id alone, so they are the same in every answer and after a restart.</summary>
internal static class ContestRivals
{
    private const int ThereFromTheStart = 20;
    private const int KnownPeople = 1_000;

    /// <summary>How quickly the points fall from place to place: the tenth has an eighth of the leader's, which is three wins in a short contest.</summary>
    private const double Steepness = .9;

    /// <param name="count">Null leaves the number to the series.</param>
    public static List<ContestRival> Of(ScheduledContest contest, int? count)
    {
        var series = contest.Series;
        var dice = new Random(contest.Id);
        var usual = dice.Next(series.FewestRivals, series.MostRivals + 1);
        int[] people = [.. Enumerable.Range(1, KnownPeople)];
        dice.Shuffle(people);
        return [.. people.Take(count ?? usual).Select(Rival)];

        ContestRival Rival(int person, int strength)
        {
            var entries = Math.Max(1, series.LeadersEntries / Math.Pow(strength + 1, Steepness) * (.9 + .2 * dice.NextDouble()));
            var lateness = strength < ThereFromTheStart ? 0 : dice.NextInt64(series.Period * 3 / 4);
            var matches = (int)Math.Ceiling(entries / (1.5 + dice.NextDouble()));
            return new(-person, contest.Start + lateness, contest.End, matches, (long)(entries * series.MinBuyIn));
        }
    }
}
