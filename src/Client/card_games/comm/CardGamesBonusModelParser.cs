using System.Text.Json.Nodes;
using cardGames.models;
using common;
using common.models;
using common.utils;
using static common.models.Bonus;

namespace cardGames.comm;

/// <summary>Reads the bonuses that the server offers.</summary>
public abstract class CardGamesBonusModelParser
{
    protected abstract User CreateUser();

    /// <returns>None for a kind that is not in the list of offers.</returns>
    public Bonus? ParseBonus(JsonNode? json)
    {
        Bonus? bonus = (BonusTypes)json.Int("bTe") switch
        {
            BonusTypes.Hourly => ParseHourlyBonus(json),
            BonusTypes.FacebookConnect => ParseFacebookBonus(json),
            BonusTypes.GeneralBonus => ParseGeneralBonus(json),
            BonusTypes.Gift => ParseGiftBonus(json),
            BonusTypes.Invite => ParseInviteBonus(json),
            BonusTypes.RateUs => ParseRateUsBonus(json),
            BonusTypes.Daily => ParseDailyBonus(json),
            BonusTypes.Redeem => ParseRedeemBonus(json),
            (BonusTypes.RewardedVideoBonus or BonusTypes.RewardedSlotVideoBonus or BonusTypes.RewardedHourlyVideoBonus
                or BonusTypes.RewardedVideoLevelUp or BonusTypes.RewardedVideoLoseInARow) and var type => ParseRewardedVideoBonus(json, type),
            _ => null,
        };
        if (bonus == null)
            return null;
        if (json.Array("rGs") is { Count: > 0 } goods)
            bonus.IMSGoodsListValue = CardGamesCommManager.Parser.ParseGoodsList(goods);
        else
            bonus.IMSGoodsListValue.Coins.AddRange(Coins(json));
        bonus.IsEntitled = json.Flag("iEd");
        return bonus;
    }

    public HourlyBonus ParseHourlyBonus(JsonNode? json) => new() { Interval = json.Int("nSIl") };

    public DailyBonus ParseDailyBonus(JsonNode? json) => new()
    {
        Interval = json.Int("nSIl"),
        Steps = json.Int("nSe"),
        NextStep = json.Int("nSp"),
        Pay_table = [.. Coins(json)],
        ConsecutiveDaysFactor = [.. json.Member("eCf").Ints("cDBs")],
        FriendsFactor = [.. json.Member("eCf").Ints("fBs")],
    };

    public GeneralBonus ParseGeneralBonus(JsonNode? json)
    {
        var bonus = new GeneralBonus { Token = json.TextOrNull("bTn") };
        if (json.Member("cGs") is not JsonArray)
            bonus.IMSGoodsListValue.Coins.Add(json.Long("cGs"));
        return bonus;
    }

    public InviteBonus ParseInviteBonus(JsonNode? json) => new()
    {
        GoodsList = CardGamesCommManager.Parser.ParseGoodsList(json.Array("gLt")),
        Inviters = [.. json.Array("eUD").Select(ParseInviter)],
    };

    public RateUsBonus ParseRateUsBonus(JsonNode? json) => new() { IMSGoodsListValue = new() { Coins = [.. Coins(json)] } };

    public RedeemBonus ParseRedeemBonus(JsonNode? json) => new() { IMSGoodsListValue = new() { Coins = [.. Coins(json)] } };

    public GiftBonus ParseGiftBonus(JsonNode? json) => new();

    public FacebookBonus ParseFacebookBonus(JsonNode? json) => new();

    public RewardedVideoBonus ParseRewardedVideoBonus(JsonNode? json, BonusTypes type) => new(type);

    public CollectibleBonus ParseCollectibleBonus(JsonNode? json, BonusTypes type, int subType) => new(type, subType);

    /// <summary>The second number of a range like "3-10"; 0 for a single place.</summary>
    public int parseLowestPlace(string range) => range.Replace("\"", "").Split('-') is [_, var lowest] ? lowest.ToIntOrDefault(0) : 0;

    /// <summary>Only some kinds have a list of amounts.</summary>
    private static IEnumerable<long> Coins(JsonNode? json) => json.Member("cGs") is JsonArray amounts ? amounts.Select(amount => (long)amount.AsDouble()) : [];

    private User ParseInviter(JsonNode? json)
    {
        var user = CreateUser();
        user.SetID(json.Int("uky"));
        user.SetMAvatar(MAvatarController.Instance.DeserializeAvatarData(json.Member("avr"), isBot: false, level: 0));
        return user;
    }
}
