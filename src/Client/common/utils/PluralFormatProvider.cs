namespace common.utils;

/// <summary>Lets a format text choose between two words: "Play {0:game;games}" becomes "Play 1 game" or "Play 3 games".</summary>
public sealed class PluralFormatProvider : IFormatProvider, ICustomFormatter
{
    public object GetFormat(Type? formatType) => this;

    public string Format(string? format, object? arg, IFormatProvider? formatProvider)
    {
        if (format.IsNullOrEmpty())
            return arg?.ToString() ?? "";
        var words = format.Split(';');
        return $"{arg} {words[(int)arg! == 1 ? 0 : 1]}";
    }
}
