namespace platform;

/// <summary>The links by which one of the maker's games starts another.</summary>
public static class AppLinks
{
    private static readonly string[] brands = ["kavrels", "brisko", "tessora"];

    public static string Of(string brand) => "rummy://" + brand.ToLowerInvariant();

    /// <summary>Starts the other game if the link is exactly one of the three. Nothing of the link itself reaches the system.</summary>
    /// <returns>False for any other link, and where the program can't start another game.</returns>
    public static bool TryOpen(string link)
    {
        if (Array.Find(brands, brand => Of(brand) == link) is not { } linked || Platform.Current.SwitchToBrand is not { } switchTo)
            return false;
        switchTo(linked);
        return true;
    }
}
