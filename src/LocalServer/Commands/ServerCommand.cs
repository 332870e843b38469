using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>How one command is answered.</summary>
/// <param name="IsSigned">The request must carry the time and a digest.</param>
/// <param name="NeedsLogin">Without it anybody may ask, and an old token does no harm.</param>
/// <param name="Name">Under which the answer stands, where that isn't the last piece of the address.</param>
public sealed record ServerCommand(Func<CommandRequest, JsonObject> Answer, bool IsSigned, bool NeedsLogin = true, string? Name = null)
{
    public static ServerCommand Open(Func<CommandRequest, JsonObject> answer) => new(answer, false, false);

    public static ServerCommand Plain(Func<CommandRequest, JsonObject> answer) => new(answer, false);

    public static ServerCommand Signed(Func<CommandRequest, JsonObject> answer, string? name = null) => new(answer, true, Name: name);
}

public static class Answers
{
    /// <summary>Something happened elsewhere with this account.</summary>
    public const int ReplacedByAnotherLogin = 801;

    public const int BadSignature = 701;
    public const int OtherPlayer = 702;
    public const int NotAllowed = 703;
    public const int NotThere = 704;

    public static JsonObject Success(params (string Key, JsonNode? Value)[] members) =>
        new([new("sts", "S"), .. members.Select(member => KeyValuePair.Create(member.Key, member.Value))]);

    /// <summary>For answers whose content stands right beside their status.</summary>
    public static JsonObject SuccessWith(JsonObject content, params (string Key, JsonNode? Value)[] more) =>
        Success([.. content.Select(member => (member.Key, member.Value?.DeepClone())), .. more]);

    /// <param name="message">For people who look for the reason; players never see it.</param>
    public static JsonObject Failure(int number, string message = "") => new() { ["sts"] = "F", ["eNr"] = number, ["eMe"] = message };

    /// <summary>The same answer for everybody, written as the members that follow its status.</summary>
    public static Func<CommandRequest, JsonObject> Always(string members = "")
    {
        var answer = JsonNode.Parse($$"""{"sts":"S"{{(members == "" ? "" : ",")}}{{members}}}""")!;
        return _ => (JsonObject)answer.DeepClone();
    }
}
