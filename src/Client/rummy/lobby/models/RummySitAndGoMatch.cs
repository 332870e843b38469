using System.Globalization;
using cardGames.models;

namespace rummy.models;

public class RummySitAndGoMatch : SingleMatch, IRummyMatch
{
    public enum OptInType { Disabled, ClientDefined, Enabled }

    public SubVariant SubVariant { get; set; }

    public Variant Variant { get; set; }

    public GameType GameType { get; set; }

    public WinType WinType { get; set; }

    public int Target { get; set; }

    public int NumOfRounds { get; set; }

    public OptInType OptIn { get; set; }

    /// <summary>The path of the felt that a quest or an event lays on this table, in place of the table's own; empty for none.</summary>
    public string OverideTableGraphic { get; set; } = "";

    public int TableID => int.Parse(GetID() ?? "", CultureInfo.InvariantCulture);

    /// <summary>True for the last round, and for each that follows because the one before it had no winner. Matches to a number of points have none.</summary>
    public bool IsFinalRound(int round) => WinType != WinType.Points && round >= NumOfRounds;

    public TableType GetTableType() => TableType.SitAndGo;

    /// <summary>Kalooki40 isn't among them.</summary>
    public bool IsKalooki() => Variant is >= Variant.Kalooki51 and <= Variant.KalookiClassicJokers8;
}
