using cardGames.controllers;
using cardGames.models;
using cardGames.views.screens;
using common;
using common.models;
using Engine;
using LocalServer;
using rummy;
using rummy.views.screens;

namespace Client.Tests;

public sealed class DailyPopupTests : BonusRun
{
    private const string Sack = "DailyBonusUIPopup";
    private const string Slot = "SlotPopup";

    private static string Claims => Target.Command("claimBonus");

    [Theory]
    [InlineData(Sack, "3 DAYS IN A ROW | 3000 | PRIZE | 20K | TOTAL | 23K")]
    [InlineData(Slot, "Win | 20,000 | Day 3 | 3,000 | 23,000")]
    public void ThePrizeIsTheServersAndAddsUpHoweverLateItComes(string form, string amounts)
    {
        Timed.WinningLine = 8;
        Game.ClaimDailyBonuses(days: 2);
        var before = ServersCoins;
        var popup = OpenAndPress(form, Fault.Delay(Claims, 5));
        Press(popup);
        popup.OnBackButtonClicked();
        World.Run(1);
        Popups.ShowMessagePopup("Above", AddMode.ShowAndKeep);
        World.Run(1);
        Popups.HidePopup();
        Await(() => popup.m_showVideo_button.Active);

        Assert.Contains(amounts, TextsOf(popup.Node));
        Assert.Equal((before + 23_000, before + 23_000), (ServersCoins, ShownCoins));
        if (popup is SlotPopup slot)
            Assert.Equal(["4", "5", "6"], slot.m_item_wheels.Select(wheel => wheel.m_icons[1].Art![^1..]).Order());
        Game.Press("CloseButton");
        Await(() => Popups.ActivePopupCount == 0);
        Assert.True(SoundsController.Instance.m_BG_Music_Source.IsPlaying);
    }

    [Fact]
    public void ASackThatIsCoveredAgainWhileItComesBackGoesOnToItsEnd()
    {
        var popup = OpenAndPress(Sack, Fault.Delay(Claims, .5));
        for (var cover = 0; cover < 2; cover++)
        {
            Popups.ShowMessagePopup("Above", AddMode.ShowAndKeep);
            World.Run(.7);
            Popups.HidePopup();
            World.RunUntil(() => Popups.GetOpenPopup == popup);
        }
        Await(() => popup.m_close_button.Active);
        Assert.Equal(ServersCoins, ShownCoins);
    }

    [Fact]
    public void APrizeThatAnotherAnswerHasBroughtStaysInTheBox()
    {
        var popup = OpenAndPress(Sack, Fault.Delay(Claims, 3, times: 1) with { After = true });
        World.Run(1);
        Game.Do(() => BonusController.Instance.ClaimBonus(Bonus.BonusTypes.Hourly));
        Await(() => ShownCoins == ServersCoins);
        while (!popup.m_close_button.Active)
        {
            World.Step();
            Assert.Equal(ServersCoins, ShownCoins);
        }
    }

    [Theory]
    [InlineData(Sack)]
    [InlineData(Slot)]
    public void AClaimThatFailsEndsInOneMessage(string form)
    {
        foreach (var number in new[] { Answers.NotThere, 802, 10101 })
        {
            var popup = OpenAndPress(form, Fault.Error(Claims, number, times: 1));
            Await(() => !popup.IsAlive());
            Assert.Single(Popups.m_popups.Node.AllBelow<MessagePopup>(), shown => shown.Message == "This bonus can no longer be collected.");
            Assert.True(SoundsController.Instance.m_BG_Music_Source.IsPlaying);
            ClosePopups();
        }
        Host.TakeErrors();
    }

    [Theory]
    [InlineData(Sack)]
    [InlineData(Slot)]
    public void APopupThatIsRemovedBeforeItsAnswerStillLeavesTheServersBalance(string form)
    {
        OpenAndPress(form, Fault.Delay(Claims, 1));
        ClosePopups();
        World.Run(1.2);
        Assert.Equal((true, ServersCoins), (ServersCoins > 25_000, ShownCoins));
        Assert.True(SoundsController.Instance.m_BG_Music_Source.IsPlaying);
    }

    [Theory]
    [InlineData(false, 5, 5)]
    [InlineData(false, 0, 0)]
    [InlineData(true, 0, 1)]
    [InlineData(true, 4, 5)]
    public void TheSlotLightsTheDayThatIsClaimed(bool hasFiveDays, int daysBefore, int place)
    {
        Timed.HasFiveDays = hasFiveDays;
        Game.MoveBonusClock(hours: 0);
        Game.ClaimDailyBonuses(daysBefore);
        var slot = (SlotPopup)OpenAndPress(Slot, fault: null);
        World.Run(.2);
        Assert.Equal(place, slot.m_days.Index().Single(day => day.Item.m_lit.Active).Index);
    }

    [Fact]
    public void ADayThatWasMissedWhileTheProgramRanIsShownAsTheFirst()
    {
        Timed.WinningLine = 0;
        Game.ClaimDailyBonuses(days: 3);
        World.Backend.Get<Bonuses>().MoveClock(new(PlayerId, Hours: 24));
        var popup = OpenAndPress(Sack, fault: null);
        World.Run(.2);
        Assert.Contains("1 DAY IN A ROW | 1000 | PRIZE | 500 | TOTAL | 1500", TextsOf(popup.Node));
    }

    [Fact]
    public void TheSlotsHandleWaitsForItsCountdown()
    {
        Game.Ask<bool>(done => BonusController.Instance.ClaimBonus(Bonus.BonusTypes.Daily, claimedDelegate: (success, _) => done(success)));
        ((DailyBonus)ModelManager.Instance.FindBonus(Bonus.BonusTypes.Daily, subType: 0)!).Interval = 3_726;
        var slot = (SlotPopup)OpenAndPress(Slot, fault: null);
        Assert.Equal(("Next Free 1:02:05", true), (slot.m_bonus_timer_text.Content, slot.m_close_button.Active));
        World.Step(3_726);
        Assert.Equal("Free Spin", slot.m_bonus_timer_text.Content);
    }

    [Fact]
    public void AMachineThatStillShowsItsPrizeAtMidnightSpinsAgainWithOnePress()
    {
        Game.Dispose();
        World.Skip(World.Now.Date.AddDays(1).AddMinutes(-2) - World.Now.DateTime);
        var game = World.Launch(SamplePlayer.Device, "brisko").RunToLobby();
        PopupManager.Instance.RemoveAllPopups();
        var first = (SlotPopup)RummyPopupManager.Instance.ShowDailyPopup(AddMode.ShowAndRemove, close_delegate: null);
        World.Run(.8);
        game.Press("Spin");
        Await(() => first.m_close_button.Active, seconds: 60);
        World.Skip(World.Now.Date.AddDays(1) - World.Now.DateTime);
        Await(() => first.m_bonus_timer_text.Content == "Free Spin", seconds: 2);
        var before = ServersCoins;
        game.Press("Spin");
        Await(() => ServersCoins > before, seconds: 5);
    }

    private static void Press(DailyPopupBase popup) => popup.Node.Find(popup is SlotPopup ? "Handle" : "Hold")!.Get<Button>()!.Click();

    private DailyPopupBase OpenAndPress(string form, Fault? fault)
    {
        var popup = Host.Templates.Find(form).Open<DailyPopupBase>(Popups.m_popups.Node);
        Popups.AddPopup(popup.Node, AddMode.ShowAndRemove);
        World.Run(.8);
        if (fault != null)
            World.Faults.Add(fault);
        Game.Press(popup is SlotPopup ? "Spin" : "Collect");
        return popup;
    }
}

public sealed class SlotSymbolsTests
{
    [Fact]
    public void TheMiddleRowReadsAsItsLineAndAsNoOther()
    {
        var random = new Random(1);
        for (var spin = 0; spin < 500; spin++)
            Assert.Equal(spin % 10, LineOf(SlotSymbols.MiddleRow(spin % 10, random)));
        Assert.Equal(-1, LineOf(SlotSymbols.MiddleRow(10, random)));

        static int LineOf(int[] row) => row.Order().ToArray() switch
        {
            [0, 0, 0] => 9,
            [0, 0, _] => 1,
            [0, _, _] => 0,
            [4, 5, 6] => 8,
            [var lowest, _, var highest] when lowest == highest => lowest + 1,
            _ => -1,
        };
    }
}
