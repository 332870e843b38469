using Engine;

namespace Velmora.Bits.SharedAssets;

/// <summary>
/// A feature's downloaded look: the assets of one bundle by their file names, without folder and extension. The skin holds its
/// bundle until it is disposed.
/// </summary>
/// <param name="sprites">Names for <see cref="Picture.Art"/>, from "art".</param>
/// <param name="sounds">From "sound".</param>
/// <param name="gameobjects">The templates, except those of the two folders below.</param>
/// <param name="animatorControllers">The clips of the templates in a folder "animators".</param>
/// <param name="spriteAssets">Lists for <see cref="TextVisual.Sprites"/>, from the texts in a folder "sprite-sets" among the templates.</param>
public sealed record FeatureSkin(
    Dictionary<string, string> sprites, Dictionary<string, SoundClip> sounds, Dictionary<string, Template> gameobjects, BundleMap.BundleTextMap? bundleTextMap,
    Dictionary<string, ClipSet> animatorControllers, Dictionary<string, string[]> spriteAssets) : IDisposable
{
    internal Bundle? Bundle { get; init; }

    public void Dispose() => Bundle?.Release();
}

/// <summary>The form of "BundleTextMap.txt" in a skin: its elements have the names of these members.</summary>
public static class BundleMap
{
    public sealed class BundleTextMap
    {
        public CtaMap? Cta { get; set; }
    }

    /// <summary>The call to action in each language.</summary>
    public sealed class CtaMap
    {
        public List<Key> Keys { get; set; } = [];
    }

    public sealed class Key
    {
        public string Lang { get; set; } = "";
        public string Text { get; set; } = "";
    }
}
