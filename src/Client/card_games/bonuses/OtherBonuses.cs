using common.ims.model;

namespace common.models;

public class GeneralBonus : Bonus
{
    public override BonusTypes Type => BonusTypes.GeneralBonus;

    /// <summary>What the server wants to see when the bonus is claimed.</summary>
    public string? Token { get; set; }
}

public sealed class FacebookBonus : GeneralBonus
{
    public override BonusTypes Type => BonusTypes.FacebookConnect;
}

public sealed class RateUsBonus : GeneralBonus
{
    public override BonusTypes Type => BonusTypes.RateUs;
}

public sealed class RedeemBonus : GeneralBonus
{
    public override BonusTypes Type => BonusTypes.Redeem;
}

public sealed class RewardedVideoBonus(Bonus.BonusTypes bonusType) : GeneralBonus
{
    public BonusTypes BonusType { get; set; } = bonusType;

    public override BonusTypes Type => BonusType;
}

public sealed class GiftBonus : Bonus
{
    public override BonusTypes Type => BonusTypes.Gift;
}

/// <summary>For friends who came by the player's invitation.</summary>
public sealed class InviteBonus : Bonus
{
    public override BonusTypes Type => BonusTypes.Invite;

    public List<CommonUser> Inviters { get; init; } = [];

    /// <summary>What each friend brings.</summary>
    public IMSGoodsList GoodsList { get; init; } = new();
}

/// <summary>For the things collected in one world.</summary>
public sealed class CollectibleBonus(Bonus.BonusTypes type, int subType) : Bonus
{
    public override BonusTypes Type => type;

    public string WorldId { get; set; } = subType.ToString();

    public override int SubType => WorldId.ToInt();
}
