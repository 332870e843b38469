using common;
using common.ims.model;
using static cardGames.MissionController;

namespace cardGames.models;

/// <summary>One task of a mission.</summary>
public abstract class Challenge
{
    protected Challenge() { }

    protected Challenge(Challenge source) : this(source.Status, source.Thresholds, source.Order, source.Prize, source.Swap_left, source.Bet, source.Bet_operator,
        source.GoodsList, source.Progress, source.IsSuper)
    { }

    protected Challenge(int order, int progress, int prize, ChallengeStatus status, IMSGoodsList goods)
        : this(status, thresholds: [], order, prize, swapsLeft: 0, bet: 0, BetOperator.Max, goods, progress, super: false) =>
        LoggerController.Write($"Challenge update received: Progress: {progress} order: {order} status: {status}");

    protected Challenge(ChallengeStatus status, int[] thresholds, int order, int prize, int swapsLeft, int bet, BetOperator betOperator,
        IMSGoodsList? goods, int progress, bool super)
    {
        Status = status;
        Thresholds = thresholds;
        Order = order;
        Prize = prize;
        Swap_left = swapsLeft;
        Bet = bet;
        Bet_operator = betOperator;
        GoodsList = goods;
        Progress = progress;
        IsSuper = super;
    }

    /// <summary>What to reach: the count first.</summary>
    public int[] Thresholds { get; set; } = [];

    /// <summary>The number in its mission, as the server counts.</summary>
    public int Order { get; set; }

    public int Progress { get; set; }

    public abstract int TotalProgress { get; }

    public ChallengeStatus Status { get; set; }

    public int Bet { get; set; }

    public BetOperator Bet_operator { get; set; }

    /// <summary>In coins.</summary>
    public int Prize { get; set; }

    public IMSGoodsList? GoodsList { get; set; }

    /// <summary>How often the player can still exchange it for another.</summary>
    public int Swap_left { get; set; }

    public bool IsSuper { get; set; }

    /// <summary>A purchase has moved it on, and the player has not seen its stamp yet.</summary>
    public bool ShowStamp { get; set; }

    /// <summary>Takes over the task itself, not how far the player has come.</summary>
    public virtual void CopyStaticData(Challenge org_challenge)
    {
        Thresholds = org_challenge.Thresholds;
        Swap_left = org_challenge.Swap_left;
        Bet = org_challenge.Bet;
        Bet_operator = org_challenge.Bet_operator;
        Prize = org_challenge.Prize;
        GoodsList = org_challenge.GoodsList;
    }
}
