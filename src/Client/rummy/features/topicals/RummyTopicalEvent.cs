using common;

namespace rummy.models;

/// <summary>Something that happens at a table and earns points of the timed event.</summary>
/// <param name="Value">The amount that lists show.</param>
/// <param name="ItemsReward">The amount that an award gives.</param>
public sealed record RummyTopicalEvent(int ID, int Value, int ItemsReward)
{
    public enum TopicalEventId
    {
        NONE, PICK_UP, KAVRELS, KNOCK, GIN, PICK_UP_BRISKO, KAVRELS_BRISKO, GOING_OUT, RUMMY, PICK_UP_TESSORA, KAVRELS_TESSORA, GOING_OUT_TESSORA, RUMMY_TESSORA,
    }

    public bool IsKavrels => (TopicalEventId)ID is TopicalEventId.KAVRELS or TopicalEventId.KAVRELS_BRISKO or TopicalEventId.KAVRELS_TESSORA;

    /// <summary>The event's name for players; empty for an unknown id.</summary>
    public override string ToString()
    {
        var name = (TopicalEventId)ID switch
        {
            TopicalEventId.PICK_UP or TopicalEventId.PICK_UP_BRISKO or TopicalEventId.PICK_UP_TESSORA => "Opponent pick up",
            TopicalEventId.KNOCK => "Knock",
            TopicalEventId.GIN => "Gin",
            TopicalEventId.GOING_OUT => "Going Out",
            TopicalEventId.RUMMY => "Rummy",
            TopicalEventId.GOING_OUT_TESSORA => "Win",
            TopicalEventId.RUMMY_TESSORA => "Super Win",
            _ => IsKavrels ? "Kavrels" : "",
        };
        if (name == "")
            LoggerController.Warning($"TOPICAL EVENT ID {(TopicalEventId)ID} DOESN'T EXIST");
        return name;
    }
}
