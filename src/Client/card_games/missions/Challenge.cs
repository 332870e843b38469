using common.ims.model;

namespace cardGames.models;

/// <summary>One task of a mission.</summary>
public abstract class Challenge
{
    /// <summary>What to reach: the count first.</summary>
    public int[] Thresholds { get; set; } = [];

    /// <summary>The number in its mission, as the server counts.</summary>
    public int Order { get; set; }

    public int Progress { get; set; }

    public abstract int TotalProgress { get; }

    public MissionController.ChallengeStatus Status { get; set; }

    public int Bet { get; set; }

    public MissionController.BetOperator Bet_operator { get; set; }

    /// <summary>In coins.</summary>
    public int Prize { get; set; }

    public IMSGoodsList? GoodsList { get; set; }

    /// <summary>How often the player can still exchange it for another.</summary>
    public int Swap_left { get; set; }

    public bool IsSuper { get; set; }

    /// <summary>The stamp has been shown already.</summary>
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
