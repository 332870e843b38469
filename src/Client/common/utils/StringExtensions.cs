/*
 * Tests, splits, parses and shortens texts, and makes random ones. The plain parsers throw on text
 * they can't read, while those with OrDefault return the given value. Numbers are read by the
 * current culture, which decides for instance what the decimal separator is.
 */
using System.Diagnostics.CodeAnalysis;

namespace common;

public static class StringExtensions
{
    private const string LettersAndDigits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";

    public static bool IsNullOrEmpty([NotNullWhen(false)] this string? value) => string.IsNullOrEmpty(value);

    public static bool IsEmptyOrWhiteSpace(this string value)
    {
        ArgumentNullException.ThrowIfNull(value);
        // True for the empty text too, as no character contradicts it.
        return value.All(char.IsWhiteSpace);
    }

    public static string[] Split(this string value, string splitter) => value.Split(splitter, StringSplitOptions.None);

    /// <summary>
    /// The parser also gets empty pieces: "1,,2" calls it three times, so it must cope with "".
    /// </summary>
    public static T[] ToParsedArray<T>(this string str, char delimiter, Func<string, T> parser) => Array.ConvertAll(str.Split(delimiter), piece => parser(piece));

    public static int ToInt(this string value) => int.Parse(value);

    public static long ToLong(this string value) => long.Parse(value);

    public static float ToFloat(this string value) => float.Parse(value);

    /// <summary>
    /// Null gives false and the words true and false count in any case, but "1" throws a
    /// FormatException.
    /// </summary>
    public static bool ToBool(this string? value) => Convert.ToBoolean(value);

    /// <summary>
    /// Null and numbers beyond the range of int give the default as well.
    /// </summary>
    public static int ToIntOrDefault(this string? value, int defaultValue) => int.TryParse(value, out var parsed) ? parsed : defaultValue;

    public static float ToFloatOrDefault(this string? value, float defaultValue) => float.TryParse(value, out var parsed) ? parsed : defaultValue;

    /// <summary>Up to, not including, <paramref name="end"/>; a negative one counts from the end of the text.</summary>
    public static string Slice(this string source, int start, int end) => source[start..(end < 0 ? end + source.Length : end)];

    public static string Max(this string self, int size) => self.Length <= size ? self : self[..size];

    /// <summary>Letters and digits by chance; no good for secrets.</summary>
    public static string Random(int length) => Engine.Host.Current.Random.Text(length);

    /// <summary>
    /// The generator is handed over as state because the static lambda can't capture it.
    /// </summary>
    public static string Text(this Random random, int length) => string.Create(length, random, static (text, random) =>
    {
        // Next excludes its bound, so the index runs from 0 to 61.
        for (var i = 0; i < text.Length; i++)
            text[i] = LettersAndDigits[random.Next(LettersAndDigits.Length)];
    });
}
