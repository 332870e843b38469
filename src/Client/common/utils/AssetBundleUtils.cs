using System.Security.Cryptography;
using System.Text;
using Engine;

namespace common.utils;

/// <summary>Helps with bundles and their screens, whose parts are known by name alone.</summary>
public static class AssetBundleUtils
{
    /// <summary>The 128 bits, as hex text, by which a version of a bundle is asked for and cached.</summary>
    public static string HashOfVersion(string version) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(version)), 0, 16);

    /// <summary>Does nothing for a part that the screen doesn't have.</summary>
    public static void SetTextForTransform(Node? part, string text, bool withCoinSymbol = false)
    {
        if (part?.Get<Text>() is { } shown)
            shown.Content = withCoinSymbol ? "<sprite=1>" + text : text;
    }
}
