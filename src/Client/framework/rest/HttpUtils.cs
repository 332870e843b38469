namespace common;

/// <summary>Query strings as the game's servers read and write them: nothing is encoded or decoded.</summary>
public static class HttpUtils
{
    public static string CreateQueryParamsString(IReadOnlyDictionary<string, string>? data) =>
        data is { Count: > 0 } ? "?" + string.Join('&', data.Select(pair => $"{pair.Key}={pair.Value}")) : "";

    /// <summary>Pieces that are no pair are skipped; the last of one name counts.</summary>
    public static Dictionary<string, string> ParseQueryParams(string url)
    {
        var found = new Dictionary<string, string>();
        foreach (var piece in new Uri(url).Query.TrimStart('?').Split('&'))
        {
            if (piece.Split('=') is [var name, var value])
                found[name] = value;
        }
        return found;
    }
}
