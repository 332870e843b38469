using System.Text.RegularExpressions;

namespace common.comm;

/// <summary>Finds in requests and answers what would let the reader of a log in as that player: device ids, tokens and the ids of linked accounts.</summary>
public static partial class LoginSecrets
{
    public static void TellLogger(string json)
    {
        foreach (Match member in Members().Matches(json))
            LoggerController.Secrets.Add(member.Groups["secret"].Value);
    }

    // Answers that can't be read are logged as they came: with spaces, or cut off in the middle of a text.
    [GeneratedRegex("""
        "(?:dId|lTn|eUId|eUy|eUy2|eUy3)"\s*:\s*(?:"(?<secret>[^"]+)|(?<secret>[0-9]+))
        """)]
    private static partial Regex Members();
}
