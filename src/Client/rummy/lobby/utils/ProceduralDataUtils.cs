using Engine;

namespace rummy.utils;

/// <summary>Random texts for sample data. They follow the host's seed, so they are no secrets.</summary>
public static class ProceduralDataUtils
{
    public static string GetRandomDigit() => Between('0', '9').ToString();

    public static char GetRandomUpperCaseLetter() => Between('A', 'Z');

    public static char GetRandomLowerCaseLetter() => Between('a', 'z');

    /// <summary>Capitals, digits and small letters are equally likely at each place.</summary>
    public static string GetRandomLoginToken(int length) => string.Concat(Enumerable.Range(0, length).Select(_ => Host.Current.Random.Next(3) switch
    {
        0 => GetRandomUpperCaseLetter(),
        1 => GetRandomDigit()[0],
        _ => GetRandomLowerCaseLetter(),
    }));

    private static char Between(char first, char last) => (char)Host.Current.Random.Next(first, last + 1);
}
