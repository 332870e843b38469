using cardGames.models;

namespace rummy.models;

public sealed class RummyChallenge : Challenge
{
    /// <summary>What is to be done.</summary>
    public int Type { get; set; }

    /// <summary>The tables that count.</summary>
    public RummyTableFilterData TableFilterData { get; set; } = new();

    public override int TotalProgress => Thresholds.FirstOrDefault();

    public override void CopyStaticData(Challenge org_challenge)
    {
        base.CopyStaticData(org_challenge);
        if (org_challenge is RummyChallenge other)
            (Type, TableFilterData) = (other.Type, other.TableFilterData);
    }
}
