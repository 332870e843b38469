using System.Globalization;

namespace common.controllers;

/// <summary>The place of each input in the conversion value, as a digit of base 4.</summary>
public struct ConversionImportanceData
{
    public int Paying;
    public int Retention;
    public int Levels;
}

// The conversion value: six bits that sum up a player's spending, return and level, for platforms that pass on nothing more.
public partial class TrackingManager
{
    private const string LevelEvent = "Reached_level_";
    private const int Thresholds = 3;
    private const int LargestConversionValue = 63;

    private float totalPurchases;
    private int level;
    private int retention;

    /// <summary>The events for a player who comes back one, two and three days after his first.</summary>
    public static IReadOnlyList<string> ReturnEvents { get; } = ["Second_day_user", "Third_day_user", "Fourth_day_user"];

    public void InitConversionTracking(float totalDeposits, int level)
    {
        totalPurchases = totalDeposits;
        this.level = level;
    }

    /// <summary>Takes retention or level from the name of an attribution event. Other names change nothing.</summary>
    public void ParseConversionEvent(string eventName)
    {
        if (ReturnEvents.ToList().IndexOf(eventName) is >= 0 and var index)
            retention = index + 1;
        else if (eventName.StartsWith(LevelEvent, StringComparison.Ordinal) && int.TryParse(eventName.Split('_')[^1], out var reached))
            level = reached;
    }

    /// <summary>Returns 0 if the digits don't fit into six bits.</summary>
    public int CalculateConversionValue()
    {
        var places = LocalDataController.instance.GetSerializedObject("ConversionImportance", new ConversionImportanceData());
        var value = Bucket("ConversionPaying", totalPurchases) * Math.Pow(4, places.Paying)
            + retention * Math.Pow(4, places.Retention)
            + Bucket("ConversionLevels", level) * Math.Pow(4, places.Levels);
        return value is >= 0 and < LargestConversionValue + 1 ? (int)value : 0;
    }

    /// <summary>Returns the index of the first threshold that the amount doesn't exceed, or 3. A missing or unreadable threshold is never exceeded.</summary>
    private static int Bucket(string setting, float amount)
    {
        var thresholds = LocalDataController.instance.GetSetting(setting, "").Trim('[', ']');
        LoggerController.Write($"{setting}: {thresholds}");
        return thresholds.Split(',').Take(Thresholds)
            .TakeWhile(text => float.TryParse(text, CultureInfo.InvariantCulture, out var threshold) && amount > threshold).Count();
    }
}
