/*
 * Builds a skin from a bundle by sorting its files by folder and indexing them by bare file name.
 * Read parses the optional text map first, then groups the templates by kind and fills the
 * dictionaries through its local functions ByName and RootOf. A duplicate name is only logged,
 * whereas a template without the needed root component makes the whole read fail.
 */
using Engine;

namespace Velmora.Bits.SharedAssets;

/// <summary>Sorts the files of a bundle into a <see cref="FeatureSkin"/>, which takes its own share of the bundle.</summary>
internal static class FeatureSkinReader
{
    private const string TextMapFile = "BundleTextMap.txt";
    private const string AnimatorFolder = "animators";
    private const string SpriteSetFolder = "sprite-sets";

    /// <summary>
    /// The bundle is used again after the await, so the caller must keep its own share until the
    /// task has ended.
    /// </summary>
    public static async Task<FeatureSkin> Read(Host host, Bundle bundle)
    {
        // The first use of the XML deserialiser takes several frames.
        var textMap = bundle.Find(TextMapFile) == null ? null
            : await host.Work.Run(() => XmlUtilities.ParseXmlString<BundleMap.BundleTextMap>(XmlUtilities.EncodeAmp(bundle.ReadText(TextMapFile))));
        // A lookup gives an empty sequence for a missing key, so a bundle without one of the
        // special folders needs no extra case.
        var templates = bundle.TemplateFiles().ToLookup(KindOfTemplate);
        return new(
            sprites: ByName("Sprite", bundle.FilesIn("art"), file => bundle.NameOf(file)!),
            sounds: ByName(nameof(SoundClip), bundle.FilesIn("sound"), file => host.SoundStore.Get(bundle.NameOf(file)!)),
            gameobjects: ByName(nameof(Template), templates[""], file => bundle.TemplateOf(file, host)),
            bundleTextMap: textMap,
            animatorControllers: ByName(nameof(ClipSet), templates[AnimatorFolder], file => RootOf<Animator>(file).Clips),
            spriteAssets: ByName("SpriteSet", templates[SpriteSetFolder], file => RootOf<Text>(file).Sprites))
        {
            // Runs after all the dictionaries are built, so a read that throws has taken no share
            // that would need releasing.
            Bundle = bundle.Share(),
        };

        // The first file with a name wins and later ones are not loaded: "art/a/coin.png" and
        // "art/b/coin.png" both give "coin". Names that differ in case are separate keys.
        Dictionary<string, T> ByName<T>(string kind, IEnumerable<string> files, Func<string, T> load)
        {
            var assets = new Dictionary<string, T>();
            foreach (var file in files)
            {
                var name = Path.GetFileNameWithoutExtension(file);
                if (assets.ContainsKey(name))
                    host.Log.Error($"object with the name of {name} of type {kind} already exist");
                else
                    assets[name] = load(file);
            }
            return assets;
        }

        T RootOf<T>(string file) where T : Component => bundle.TemplateOf(file, host).Inspect(node => node.Get<T>())
            ?? throw new InvalidDataException($"'{file}' in {bundle} must have a {typeof(T).Name} on its outermost node.");
    }

    /// <summary>
    /// Only the immediate parent folder decides, and its case matters:
    /// "templates/animators/door.xml" is a clip set, but "templates/animators/old/door.xml" is an
    /// ordinary template.
    /// </summary>
    private static string KindOfTemplate(string file) => Path.GetFileName(Path.GetDirectoryName(file)) switch
    {
        AnimatorFolder => AnimatorFolder,
        SpriteSetFolder => SpriteSetFolder,
        _ => "",
    };
}
