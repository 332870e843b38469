namespace LocalServer;

/// <summary>The values are the numbers by which a login names its brand.</summary>
public enum Brand { Kavrels = 1, Brisko = 2, Tessora = 7 }

public static class Brands
{
    /// <summary>An unknown number counts as the first brand.</summary>
    public static Brand ByNumber(int number) => Enum.IsDefined((Brand)number) ? (Brand)number : Brand.Kavrels;

    /// <summary>The letter of the brand's own game.</summary>
    public static string Game(this Brand brand) => brand switch
    {
        Brand.Brisko => "C",
        Brand.Tessora => "T",
        _ => "G",
    };
}
