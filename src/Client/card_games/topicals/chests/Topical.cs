using common.ims.model;
using common.models;
using rummy.models;

namespace cardGames.topicals.models;

/// <summary>
/// A timed event in which keys open one chest after another, and hearts fill a bar with prizes of its own. The server decides every
/// balance, threshold and chest.
/// </summary>
public class Topical
{
    public Topical() { }

    /// <summary>Takes over another event without its hearts and its table's felt. Both share the list of chest kinds.</summary>
    public Topical(Topical t) : this(t, t.LobbyDefilterData) { }

    protected Topical(Topical t, List<RummyTopicalLobbyDefilterData> filters)
    {
        TopicalId = t.TopicalId;
        TopicalPoints = t.TopicalPoints;
        CurrentStageThreshold = t.CurrentStageThreshold;
        ActiveLootBox = t.ActiveLootBox;
        PossibleLootBoxes = t.PossibleLootBoxes;
        TopicalThemeBundleAddr = t.TopicalThemeBundleAddr;
        TopicalPopupBundleAddr = t.TopicalPopupBundleAddr;
        EndDate = t.EndDate;
        LobbyDefilterData = filters;
    }

    public int TopicalId { get; set; }

    /// <summary>The keys that have been collected for the current chest.</summary>
    public long TopicalPoints { get; set; }

    /// <summary>The keys that open the current chest; 0 if it is free.</summary>
    public long CurrentStageThreshold { get; set; }

    public LootBox? ActiveLootBox { get; set; }

    /// <summary>The kinds of chests; the one with the id 1 comes first.</summary>
    public List<LootBox> PossibleLootBoxes { get; set; } = [];

    public string TopicalThemeBundleAddr { get; set; } = "";

    public string TopicalPopupBundleAddr { get; set; } = "";

    /// <summary>In seconds since 1970.</summary>
    public long EndDate { get; set; }

    /// <summary>The prizes along the bar of hearts, by their ids.</summary>
    public List<TopicalProgressCheckpoint> ProgressCheckpoints { get; set; } = [];

    /// <summary>The hearts.</summary>
    public long TopicalProgressBarBalance { get; set; }

    /// <summary>The felt of tables that are opened from the event; empty for their own.</summary>
    public string TopicalTableTheme { get; set; } = "";

    /// <summary>The tables that count, and what earns keys there.</summary>
    public List<RummyTopicalLobbyDefilterData> LobbyDefilterData { get; set; } = [];

    /// <summary>Above 1 if there are more keys than the chest needs.</summary>
    public float ProgressFraction => CurrentStageThreshold == 0 ? 1 : (float)TopicalPoints / CurrentStageThreshold;
}

/// <param name="ID">Is sent when the prize is collected.</param>
/// <param name="Threshold">The hearts at which it is reached.</param>
public sealed record TopicalProgressCheckpoint(int ID, int Threshold, TopicalProgressCheckpoint.CheckpointStatus Status, IMSGoodsList GoodsList)
{
    /// <summary>Awarded: the prize is collected. Progress: not reached yet. Completed: the prize waits.</summary>
    public enum CheckpointStatus { Awarded, Progress, Completed }

    public CheckpointStatus Status { get; set; } = Status;
}
