using System.Text.Json.Nodes;

namespace LocalServer;

public static class Answers
{
    public const int BadSignature = 701;
    public const int OtherPlayer = 702;
    public const int NotAllowed = 703;
    public const int NotThere = 704;
    public const int ReplacedByAnotherLogin = 801;

    /// <summary>Tells a slot machine the same. At 801 it would only show an error, and not lead to a new login.</summary>
    public const int ReplacedAtSlotMachine = 401;

    public static JsonObject Success(params (string Key, JsonNode? Value)[] members) =>
        new([new("sts", "S"), .. members.Select(member => KeyValuePair.Create(member.Key, member.Value))]);

    /// <summary>For answers whose content stands right beside their status.</summary>
    public static JsonObject SuccessWith(JsonObject content, params (string Key, JsonNode? Value)[] more) =>
        Success([.. content.Select(member => (member.Key, member.Value?.DeepClone())), .. more]);

    /// <summary>Returning a failure undoes everything that the command has changed.</summary>
    /// <param name="message">For people who look for the reason; players never see it.</param>
    public static JsonObject Failure(int number, string message = "") => new() { ["sts"] = "F", ["eNr"] = number, ["eMe"] = message };

    /// <summary>For everything that the player doesn't have or that isn't due.</summary>
    public static JsonObject NothingToClaim() => Failure(NotThere, "There is nothing to claim.");

    /// <summary>Returns the object under this key, and adds it if it is missing: for members that several features fill.</summary>
    public static JsonObject Part(this JsonObject answer, string key) => (answer[key] ??= new JsonObject()).AsObject();

    internal static bool IsFailure(JsonObject answer) => answer["sts"]?.ToString() == "F";
}
