namespace Engine;

/// <summary>Finds the name that somebody meant.</summary>
public static class Nearest
{
    /// <summary>The end of a message: " Did you mean 'Title'?", else the names there are, if they are few.</summary>
    public static string Hint(string written, IEnumerable<string> names)
    {
        var known = names.Distinct().ToArray();
        var best = known.Select(name => (Name: name, Distance: Distance(written, name))).OrderBy(n => n.Distance).FirstOrDefault();
        if (best.Name != null && best.Distance <= Math.Max(1, written.Length / 3))
            return $" Did you mean '{best.Name}'?";
        return known.Length is > 0 and <= 12 ? $" There is {string.Join(", ", known.Order(StringComparer.OrdinalIgnoreCase))}." : "";
    }

    /// <summary>How many letters to add, drop, replace or swap; upper and lower case count as equal.</summary>
    private static int Distance(string a, string b)
    {
        var d = new int[a.Length + 1, b.Length + 1];
        for (var i = 0; i <= a.Length; i++)
            d[i, 0] = i;
        for (var j = 0; j <= b.Length; j++)
            d[0, j] = j;
        for (var i = 1; i <= a.Length; i++)
        {
            for (var j = 1; j <= b.Length; j++)
            {
                var same = Same(a[i - 1], b[j - 1]);
                d[i, j] = Math.Min(Math.Min(d[i - 1, j], d[i, j - 1]) + 1, d[i - 1, j - 1] + (same ? 0 : 1));
                if (i > 1 && j > 1 && Same(a[i - 1], b[j - 2]) && Same(a[i - 2], b[j - 1]))
                    d[i, j] = Math.Min(d[i, j], d[i - 2, j - 2] + 1);
            }
        }
        return d[a.Length, b.Length];
    }

    private static bool Same(char a, char b) => char.ToLowerInvariant(a) == char.ToLowerInvariant(b);
}
