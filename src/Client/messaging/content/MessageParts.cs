using System.Globalization;
using common.models;
using common.utils;
using Engine;

namespace common.ims.views;

/// <summary>Fills the parts of a downloaded template. They are known by name alone, and one that the template lacks is skipped.</summary>
public static class MessageParts
{
    /// <summary>The part with the first of the names that occurs.</summary>
    public static Node? FindEither(this Node root, string name, string otherName) => root.Find(name) ?? root.Find(otherName);

    /// <summary>All parts of the first name, or else all of the other.</summary>
    public static List<Node> FindAllOfEither(this Node root, string name, string otherName) =>
        root.FindDeepChildren(name) is [_, ..] found ? found : root.FindDeepChildren(otherName);

    public static void Write(this Node? part, string text) => AssetBundleUtils.SetTextForTransform(part, text);

    public static void WriteAndShow(this Node? part, string text)
    {
        part.Write(text);
        part?.Active = true;
    }

    /// <summary>Writes the amount behind a coin.</summary>
    public static void WriteCoins(this Node? part, long coins) => AssetBundleUtils.SetTextForTransform(part, FormatUtils.FormatBalance(coins), withCoinSymbol: true);

    /// <summary>Puts the player's name in place of "{0}" in the text "Nickname", or else in place of the whole text.</summary>
    public static void WriteNickname(this Node root, CommonUser? user)
    {
        if (root.Find("Nickname")?.Get<Text>() is not { } text)
            return;
        var name = user?.Nickname is null or "" or "Guest" ? "player" : user.Nickname;
        text.Literal = true;
        text.Content = text.Content.Contains("{0}") ? text.Content.Replace("{0}", name) : name;
    }

    /// <summary>Content that was drawn at another size says so by the scale of a part "ScaleFactor". Returns that factor.</summary>
    public static float UndoScaleFactor(this Node content, Node searched)
    {
        var factor = searched.Find("ScaleFactor")?.Scale.X is { } given and not 0 ? given : 1;
        content.Scale = new(1 / factor);
        return factor;
    }

    /// <summary>A template states its layout as the name of the first child of its part "Version".</summary>
    public static float ReadVersion(this Node root, float otherwise) =>
        root.Find("Version")?.Children is [var first, ..] && float.TryParse(first.Name, CultureInfo.InvariantCulture, out var version) ? version : otherwise;
}
