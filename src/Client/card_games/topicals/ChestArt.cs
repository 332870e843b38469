namespace cardGames.topicals;

/// <summary>The pictures of the five kinds of chests that timed events have, from plain to precious.</summary>
public static class ChestArt
{
    private static readonly string[] materials = ["wood", "copper", "silver", "gold", "royal"];

    public static int Kinds => materials.Length;

    /// <param name="kind">From 1.</param>
    public static string Closed(int kind) => $"chest-{materials[kind - 1]}-closed";

    /// <param name="kind">From 1.</param>
    public static string Ready(int kind) => $"chest-{materials[kind - 1]}-ready";

    /// <param name="kind">From 1.</param>
    public static string Open(int kind) => $"chest-{materials[kind - 1]}-open";
}
