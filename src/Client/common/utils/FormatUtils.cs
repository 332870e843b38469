using System.Collections;
using common.facebook.models;
using Engine;
using Velmora.Bits.SharedAssets;

namespace common.utils;

/// <summary>Short texts for amounts and versions as players see them everywhere, and some text helpers. No amount gives no text.</summary>
public static class FormatUtils
{
    public static string FormatBalance(long price) => FormatUtilsExtension.FormatBalance(price);

    public static string FormatJackpot(double amount) => $"{amount:#,##0}";

    public static string FormatPrice(long? price) => price switch
    {
        null => "",
        < 1_000_000_000 => FormatUtilsExtension.FormatAmount(price.Value),
        _ => $"{price:#,#,,,.##B}",
    };

    public static string FormatBuyIn(long? price) => price switch
    {
        null => "",
        0 => "0",
        >= 1_000_000_000 or <= -1_000_000_000 => $"{price:##,,,.##B}",
        >= 1_000_000 or <= -1_000_000 => $"{price:##,,.##M}",
        >= 10_000 or <= -10_000 => $"{price:#,.##K}",
        _ => $"{price:##}",
    };

    public static string FormatContestPrize(long? price) => price switch
    {
        null => "",
        0 => "0",
        < 10_000 => $"{price:#,#}",
        < 1_000_000 => $"{price:#,#,.00K}",
        < 1_000_000_000 => $"{price:#,#,,.00M}",
        _ => $"{price:#,#,,,.00B}",
    };

    /// <summary>Shortened only when nothing is lost by it.</summary>
    public static string FormatRoundedNumber(long? price) => price switch
    {
        >= 1_000_000 when price % 100_000 == 0 => FormatRoundedNineDigitsNumber(price),
        >= 10_000 when price % 1_000 == 0 => $"{price:#,.##K}",
        _ => FormatRoundedNineDigitsNumber(price),
    };

    public static string FormatRoundedNineDigitsNumber(long? price) => price switch
    {
        null => "",
        >= 1_000_000_000 when price % 100_000_000 == 0 => $"{price:##,,,.##B}",
        >= 1_000_000 when price % 100_000 == 0 => $"{price:##,,.##M}",
        _ => FormatBalance(price.Value),
    };

    /// <summary>Keeps the three leading digits and makes the others 0.</summary>
    public static long SignificantDigits(long x)
    {
        var p = 1L;
        while (x / p >= 1_000)
            p *= 10;
        return x / p * p;
    }

    public static string FormatBuyInRoundDown(long price) => SignificantDigits(price) switch
    {
        >= 1_000_000_000 and var v => $"{v / 1e9:0.##B}",
        >= 100_000_000 and var v => $"{v / 1e6:0.#M}",
        >= 1_000_000 and var v => $"{v / 1e6:0.##M}",
        >= 100_000 and var v => $"{v / 1e3:0k}",
        >= 1_000 and var v => $"{v / 1e3:0.##K}",
        var v => $"{v:#,0}",
    };

    public static string ShortenedFormat(long price) => SignificantDigits(price) switch
    {
        >= 1_000_000_000 and var v => $"{v / 1e9:##B}",
        >= 1_000_000 and var v => $"{v / 1_000_000:##M}",
        >= 100_000 and var v => $"{v / 1_000:##k}",
        >= 1_000 and var v => $"{v / 1_000:##K}",
        var v => $"{v:#,0}",
    };

    public static string FormatBalanceWithCoinSprite(long price, int spriteIndex = 1, bool addSpace = false, bool toTheLeft = true) =>
        WithSprite(FormatBalance(price), spriteIndex, addSpace, toTheLeft);

    public static string FormatBuyInWithCoinSprite(long price, int spriteIndex = 1, bool addSpace = false, bool toTheLeft = true) =>
        WithSprite(FormatBuyIn(price), spriteIndex, addSpace, toTheLeft);

    /// <summary>a.b.c as a × 1,000,000 + b × 1,000 + c; parts that are missing count as 0.</summary>
    /// <exception cref="FormatException">A part is no whole number.</exception>
    public static int VersionToVersionCode(string version)
    {
        var parts = version.ToParsedArray('.', int.Parse);
        return parts.GetOrDefault(0) * 1_000_000 + parts.GetOrDefault(1) * 1_000 + parts.GetOrDefault(2);
    }

    public static string VersionCodeToVersion(int version_code) =>
        $"{version_code / 1_000_000}.{version_code % 1_000_000 / 1_000}.{version_code % 1_000}";

    /// <summary>For separators of one character.</summary>
    public static string FormatList(IEnumerable list, string seperator = ",")
    {
        var text = string.Concat(list.Cast<object?>().Select(item => item + seperator));
        return text.Length > 1 ? text[..^1] : text;
    }

    public static string FormatDictionary<TKey, TValue>(IEnumerable<KeyValuePair<TKey, TValue>> dict) => FormatList(dict.Select(pair => $"{pair.Key}={pair.Value}"));

    public static string FormatFacebookName(FacebookData data) => $"{data.first_name} {data.last_name}";

    public static string GetLogTime() => $"{Host.Current.Time.Now.LocalDateTime:H:mm:ss.ff}";

    /// <summary>Gives JSON back the characters that have a meaning of their own in socket messages.</summary>
    public static string ConvertJSONChars(string data) => data.Replace('~', ',').Replace('(', '{').Replace(')', '}');

    public static string ConvertCompressedJSONChars(string data) => ConvertJSONChars(GZipCompressor.DecompressString(data));

    /// <summary>
    /// The JSON of a table message's extra data. Packed data are left as they unpack, since their texts may hold parentheses.
    /// Plain data can only travel with parentheses for braces, which are turned back.
    /// </summary>
    public static string UnpackExtraData(string data) => data.StartsWith('(') ? ConvertJSONChars(data) : GZipCompressor.DecompressString(data);

    private static string WithSprite(string amount, int spriteIndex, bool addSpace, bool toTheLeft)
    {
        var (tag, gap) = ($"<sprite={spriteIndex}>", addSpace ? " " : "");
        return toTheLeft ? tag + gap + amount : amount + gap + tag;
    }
}
