namespace common;

public static class MultiAppManager
{
    /// <summary>The brands that share this program.</summary>
    public enum App { None, Kavrels, Brisko, Tessora }
}
