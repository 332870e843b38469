/*
 * Checks the mini-game's client-side state without a server: revival costs, change events, the
 * cool-down and the goods that steer a dish. Tests that need a clock or the shared model instance
 * create a headless host first, the others build their objects directly.
 */
using Engine;
using Velmora.Bits.Goods.Models;
using Velmora.Bits.Minigame;

namespace Client.Tests;

public sealed class MiniGameModelTests
{
    /// <summary>
    /// The cost's place in the list is its length less the revives left: 3 left gives place 0 and
    /// costs 5, 1 left gives place 2 and costs 20. With 4 or 0 left the place is outside the list
    /// and the answer is -1.
    /// </summary>
    [Fact]
    public void EachReviveHasItsOwnCost() =>
        Assert.Equal([-1, 5, 10, 20, -1], new[] { 4, 3, 2, 1, 0 }.Select(left => new MiniGameModel { ReviveCostList = [5, 10, 20], RevivesLeft = left }.GetRevivalCost()));

    [Fact]
    public void ListenersSeeTheNewValuesAndAFeeStaysUntilAnotherIsGiven()
    {
        using var host = new HeadlessHost();
        var model = MiniGameModel.Instance;
        var heard = new List<string>();
        model.onCurrencyAmountChanged += () => heard.Add($"{model.currencyAmount} tickets pay {model.indicatorCount}");
        model.onItemCurrecyBalanceChanged += gems => heard.Add($"{gems} gems suffice: {model.SecondaryItemCurrency.isSufficientBalance}");
        // The listener reads MaxStageReached, so the model must raise it before it sends the
        // event. Going back from 3 to 2 leaves the best at 3.
        model.onCurrentStageChanged += stage => heard.Add($"stage {stage}, best {model.MaxStageReached}");
        model.SetTickets(0);
        model.UpdateMainCurrencyBalance(1);
        model.UpdateItemCurrencyBalance(2, entryFee: 5);
        model.AddToItemCurrency(2);
        model.AddToItemCurrency(1);
        model.AddToCurrentStage(3);
        model.AddToCurrentStage(-1);
        Assert.Equal(
            ["0 tickets pay 0", "1 tickets pay 1", "2 gems suffice: False", "4 gems suffice: False", "5 gems suffice: True", "stage 3, best 3", "stage 2, best 3"], heard);
    }

    [Fact]
    public void ACoolDownEndsOnTimeAlsoAfter2038()
    {
        // In 2040 Unix time is above 2.2 billion seconds, more than a signed 32-bit number holds.
        // The end itself no longer counts as cool-down, so one step of a second is enough.
        using var host = new HeadlessHost { Now = new(2040, 1, 1, 0, 0, 0, TimeSpan.Zero) };
        var model = new MiniGameModel { CooldownEndDate = host.Now.ToUnixTimeSeconds() + 1 };
        Assert.True(model.IsInCoolDown());
        host.Step(1);
        Assert.False(model.IsInCoolDown());
    }

    [Fact]
    public void OnlyTheFirstGoodOfABoxSteersTheGame()
    {
        Assert.True(new VelmoraGoodsList { Goods = { new GoodFake(1, 40), new GoodCoins(5, 0) } }.IsFakeFailItem());
        Assert.False(new VelmoraGoodsList { Goods = { new GoodCoins(5, 40), new GoodFake(1, 40) } }.IsFakeFailItem());
        Assert.False(new VelmoraGoodsList().IsFakeItem());
    }
}
