using System.Collections.Concurrent;
using SkiaSharp;
using Topten.RichTextKit;

namespace Engine;

/// <summary>
/// The faces that text is drawn with. Inter and Calistoga come with the program; other families, and letters that a family
/// lacks (Hebrew, emoji), come from the system. Safe on any thread.
/// </summary>
public static class Fonts
{
    public const string Standard = "Inter";

    /// <summary>The system's coloured emoji.</summary>
    internal const string Emoji = "emoji";

    private static readonly string[] asEmoji = ["und-Zsye"];

    private static readonly ILookup<string, SKTypeface> ownFaces = ReadOwnFaces().ToLookup(found => found.Family, found => found.Face, StringComparer.OrdinalIgnoreCase);
    private static readonly ConcurrentDictionary<(string Family, int Weight), SKTypeface?> families = new();

    static Fonts() => FontFallback.CharacterMatcher = new SystemLetters();

    /// <summary>Whether there is a family of this name, here and now: only those that come with the program are on every machine.</summary>
    public static bool Knows(string family) => Find(family, 400) != null;

    /// <summary>The face of the nearest weight; Inter when there is no such family.</summary>
    public static SKTypeface Face(string family, int weight) => Find(family, weight) ?? OwnFace(Standard, weight)!;

    private static SKTypeface? Find(string family, int weight) =>
        OwnFace(family, weight) ?? families.GetOrAdd((family, weight), FromSystem);

    /// <summary>A family is named after its folder, because systems differ in what they call the family of a medium face.</summary>
    private static IEnumerable<(string Family, SKTypeface Face)> ReadOwnFaces()
    {
        var program = typeof(Fonts).Assembly;
        foreach (var name in program.GetManifestResourceNames().Where(name => name.EndsWith(".ttf")))
        {
            using var file = program.GetManifestResourceStream(name)!;
            var face = SKTypeface.FromData(SKData.Create(file)) ?? throw new InvalidDataException($"The embedded file '{name}' is no font.");
            yield return (name.Split('.')[^3], face);
        }
    }

    private static SKTypeface? OwnFace(string family, int weight) => ownFaces[family].MinBy(face => Math.Abs(face.FontWeight - weight));

    private static SKTypeface? FromSystem((string Family, int Weight) wanted)
    {
        if (wanted.Family == Emoji)
            return WithLetter(0x1F600, 400, asEmoji);
        var face = SKFontManager.Default.MatchFamily(wanted.Family, new SKFontStyle(wanted.Weight, (int)SKFontStyleWidth.Normal, SKFontStyleSlant.Upright));
        // Some systems answer with a family of their own choice.
        return face?.FamilyName.Equals(wanted.Family, StringComparison.OrdinalIgnoreCase) == true ? face : null;
    }

    private static SKTypeface? WithLetter(int letter, int weight, string[]? kind = null) =>
        SKFontManager.Default.MatchCharacter(null, weight, (int)SKFontStyleWidth.Normal, SKFontStyleSlant.Upright, kind, letter);

    /// <summary>Asking the system takes long, and the text library asks for every letter anew.</summary>
    private sealed class SystemLetters : ICharacterMatcher
    {
        private readonly ConcurrentDictionary<(int Letter, bool Bold), SKTypeface?> known = new();

        public SKTypeface? MatchCharacter(string familyName, int weight, int width, SKFontStyleSlant slant, string[] bcp47, int character) =>
            known.GetOrAdd((character, weight >= 600), Find);

        private static SKTypeface? Find((int Letter, bool Bold) wanted)
        {
            if (PlainText.IsInvisible(wanted.Letter))
                return null;
            // Other fonts have black and white drawings of emoji, and are asked first.
            var emoji = wanted.Letter >= 0x1F000 ? WithLetter(wanted.Letter, 400, asEmoji) : null;
            return emoji ?? WithLetter(wanted.Letter, wanted.Bold ? 700 : 400);
        }
    }
}
