using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.controllers;
using cardGames.models;
using common;
using common.controllers;
using common.ims.model;
using common.models;
using Engine.Tests;
using rummy.models;
using Velmora.Bits.Minigame;

namespace Client.Tests;

/// <summary>Claims against a scripted server, and the three ways in which goods are credited.</summary>
public sealed class ClaimTests : IDisposable
{
    private const string EveryKind = """
        [{"gTe":"C","quy":900},{"gTe":"I","id":12},{"gTe":"V","vId":"v","vae":500,"quy":2},{"gTe":"T","id":1,"quy":4},{"gTe":"T","id":1,"quy":4},
         {"gTe":"G","id":1,"quy":15},{"gTe":"K","id":1,"quy":2},{"gTe":"K","id":2,"quy":3},{"gTe":"PH","quy":1},{"gTe":"AR","quy":7},{"gTe":"BF","id":"Hug"}]
        """;

    private readonly LoopbackServer server;
    private readonly TestWorld world = new();
    private readonly TestGame game;
    private string members = """ "sts":"F" """;

    public ClaimTests()
    {
        server = new(call => call.Answer($$$"""{"{{{Path.GetFileName(call.Path.Split('?')[0])}}}":{{{{members}}}}}"""));
        game = world.Join(server);
        Store.SetUser(new RummyUser());
    }

    private static BonusController Bonuses => BonusController.Instance;

    private static ModelManager Store => ModelManager.Instance;

    public void Dispose()
    {
        using (server)
            world.Dispose();
    }

    [Theory]
    [InlineData("purchase")]
    [InlineData("claim")]
    [InlineData("message")]
    public void EachWayCreditsTheGoodsOnceAndTakesTheServersBalance(string way)
    {
        var miniGame = MiniGameModel.Instance;
        miniGame.MainCurrencyMaxCapacity = 6;
        members = $$""" "sts":"S","cBe":5000000000,"rGs":{{EveryKind}},"bAd":{"bTe":5,"rGs":{{EveryKind}}} """;
        if (way == "purchase")
        {
            var goods = CardGamesCommManager.Parser.ParseGoodsList(JsonNode.Parse(EveryKind)!.AsArray());
            CashierController.Instance.OnPurchaseCompleted(new("1") { Result = new(5_000_000_000, goods, Cashier: null) });
        }
        else
        {
            Assert.True(way == "claim" ? Claim(Bonus.BonusTypes.GeneralBonus) : ClaimZone("L1"));
        }
        var vouchers = Store.Vouchers.Single().Count;
        Assert.Equal(
            (5_000_000_000, 2, 6, 15),
            (Store.GetUser()!.GetCoins(), vouchers, miniGame.MainCurrency.balance, miniGame.SecondaryItemCurrency.balance));
        Assert.True(Store.Inventory.HasItem("12"));
    }

    [Fact]
    public void ATimedBonusIsUpdatedBeforeItsCallerAndTheListenersHear()
    {
        var daily = new DailyBonus { IsEntitled = true };
        var hourly = new HourlyBonus { IsEntitled = true };
        Store.Bonuses = [daily, hourly];
        var seen = new List<string>();
        Bonuses.BonusClaimed += () => seen.Add("claimed");
        members = """ "sts":"S","cBe":7,"bAd":{"bTe":12,"nSIl":600,"nSp":3} """;
        foreach (var type in new[] { Bonus.BonusTypes.Daily, Bonus.BonusTypes.Hourly })
        {
            Bonuses.ClaimBonus(type, claimedDelegate: (_, _) => seen.Add($"{daily.Interval} {daily.NextStep} {daily.IsEntitled}, {hourly.Interval} {hourly.IsEntitled}"));
            world.RunUntil(() => seen.Count == (type == Bonus.BonusTypes.Daily ? 2 : 4));
        }
        Assert.Equal(["600 3 False, 0 True", "claimed", "600 3 False, 600 True", "claimed"], seen);
    }

    [Fact]
    public void ARefusalIsExplainedUnlessTheCallerDoesThat()
    {
        const string Gone = "This bonus can no longer be collected.", Limit = "You reached the daily video limit.";
        var removals = 0;
        Bonuses.RemoveVideoBonus += () => removals++;
        Bonuses.BonusClaimed += () => Assert.Fail("Nothing was claimed.");
        (Func<bool> Claim, string? Message, int Removals)[] cases =
        [
            (() => Claim(Bonus.BonusTypes.RewardedVideoBonus, showErrorMessage: false), null, 0),
            (() => Claim(Bonus.BonusTypes.RewardedHourlyVideoBonus), Gone, 0),
            (() => Claim(Bonus.BonusTypes.RewardedVideoBonus), Limit, 1),
            (() => ClaimZone("L1"), Gone, 1),
            (() => ClaimZone("F5"), Limit, 2),
        ];
        foreach (var (claim, message, removed) in cases)
        {
            PopupManager.Instance.RemovePopups();
            Assert.Equal((false, message, removed), (claim(), (PopupManager.Instance.GetOpenPopup as MessagePopup)?.Message, removals));
        }
    }

    private bool Claim(Bonus.BonusTypes type, bool showErrorMessage = true) =>
        game.Ask<bool>(done => Bonuses.ClaimBonus(type, showErrorMessage: showErrorMessage, claimedDelegate: (success, _) => done(success)));

    private bool ClaimZone(string location) => game.Ask<bool>(done =>
        Bonuses.ClaimIMSBonus(new IMSInteractionZone { Id = "1", Location = location, Action = new(18, [new("gift", "", "")]) }, (success, _) => done(success)));
}
