using cardGames.models.contests;
using common.comm;
using common.ims.model;
using common.models;

namespace cardGames.models;

/// <summary>What a match has brought the player.</summary>
public class EndGameExtraData
{
    public const long NoBalance = -1;

    public IMSGoodsList ImsgoodsList { get; set; } = new();

    public long CoinsPayout { get; init; }

    public long XpPayout { get; init; }

    /// <summary>Null when the answer told none: the old balance holds then.</summary>
    public CoinBalance? NewCoinsBalance { get; init; }

    /// <summary><see cref="NoBalance"/> when the answer told none.</summary>
    public long NewXpBalance { get; init; } = NoBalance;

    /// <summary>For points, where a table pays for them.</summary>
    public long AdditionalPayout { get; set; }

    /// <summary>None unless the player has reached a new level.</summary>
    public LevelData? LevelData { get; init; }

    public MissionEndGameExtraData? MissionUpdate { get; init; }

    public Cashier? Cashier { get; init; }

    /// <summary>The contest whose leaderboard has changed.</summary>
    public Contest? Contest { get; set; }

    /// <summary>None unless the opponent was a friend.</summary>
    public Command.PWF_FriendsStats? PwfFriendsStats { get; set; }

    /// <summary>Leaving would have cost more than the player had.</summary>
    public bool IsPenaltyGreaterThanBalance { get; set; }

    public float QuitMultiplier { get; set; }

    public long KavrelsTotalLoss { get; set; }

    public long QuitPenalty { get; set; }
}
