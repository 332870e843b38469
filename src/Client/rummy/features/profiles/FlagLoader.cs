using common;

namespace rummy.views;

/// <summary>Names the pictures of the countries' flags.</summary>
public static class FlagLoader
{
    private static readonly string[] countries = ["BR", "US", "AU", "NZ", "CA", "GB", "BE", "AT", "DK", "FI", "FR", "DE", "IE", "IL", "IT", "LU", "NO", "ES", "SE", "CH", "AE"];

    /// <returns>Null for "ZZ", which stands for an unknown country, and for a code without a flag.</returns>
    public static string? GetFlag(string countryCode)
    {
        if (countries.Contains(countryCode))
            return "flags/" + countryCode.ToLowerInvariant();
        if (countryCode != "ZZ")
            LoggerController.Error($"invalid country code {countryCode} tried to retrieve flag");
        return null;
    }
}
