using cardGames.models;

namespace rummy.models;

/// <summary>A match of the lobby as the table and its views see it.</summary>
public interface IRummyMatch
{
    Variant Variant { get; set; }

    SubVariant SubVariant { get; set; }

    GameType GameType { get; set; }

    TableType GetTableType();

    WinType WinType { get; set; }

    /// <summary>The points to reach.</summary>
    int Target { get; set; }

    int TableID { get; }

    int NumOfRounds { get; set; }

    bool IsKavrelsMatch { get; }

    bool IsClassicC4P { get; }

    World? World { get; }

    bool IsKalooki();
}
