using System.Collections.Concurrent;
using SkiaSharp;
using Topten.RichTextKit;

namespace Engine;

/// <summary>
/// The faces that text is drawn with. Inter comes with the program; other families, and letters that a family lacks
/// (Hebrew, emoji), come from the system. Safe on any thread.
/// </summary>
public static class Fonts
{
    public const string Standard = "Inter";

    /// <summary>The system's coloured emoji.</summary>
    internal const string Emoji = "emoji";

    private static readonly string[] asEmoji = ["und-Zsye"];

    private static readonly (int Weight, SKTypeface Face)[] inter = [.. ReadInter().Select(face => (face.FontWeight, face))];
    private static readonly ConcurrentDictionary<(string Family, int Weight), SKTypeface?> families = new();

    static Fonts() => FontFallback.CharacterMatcher = new SystemLetters();

    /// <summary>Whether there is a family of this name, here and now: only Inter is on every machine.</summary>
    public static bool Knows(string family) => Find(family, 400) != null;

    /// <summary>The face of the nearest weight; Inter when there is no such family.</summary>
    public static SKTypeface Face(string family, int weight) => Find(family, weight) ?? Inter(weight);

    private static SKTypeface? Find(string family, int weight) =>
        family.Equals(Standard, StringComparison.OrdinalIgnoreCase) ? Inter(weight) : families.GetOrAdd((family, weight), FromSystem);

    private static IEnumerable<SKTypeface> ReadInter()
    {
        var program = typeof(Fonts).Assembly;
        foreach (var name in program.GetManifestResourceNames().Where(name => name.EndsWith(".ttf")))
        {
            using var file = program.GetManifestResourceStream(name)!;
            yield return SKTypeface.FromData(SKData.Create(file)) ?? throw new InvalidDataException($"The embedded file '{name}' is no font.");
        }
    }

    private static SKTypeface Inter(int weight)
    {
        var best = inter[0];
        foreach (var one in inter)
        {
            if (Math.Abs(one.Weight - weight) < Math.Abs(best.Weight - weight))
                best = one;
        }
        return best.Face;
    }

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
