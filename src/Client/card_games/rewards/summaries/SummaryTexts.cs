namespace cardGames.views;

internal static class SummaryTexts
{
    /// <summary>Stands before an amount that was won.</summary>
    public const string Gold = "<material=Fira_Bold_Gold> <color=white>";

    /// <summary>A loss of nothing has no minus.</summary>
    public static string SignOfLoss(long coins) => coins >= 1 ? "-" : "";
}
