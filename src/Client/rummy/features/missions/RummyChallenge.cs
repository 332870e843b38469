using cardGames.models;
using common.ims.model;
using static cardGames.MissionController;
using static rummy.controllers.RummyMissionController;

namespace rummy.models;

public sealed class RummyChallenge : Challenge
{
    public RummyChallenge() { }

    public RummyChallenge(RummyChallenge source) : this(source, source.Type, source.TableFilterData) { }

    public RummyChallenge(Challenge parsed, ChallengeType type, RummyTableFilterData filter) : base(parsed)
    {
        Type = type;
        TableFilterData = filter;
    }

    /// <summary>For an update: the task itself comes with <see cref="CopyStaticData"/>.</summary>
    public RummyChallenge(int order, int progress, int prize, ChallengeStatus status, IMSGoodsList goods) : base(order, progress, prize, status, goods) { }

    public RummyChallenge(ChallengeType type, ChallengeStatus status, int[] thresholds, int order, int prize, int swapsLeft, int bet, BetOperator betOperator,
        IMSGoodsList? goods, int progress, bool super) : base(status, thresholds, order, prize, swapsLeft, bet, betOperator, goods, progress, super) => Type = type;

    /// <summary>What is to be done.</summary>
    public ChallengeType Type { get; set; }

    /// <summary>The tables that count.</summary>
    public RummyTableFilterData TableFilterData { get; set; } = new();

    public override int TotalProgress => Thresholds.FirstOrDefault();

    public override void CopyStaticData(Challenge org_challenge)
    {
        base.CopyStaticData(org_challenge);
        if (org_challenge is not RummyChallenge other)
            return;
        Type = other.Type;
        TableFilterData = other.TableFilterData;
    }
}
