using cardGames.controllers;
using cardGames.models;
using cardGames.views.popups;
using common;
using common.models;
using Engine;
using LocalServer;
using rummy.views;

namespace Client.Tests;

public sealed class BonusPanelTests : BonusRun
{
    private string Rows => Panel.m_panel.Active ? TextsOf(Panel.m_panel) : "";

    private static Node FriendNote => ((RedeemCodePopup)Popups.GetOpenPopup!).m_friendNote;

    /// <summary>Until it is taken, the hourly one is hidden.</summary>
    private void ClaimDailyBonus() => Game.Ask<bool>(done => BonusController.Instance.ClaimBonus(Bonus.BonusTypes.Daily, claimedDelegate: (success, _) => done(success)));

    [Fact]
    public void EachStateHasItsRowsAndTheButtonsReturnByThemselves()
    {
        (int? Daily, int? Hourly, bool Taken, string Zones, string Now, string AnHourLater)[] cases =
        [
            (0, 0, true, "F5 V2", "Daily bonus | Video | 500 | 2", "Daily bonus | Video | 500 | 2"),
            (600, 0, true, "", "Hourly | 5000 | Daily | 00:10:00 | 1", "Daily bonus | 2"),
            (7_509, 3_000, true, "F5 V2", "Hourly | 00:50:00 | Daily | 02:05:09 | Video | 1000", "Hourly | 5000 | Daily | 01:05:08 | Video | 500 | 1"),
            (null, 3_909, false, "F5 V2", "Hourly | 01:05:09 | Video | 500", "Hourly | 00:05:08 | Video | 500"),
            (null, 3_909, true, "F5", "Hourly | 01:05:09 | Video | 500", "Hourly | 00:05:08 | Video | 500"),
            (null, null, true, "V2", "", ""),
        ];
        var store = ModelManager.Instance;
        var videos = store.Bonuses!.OfType<RewardedVideoBonus>().ToList();
        foreach (var (daily, hourly, taken, zones, now, later) in cases)
        {
            store.Bonuses = [.. videos];
            if (daily != null)
                store.Bonuses.Add(new DailyBonus { Interval = daily.Value, IsEntitled = daily == 0 });
            if (hourly != null)
                store.Bonuses.Add(new HourlyBonus { Interval = hourly.Value, IsEntitled = hourly == 0, IMSGoodsListValue = new() { Coins = [5_000] } });
            LobbyLeftPanelView.m_hourlyBonusTaken = taken;
            Ims.RemoveBannerByLocations("F5", "V2");
            zones.Split(' ').Each(location => LobbyRun.AddBanner(location));
            Panel.UpdateBonusView();
            Assert.Equal(now, Rows);
            World.Step(3_600.5);
            Assert.Equal(later, Rows);
            World.Step(.5);
        }
    }

    [Fact]
    public void TheHourlyButtonIsOffUntilItsAnswerAndAPressUsesItsVideoUp()
    {
        ClaimDailyBonus();
        World.Faults.Add(Fault.Error(Target.Command("claimBonus"), Answers.NotThere, times: 1));
        Game.Press("HourlyBonus");
        Await(() => Message != null);
        ClosePopups();

        var before = ServersCoins;
        World.Faults.Add(Fault.Delay(Target.Command("claimBonus"), 1));
        Game.Press("HourlyBonus");
        World.Run(.2);
        Assert.Null(Host.FindButton("HourlyBonus"));
        Await(() => ShownCoins == before + 5_000);
        Assert.Equal((null, before + 5_000), (Message, ServersCoins));

        Game.Press("HourlyVideo");
        Assert.Equal((false, true), (Panel.m_WatchVideoHourlyBtn_Half.Active, Panel.m_WatchVideoBtn_Half.Active));
    }

    [Fact]
    public void ABonusWhoseAnswerNeverCameIsShownAtTheNextPress()
    {
        ClaimDailyBonus();
        var before = ServersCoins;
        World.Faults.Add(Fault.Silence(Target.Command("claimBonus"), times: 2) with { After = true });
        Game.Press("HourlyBonus");
        Await(() => Popups.GetOpenPopup is GenericMessagePopup, seconds: 40);
        Assert.Equal(before + 5_000, ServersCoins);
        ClosePopups();
        Game.Press("HourlyBonus");
        Await(() => ShownCoins == before + 5_000);
        Assert.Equal((null, before + 5_000), (Message, ServersCoins));
        Assert.StartsWith("Hourly | 00:59", Rows);
    }

    [Fact]
    public void ACodePaysOnceAndFourWrongOnesLockTheField()
    {
        Popups.ShowRedeemCodePopup(AddMode.ShowAndRemove, close_delegate: null);
        Await(() => Host.Input.Selected != null);
        Assert.True(FriendNote.Active);
        Host.Type("welc");
        World.Step();
        Assert.Null(Host.FindButton("Redeem"));
        Host.PressKey(KeyCode.Enter);
        Host.Type("ome");
        World.Faults.Add(Fault.Cut(Target.Command("claimBonus")));
        Host.PressKey(KeyCode.Enter);
        Await(() => Popups.GetOpenPopup is GenericMessagePopup, seconds: 60);
        World.Faults.Clear();
        // The notice lies over the field, which gets no Enter now.
        Host.PressKey(KeyCode.Enter);
        World.Run(1);
        Assert.Equal(25_000, ServersCoins);
        Game.Press("OK");
        Game.Press("Redeem");
        Await(() => Popups.ActivePopupCount == 0);
        Assert.Equal((30_000, 30_000), (ServersCoins, ShownCoins));

        // Whoever has used a friend's code finds no place for another one.
        SocialPopup.redeemClaimedThisSession = true;
        Popups.ShowRedeemCodePopup(AddMode.ShowAndRemove, close_delegate: null);
        Assert.False(FriendNote.Active);
        var popup = (rummy.views.popups.RummyRedeemCodePopup)Popups.GetOpenPopup!;
        World.Run(.7);
        foreach (var (tries, code) in new[] { "WELCOME", "wrong", "wrong", "wrong" }.Index())
        {
            Host.Type(code);
            World.Step();
            Assert.Equal("", popup.m_status_text.Content);
            Game.Press("Redeem");
            Await(() => popup.m_errorPlate.Active);
            Assert.StartsWith(tries < 3 ? "<color=#FD1212>Invalid code" : "<color=#FD1212>Too many", popup.m_status_text.Content);
        }
        Host.Type("WELCOME");
        World.Step();
        Assert.Equal(("", "LOCKED!", 30_000), (popup.m_code_text.Text, popup.m_code_text.Placeholder, ServersCoins));
    }

    [Fact]
    public void ACodeWithoutAnAnswerIsNotCalledWrongAndCanBeSentAgain()
    {
        World.Faults.Add(Fault.CutAfter(Target.Command("claimBonus")));
        Popups.ShowRedeemCodePopup(AddMode.ShowAndRemove, close_delegate: null);
        Await(() => Host.Input.Selected != null);
        Host.Type("welcome");
        World.Step();
        Game.Press("Redeem");
        World.RunUntil(() => Popups.GetOpenPopup is GenericMessagePopup);
        World.Faults.Clear();
        World.Run(1);
        Game.Press("OK");
        World.Run(1);
        Game.Press("Redeem");
        Await(() => Popups.ActivePopupCount == 0);
        Assert.Equal((30_000, 30_000), (ServersCoins, ShownCoins));
        Host.TakeErrors();
    }

    [Fact]
    public void APopupThatGoesByItselfClosesNoOtherAndLeavesTheRightBalance()
    {
        ModelManager.Instance.GetUser()!.SetCoins(25_700);
        Popups.ShowGeneralBonusPopup(Bonus.BonusTypes.GeneralBonus, AddMode.ShowAndRemove, null, autoClose: true, new() { GoodsList = new() { Coins = [700] } });
        Popups.ShowMessagePopup("Above", AddMode.ShowAndKeep);
        Await(() => Popups.ActivePopupCount == 1);
        Assert.Equal(("Above", 25_700), (Message, ShownCoins));
    }
}
