using System.Text.Json.Nodes;
using Engine;
using Velmora.Bits.SharedAssets.Utilities;

namespace Velmora.Bits.SharedAssets;

public static class GeneralUtilities
{
    public static int ToMiliseconds(this float time) => (int)(time * 1000);

    public static bool IsEmptyOrWhiteSpace(this string value) => value.All(char.IsWhiteSpace);

    /// <summary>In local time.</summary>
    public static DateTime UnixTimestampToDate(long unixTimestamp) => DateUtils.UnixTimestampToDate(unixTimestamp);

    /// <summary>"DAILY_BONUS" becomes "DailyBonus".</summary>
    public static string ToTermFormat(this string text) =>
        string.Concat(text.ToLowerInvariant().Split('_', StringSplitOptions.RemoveEmptyEntries).Select(word => char.ToUpperInvariant(word[0]) + word[1..]));
}

public static class SceneObjectUtils
{
    /// <summary>The names from the scene's root node down to this one, with "/" between them.</summary>
    public static string GetFullPathInScene(this Node node) =>
        node.IsSceneRoot || node.Parent == null ? node.Name : $"{node.Parent.GetFullPathInScene()}/{node.Name}";
}

public static class JsonTokenExtensions
{
    /// <summary>The value of the child with that name. The children of an array have no names, so an array always gives null.</summary>
    public static JsonNode? GetChildWithKey(this JsonNode container, string key) => (container as JsonObject)?[key];
}
