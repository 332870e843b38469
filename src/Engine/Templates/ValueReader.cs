using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using SkiaSharp;

namespace Engine;

/// <summary>Makes values of members from the texts of content files.</summary>
internal sealed class ValueReader(Theme theme)
{
    /// <summary>How to read the types that read themselves; null for all others.</summary>
    private static readonly ConcurrentDictionary<Type, MethodInfo?> Parsers = new();

    public static bool TryNumber(string text, out float number) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number) && float.IsFinite(number);

    /// <summary>Numbers with blanks between them; null if it's something else or the count is wrong.</summary>
    public static float[]? Numbers(string text, params ReadOnlySpan<int> counts)
    {
        var parts = Split(text);
        var numbers = new float[parts.Length];
        for (var i = 0; i < parts.Length; i++)
        {
            if (!TryNumber(parts[i], out numbers[i]))
                return null;
        }
        return counts.Contains(parts.Length) ? numbers : null;
    }

    public static string[] Split(string text) => text.Split((char[])[' ', '\n', '\t', ','], StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Whether texts can say a value of this type.</summary>
    public static bool CanRead(Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        return type == typeof(string) || type.IsEnum || type.IsPrimitive || type == typeof(SKColor) || IsParsable(type) || Constructors(type).Any();
    }

    /// <summary>The value, or false with a sentence that says what would have been right.</summary>
    public bool TryRead(Type type, string text, out object? value, out string advice)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        advice = "";
        value = type switch
        {
            _ when type == typeof(string) => Localized(text),
            _ when type == typeof(bool) => bool.TryParse(text, out var flag) ? flag : null,
            _ when type == typeof(float) => TryNumber(text, out var number) ? number : null,
            _ when type == typeof(double) => double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : null,
            _ when type == typeof(SKColorF) => theme.TryColor(text, out var color) ? color : null,
            _ when type == typeof(SKColor) => theme.TryColor(text, out var color) ? (SKColor)color : null,
            _ when type.IsEnum => Enum.TryParse(type, text.Replace(' ', ','), true, out var name) && char.IsLetter(text[0]) ? name : null,
            _ when IsParsable(type) => Parse(type, text),
            _ => Construct(type, text),
        };
        if (value != null)
            return true;
        advice = Advice(type, text);
        return false;
    }

    /// <summary>All texts that players read pass here.</summary>
    private static string Localized(string text) => text;

    private string Advice(Type type, string text)
    {
        if (type == typeof(bool))
            return "write true or false.";
        if (type == typeof(float) || type == typeof(double))
            return "write a number.";
        if (type == typeof(SKColorF) || type == typeof(SKColor))
            return "write #RRGGBB or the name of a colour, with an opacity like 'black/0.5'." + Nearest.Hint(text, theme.ColorNames);
        if (type.IsEnum)
            return $"write one of {string.Join(", ", Enum.GetNames(type))}.";
        if (type.IsPrimitive)
            return "write a whole number.";
        if (IsParsable(type))
            return WhyNot(type, text);
        var forms = Constructors(type).Select(made => string.Join(' ', made.GetParameters().Select(p => p.Name!.ToLowerInvariant())));
        return $"write '{string.Join("' or '", forms)}'.";
    }

    /// <summary>Types that read themselves know best what is wrong.</summary>
    private static string WhyNot(Type type, string text)
    {
        var parse = type.GetMethod("Parse", BindingFlags.Public | BindingFlags.Static, [typeof(string), typeof(IFormatProvider)]);
        try { parse?.Invoke(null, BindingFlags.DoNotWrapExceptions, null, [text, CultureInfo.InvariantCulture], null); }
        catch (FormatException e) { return e.Message; }
        return $"it is no {type.Name}.";
    }

    private static bool IsParsable(Type type) => ParserOf(type) != null;

    private static MethodInfo? ParserOf(Type type) => Parsers.GetOrAdd(type, static type =>
        type.GetInterfaces().Any(i => i.IsGenericType && i.GetGenericTypeDefinition() == typeof(IParsable<>))
            ? typeof(ValueReader).GetMethod(nameof(TryParse), BindingFlags.NonPublic | BindingFlags.Static)!.MakeGenericMethod(type)
            : null);

    private static object? Parse(Type type, string text)
    {
        object?[] arguments = [text, CultureInfo.InvariantCulture, null];
        return (bool)ParserOf(type)!.Invoke(null, arguments)! ? arguments[2] : null;
    }

    private static bool TryParse<T>(string text, IFormatProvider format, out T? value) where T : IParsable<T> => T.TryParse(text, format, out value);

    /// <summary>Small types of plain parts are written part by part: a place "40 -8", an outline "night 3".</summary>
    private object? Construct(Type type, string text)
    {
        var parts = Split(text);
        foreach (var constructor in Constructors(type))
        {
            var parameters = constructor.GetParameters();
            if (parts.Length > parameters.Length || parts.Length < parameters.Count(p => !p.HasDefaultValue))
                continue;
            var values = new object?[parameters.Length];
            var fits = true;
            for (var i = 0; i < values.Length && fits; i++)
            {
                if (i >= parts.Length)
                    values[i] = parameters[i].DefaultValue;
                else
                    fits = TryRead(parameters[i].ParameterType, parts[i], out values[i], out _);
            }
            if (fits)
                return constructor.Invoke(values);
        }
        return null;
    }

    private static IEnumerable<ConstructorInfo> Constructors(Type type) => type.IsSubclassOf(typeof(TreeObject)) || type.IsInterface ? [] : type.GetConstructors()
        .Where(made => made.GetParameters() is { Length: > 0 } parameters && parameters.All(p => IsPlain(p.ParameterType)));

    private static bool IsPlain(Type type) => type.IsPrimitive || type.IsEnum || type == typeof(SKColorF) || type == typeof(SKColor);
}
