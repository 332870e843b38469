using Engine;

namespace common.utils;

/// <summary>Fills screens whose parts are known by name alone.</summary>
public static class AssetBundleUtils
{
    /// <summary>Does nothing for a part that the screen doesn't have.</summary>
    public static void SetTextForTransform(Node? part, string text, bool withCoinSymbol = false)
    {
        if (part?.Get<Text>() is { } shown)
            shown.Content = withCoinSymbol ? "<sprite=1>" + text : text;
    }
}
