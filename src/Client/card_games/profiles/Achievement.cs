namespace common.models;

public enum AchievementType { OneTime, Accumulative, InternalAccum }

/// <summary>Something to reach in the game, with its ids at the outside services that list it.</summary>
public sealed class Achievement(
    int group_id, int id, string name, string description, int coins, AchievementType type, int total, string fb_id, string apple_id, string google_id)
{
    public int Group_id => group_id;

    public int Id => id;

    public string Name => name;

    public string Description => description;

    /// <summary>The reward.</summary>
    public int Coins => coins;

    public AchievementType AC_Type => type;

    /// <summary>The count at which it is completed.</summary>
    public int Total => total;

    public int Counter { get; set; }

    public string Fb_id => fb_id;

    public string Google_id => google_id;

    public string Apple_id => apple_id;

    public bool IsCompleted => Counter >= Total;

    public void IncCounter(int delta) => Counter += delta;

    public void PrintMe()
    {
        LoggerController.Write("print me in achievemebnt manager name:" + Name);
        LoggerController.Write("print me in achievemebnt manager counter:" + Counter);
    }
}
