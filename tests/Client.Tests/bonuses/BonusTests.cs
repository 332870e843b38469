using System.Text.Json.Nodes;
using cardGames.comm;
using common;
using common.comm;
using common.models;

namespace Client.Tests;

public sealed class BonusTests : IDisposable
{
    private readonly GameRun run = new();

    public void Dispose() => run.Dispose();

    private static Bonus? Parse(string json) => CardGamesCommManager.Instance.GetBonusModelParser().ParseBonus(JsonNode.Parse(json));

    [Theory]
    [InlineData("""{"bTe":11,"cGs":[500]}""", "RateUsBonus RateUs coins 500 500")]
    [InlineData("""{"bTe":5,"cGs":5000000000,"bTn":"t","iEd":1}""", "GeneralBonus GeneralBonus coins 5000000000 entitled")]
    [InlineData("""{"bTe":1,"cGs":[5000000000]}""", "HourlyBonus Hourly coins 5000000000")]
    [InlineData("""{"bTe":5}""", "GeneralBonus GeneralBonus coins 0")]
    [InlineData("""{"bTe":5,"rGs":[{"gTe":"I","id":9}]}""", "GeneralBonus GeneralBonus items 9")]
    [InlineData("""{"bTe":20,"cGs":null}""", "RewardedVideoBonus RewardedHourlyVideoBonus ")]
    [InlineData("""{"bTe":4,"cGs":[7]}""", "FacebookBonus FacebookConnect coins 7")]
    [InlineData("""{"bTe":3}""", null)]
    [InlineData("""{}""", null)]
    public void AnOfferedBonusIsReadByItsType(string json, string? expected)
    {
        var bonus = Parse(json);
        Assert.Equal(expected, bonus == null ? null : $"{bonus.GetType().Name} {bonus.Type} {bonus.IMSGoodsListValue.Describe()}{(bonus.IsEntitled ? " entitled" : "")}");
    }

    [Fact]
    public void ADailyBonusComesAgainAfterItsInterval()
    {
        var daily = (DailyBonus)Parse("""{"bTe":12,"nSIl":3600,"nSe":7,"nSp":2,"cGs":[100,200,300],"eCf":{"cDBs":[1,2],"fBs":[5]},"iEd":1}""")!;
        Assert.Equal("100 200 300|1 2|5", $"{daily.Pay_table.Join(" ")}|{daily.ConsecutiveDaysFactor.Join(" ")}|{daily.FriendsFactor.Join(" ")}");
        Assert.Equal((7, 2, run.Host.Now.UtcDateTime.AddHours(1)), (daily.Steps, daily.NextStep, daily.NextBonusTime));
        Assert.Equal(Parse("""{"bTe":1,"nSIl":5}"""), Parse("""{"bTe":1}"""));
        Assert.NotEqual(Parse("""{"bTe":1}"""), daily);
    }

    [Fact]
    public void AnInvitationShowsWhoCame()
    {
        var invite = (InviteBonus)Parse("""{"bTe":10,"gLt":[{"gTe":"C","quy":50}],"eUD":[{"uky":7,"avr":{"n":"Ann","me":1,"d":"1|0|2||h|f|o|||"}},{"uky":8}]}""")!;
        Assert.Equal(["7 Ann", "8 "], invite.Inviters.Select(user => $"{user.GetID()} {user.Nickname}"));
        Assert.Equal("coins 50", invite.GoodsList.Describe());
    }

    [Theory]
    [InlineData("""{"bTe":1,"cGs":5000000000}""", "coins 5000000000")]
    [InlineData("""{"bTe":1,"cGs":250,"rGs":[{"gTe":"C","quy":40}]}""", "coins 40 250")]
    public void AnAwardsOwnCoinsComeBeforeTheOldKey(string json, string goods) =>
        Assert.Equal(goods, BonusModelParser.ParseBonusAwarded(JsonNode.Parse(json)).GoodsList.Describe());
}
