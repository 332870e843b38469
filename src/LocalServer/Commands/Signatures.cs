using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace LocalServer;

/// <summary>Checks the digest of signed requests: over the bytes that came, the brand's constant and the time of sending.</summary>
public static class Signatures
{
    private static readonly Dictionary<int, byte[]> constants = ReadConstants();

    public static bool IsGenuine(Brand brand, byte[] body, string? utp, string? digest)
    {
        if (utp == null || digest == null || !constants.TryGetValue((int)brand, out var constant))
            return false;
        var expected = Convert.ToBase64String(SHA1.HashData([.. body, .. constant, .. Encoding.ASCII.GetBytes(utp)]));
        return CryptographicOperations.FixedTimeEquals(Encoding.ASCII.GetBytes(expected), Encoding.ASCII.GetBytes(digest));
    }

    // The program carries its application data with it; the server reads the same file.
    private static Dictionary<int, byte[]> ReadConstants()
    {
        using var stream = typeof(rummy.Game).Assembly.GetManifestResourceStream("AppData.json")!;
        using var document = JsonDocument.Parse(stream);
        return document.RootElement.EnumerateObject().ToDictionary(
            brand => brand.Value.GetProperty("DBParameter").GetInt32(),
            brand => Encoding.ASCII.GetBytes(brand.Value.GetProperty("SigningConstant").GetString()!));
    }
}
