using System.Text.RegularExpressions;

namespace common.comm;

/// <summary>Finds in requests and answers what would let the reader of a log in as that player: device ids, tokens and the ids of linked accounts.</summary>
public static partial class LoginSecrets
{
    public static void TellLogger(string json)
    {
        foreach (var found in Members().EnumerateMatches(json))
        {
            var member = json.AsSpan(found.Index, found.Length);
            LoggerController.Secrets.Add(member[(member.IndexOf(':') + 2)..^1].ToString());
        }
    }

    [GeneratedRegex("""
        "(?:dId|lTn|eUId|eUy|eUy2|eUy3)":"[^"]+"
        """)]
    private static partial Regex Members();
}
