using System.Text.Json.Nodes;
using cardGames;
using cardGames.comm;
using cardGames.controllers;
using cardGames.views;
using cardGames.views.popups;
using common;
using common.ims.views;
using common.models;
using Engine;
using Gallery.missions;
using LocalServer;

namespace Client.Tests;

public sealed class AdHocMissionTests : MissionRun
{
    private static string Viewed => CardGamesStateController.Instance.GetAdHocMissionProgress(SampleMissions.Held(MissionKind.PlayOnly).Mission_id);

    [Fact]
    public void PrizesComeInOrderAndThePhaseEndsOnceAfterTheLast()
    {
        // A record is its order, its status and the coins of its prize. The mission's own prize is 900.
        (string Records, string MissionStatus, int OwnCoins, string Popups)[] cases =
        [
            ("1 I 0", "I", 900, ""),
            ("1 A 0", "I", 900, ""),
            ("2 A 200, 1 A 100", "I", 900, "100 200"),
            ("3 A 300", "C", 900, "300 900"),
            ("3 A 0", "C", 900, "900"),
            ("2 A 200, 3 A 300", "C", 0, "200 300"),
        ];
        foreach (var (records, status, ownCoins, popups) in cases)
        {
            var parser = CardGamesCommManager.Parser;
            Store.SetMission(parser.ParseMission(JsonNode.Parse($$"""{"mId":7,"mTe":5,"eDIl":60,"gLt":[{"gTe":"C","quy":{{ownCoins}}}],"chs":[{},{},{}]}""")));
            var entries = records.Split(", ").Select(record => record.Split(' '))
                .Select(record => $$"""{"mId":7,"mTe":5,"mSs":"{{status}}","oId":{{record[0]}},"sts":"{{record[1]}}","rGs":[{"gTe":"C","quy":{{record[2]}}}]}""");
            var update = parser.ParseMissionUpdate(JsonNode.Parse($"[{entries.Join(",")}]"));
            var seen = new List<string>();
            Controller.UpdateMissionEndGame(update);
            Controller.HandleAdHocMissionsCollectFromEndGame(update, () => seen.Add("end"));
            while (Popups.IsPopupShown)
            {
                // Being covered for a while is no end.
                Popups.ShowMessagePopup("In between", AddMode.ShowAndKeep);
                WaitFor<MessagePopup>();
                Popups.HidePopup();
                var popup = WaitFor<AdHocMissionClaimPopup>();
                seen.Add($"{popup.goodsListPanelsView.GoodsList!.CoinsValue}");
                Popups.HidePopup();
                World.RunUntil(() => Popups.GetOpenPopup != popup);
            }
            Assert.Equal($"{records}: {popups} end".Replace("  ", " "), $"{records}: {seen.Join(" ")}");
            Assert.DoesNotContain(Controller.ToClaimMissions, prize => !prize.Goods.IsEmpty);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AMissionsPrizeWaitsThroughARefusalAndIsPaidOnce(bool withAdditionalCoins)
    {
        Server.PromiseAdditionalCoins = withAdditionalCoins;
        Game.BeginMission(MissionKind.PlayOnly, stages: 1);
        Play(GreatWin);
        Server.RefuseClaims = true;
        Controller.HandleAdHocMissionsCollectFromEndGame(Play(GreatWin), onPhaseCompleted: null);
        Game.TakePrize();
        if (!withAdditionalCoins)
            Game.TakePrize();
        DismissRefusal();
        World.RunUntil(() => !Popups.IsPopupShown);
        Assert.Equal(CoinsOnServer, Coins);

        Server.RefuseClaims = false;
        Game.LogIn();
        Game.LogIn();
        var expected = Coins + Assert.Single(Controller.ToClaimMissions).Goods.CoinsValue + (withAdditionalCoins ? 2 * GreatWin.Winnings / 5 : 0);
        Controller.HandleAdHocMissionCollectFromLogin();
        WaitFor<AdHocMissionClaimPopup>();
        Popups.ShowMessagePopup("In between", AddMode.ShowAndKeep);
        WaitFor<MessagePopup>();
        Popups.HidePopup();
        WaitFor<AdHocMissionClaimPopup>();
        Game.TakePrize();
        Assert.Equal((expected, expected, false), (Coins, CoinsOnServer, Popups.IsPopupShown));
        Game.LogIn();
        Assert.Empty(Controller.ToClaimMissions);
    }

    [Fact]
    public void APrizeWhoseAnswerIsLateShowsThatItComes()
    {
        Game.BeginMission(MissionKind.PlayOnly, stages: 1);
        Game.SetProgress(MissionKind.PlayOnly, order: 1);
        Controller.HandleAdHocMissionCollectFromLogin();
        WaitFor<AdHocMissionClaimPopup>();
        World.Faults.Add(Fault.Delay(Target.Command("claimMissionPrize"), seconds: 5, times: 1));
        Game.Press("ClaimMissionButton");
        World.Run(2);
        Assert.True(((AdHocMissionClaimPopup)Popups.GetOpenPopup!).m_working.IsActive);
        World.Run(8);
        Assert.False(Popups.IsPopupShown);
    }

    [Fact]
    public void AChallengesCoinsAreNotCountedAgainOnceTheBoxShowsThem()
    {
        Game.BeginMission(MissionKind.PlayOnly, stages: 1);
        Play(GreatWin);
        Controller.HandleAdHocMissionsCollectFromEndGame(Play(GreatWin), onPhaseCompleted: null);
        WaitFor<AdHocMissionClaimPopup>();
        var box = new Node(Game.Host.Root, "CoinBox");
        new Node(box, "CoinsIconDummy");
        new Node(box, "CoinsText").Add<Text>().Node.Add<BalanceCoinTextbox>();
        Popups.SetCoinBox(box);
        Popups.Lobby_coins_balance!.Amount = Coins;
        var shown = new HashSet<long>();
        Game.Host.Stepping += _ => shown.Add(Popups.Lobby_coins_balance.Amount);
        Game.TakePrize();
        Assert.Equal([Coins], shown);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void APurchaseBringsAStampWhosePrizeWaitsBehindItsResult(bool otherBalanceComesFirst)
    {
        Game.BeginMission(MissionKind.PurchaseOnly);
        Game.StartPurchaser();
        World.Run(1);
        World.Faults.Add(Fault.CutAfter(Target.Command("validatePurchase"), times: 1));
        common.controllers.CashierController.Instance.BuyPackage(Store.GetCashier()!.Cashier_packages[0].Id!, default, true);
        World.RunUntil(() => Game.Host.FindButton("Pay") != null);
        Game.Press("Pay");
        WaitFor<PurchasePopup>();
        var mission = SampleMissions.Held(MissionKind.PurchaseOnly);
        Assert.Equal((1, CoinsOnServer - mission.GetChallenges[0].Prize), (mission.Active_challenge_index, Coins));
        // The second stamp asks for two purchases, and the first one counts for it.
        Assert.Equal((1, 2), (mission.GetActiveChallenge()!.Progress, mission.GetActiveChallenge()!.TotalProgress));
        if (otherBalanceComesFirst)
        {
            BonusController.Instance.ClaimBonus(Bonus.BonusTypes.Hourly);
            World.RunUntil(() => Coins == CoinsOnServer);
        }
        Popups.HidePopup();
        WaitFor<AdHocMissionClaimPopup>();
        Game.TakePrize();
        Assert.Equal(CoinsOnServer, Coins);
        Game.Host.TakeErrors();
    }

    [Fact]
    public void AStampCardThatEndsDuringThePaymentStillCountsIt()
    {
        World.Backend.Get<Missions>().EndInAMinute = true;
        Game.BeginMission(MissionKind.PurchaseOnly, stages: 1);
        Game.StartPurchaser();
        World.Run(1);
        var mission = SampleMissions.Held(MissionKind.PurchaseOnly);
        var (stamp, card) = (mission.GetChallenges[0].Prize, mission.GoodsList!.CoinsValue);
        common.controllers.CashierController.Instance.BuyPackage("1", default);
        World.RunUntil(() => Game.Host.FindButton("Pay") != null);
        World.Run(60);
        Game.Press("Pay");
        WaitFor<PurchasePopup>();
        World.Run(5);
        Assert.Equal(CoinsOnServer, Coins);

        // The client has forgotten the mission, so the next login brings both prizes.
        Game.LogIn();
        var before = Coins;
        Game.CollectGreeting();
        Assert.Equal(stamp, Coins - before);
        Assert.Equal(card, Controller.ToClaimMissions.Single().Goods.CoinsValue);
    }

    [Fact]
    public void AFullStampCardLeadsToTheStoreToo()
    {
        Game.BeginMission(MissionKind.PurchaseOnly);
        Game.SetProgress(MissionKind.PurchaseOnly, order: SampleMissions.Held(MissionKind.PurchaseOnly).GetNumChallenges());
        Game.OpenSample("mission-purchase");
        Game.Press("To the store");
        WaitFor<common.ims.views.IMSCashierPopup>();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void APurchaseLeavesThePrizesForWhichTheEndScreenWaits(bool isInStore)
    {
        Game.BeginMission(MissionKind.PlayOnly, stages: 1);
        Game.StartPurchaser();
        World.Run(1);
        if (isInStore)
            SampleMessages.OpenStore();
        common.controllers.CashierController.Instance.BuyPackage("1", default);
        World.RunUntil(() => Game.Host.FindButton("Pay") != null);
        BaseAsyncSceneLoader.Instance.CurrentScene = BaseAsyncSceneLoader.ActiveScene.Game;
        Play(GreatWin);
        var isOver = false;
        Controller.HandleAdHocMissionsCollectFromEndGame(Play(GreatWin), () => isOver = true);
        if (!isInStore)
            WaitFor<AdHocMissionClaimPopup>();
        Game.Press("Pay");
        WaitFor<PurchasePopup>();
        Popups.HidePopup();
        WaitFor<AdHocMissionClaimPopup>();
        Game.TakePrize();
        Game.TakePrize();
        Assert.True(isOver);
    }

    [Fact]
    public void AReplayThatIsClosedAfterEachStepGoesOnWithTheNext()
    {
        Game.BeginMission(MissionKind.PlayOnly, stages: 2);
        Game.SetProgress(MissionKind.PlayOnly, order: 2);
        var steps = new List<string>();
        while (steps.Count < 5)
        {
            var before = Viewed;
            Game.OpenSample("mission-play");
            World.RunUntil(() => Viewed != before);
            steps.Add(string.Concat(Viewed.Where(letter => char.IsDigit(letter) || letter == ',')));
        }
        Assert.Equal(["1,2,0,2,5,0", "1,2,0,6,5,1", "1,2,0,6,2,1", "1,2,2,6,2,1", "2,2,2,6,6,1"], steps);
        Assert.Equal("""{"MissionStatus":2,"ChallengeProgress":[2,2],"ChallengeStatus":[6,6],"activeChallengeIndex":1}""", Viewed);

        foreach (var damaged in new[] { "{", "{}", """{"MissionStatus":1,"ChallengeProgress":[2],"ChallengeStatus":[6],"activeChallengeIndex":0}""" })
        {
            CardGamesStateController.Instance.SetAdHocMissionProgress(SampleMissions.Held(MissionKind.PlayOnly).Mission_id, damaged);
            Assert.Equal([0, 0], MissionController.GetLastViewedAdHocMission(cardGames.models.Mission.MissionTypes.PlayOnly).GetChallenges.Select(each => each.Progress));
            Assert.Contains("Couldn't parse mission progress", Assert.Single(Game.Host.TakeErrors()).Text);
        }
    }

    [Theory]
    [InlineData(2)]
    [InlineData(5.1)]
    public void APopupThatWasCoveredGoesOnWithItsReplayAndItsCountdown(double coveredAfterSeconds)
    {
        Game.SetProgress(MissionKind.PlayOnly, order: 2, progress: 1);
        Game.OpenSample("mission-play");
        World.RunUntil(() => Popups.Node.GetBelow<ChallengesContainerView>(onlyActive: true) != null);
        var view = Popups.Node.GetBelow<AdHocMissionViewPopup>()!;
        World.Run(coveredAfterSeconds);
        Popups.ShowMessagePopup("In between", AddMode.ShowAndKeep);
        World.Run(2);
        Popups.HidePopup();
        World.Run(10);

        Assert.Equal("""{"MissionStatus":1,"ChallengeProgress":[2,1,0],"ChallengeStatus":[6,2,5],"activeChallengeIndex":1}""", Viewed);
        var time = view.timerText.Content;
        World.Run(1.5);
        Assert.NotEqual(time, view.timerText.Content);
    }

    [Fact]
    public void TheEndBannerFillsCompletesAndSlidesToTheNextStage()
    {
        Play(GreatWin);
        Game.GiveSample("");
        var place = OpenEndBanner();
        Assert.Equal("1/3 0/2", Shown(place));

        // The mission that the banner has bound is replaced before the replay begins.
        Game.SetProgress(MissionKind.PlayOnly, order: 1);
        Controller.RaiseShowAdHocBanner();
        var heard = new List<string>();
        World.RunUntil(() =>
        {
            heard.AddRange(Game.Host.Sound.Sounds.Select(sound => sound.Clip.Name).Where(name => name.StartsWith("cues/", StringComparison.Ordinal)).Except(heard));
            return place.Node.X > 400;
        });
        Assert.Equal("1/3 2/2", Shown(place));
        Assert.Equal(["cues/mission-moves-on", "cues/mission-done", "cues/stamp"], heard);
        World.Run(1);
        Assert.Equal(("2/3 0/2", 0), (Shown(place), place.Node.X));
        Assert.EndsWith(":1}", Viewed);
    }

    [Fact]
    public void AfterAnEndScreenThatWasLeftDuringTheSlideTheNextOneShowsTheNextStage()
    {
        Game.GiveSample("");
        Game.SetProgress(MissionKind.PlayOnly, order: 1);
        var left = OpenEndBanner();
        Controller.RaiseShowAdHocBanner();
        World.RunUntil(() => left.Node.X > 400);
        left.Node.Destroy();

        var next = OpenEndBanner();
        Controller.RaiseShowAdHocBanner();
        World.RunUntil(() => Shown(next) == "2/3 0/2");
        Assert.EndsWith(":1}", Viewed);
    }

    [Fact]
    public void AStageWhoseReplayNobodyHasWatchedIsNotReplayedAfterTheNextMatch()
    {
        Game.GiveSample("");
        Play(GreatWin);
        Play(GreatWin);
        // A purchase on the end screen is no match, and leaves the replay to be seen.
        Controller.UpdateAdHocMissionFromPurchase(new([]));
        Assert.Equal("1/3 1/2", Shown(OpenEndBanner()));
        Play(new(MatchOutcome.Lost, "G", BuyIn: 100));
        Assert.Equal("2/3 0/2", Shown(OpenEndBanner()));
    }

    [Fact]
    public void MessagesEndWithTheirMissions()
    {
        Server.EndInAMinute = true;
        Game.LogIn();
        Game.OpenSample("mission-play");
        World.RunUntil(() => Popups.Node.GetBelow<AdHocMissionViewPopup>() != null);
        var view = Popups.Node.GetBelow<AdHocMissionViewPopup>()!;
        Game.GiveSample("challenge-of-the-day");
        var challenge = Popups.ShowIMSChallengePopup(AddMode.ShowAndKeep, common.ims.IMSController.Instance.FindIZoneByTemplateId("CH")!, close_delegate: null)!.Node;
        World.RunUntil(() => challenge.Find("ProgressText") != null);
        Assert.Equal(("Play 3 games", "2/3"), (challenge.Find("Title")!.Get<Text>()!.Content, challenge.Find("ProgressText")!.Get<Text>()!.Content));
        Assert.Equal(challenge.Find("FullProgress")!.Width * 2 / 3, challenge.Find("FillProgress")!.Width, tolerance: .01f);

        World.Skip(TimeSpan.FromSeconds(61));
        World.Run(2);
        Assert.Equal((false, true, false), (challenge.IsAlive(), view.MissionExpired!.IsActive, view.ChallengesContainer!.Active));
        Assert.Equal(MissionController.MissionStatus.Expired, SampleMissions.Held(MissionKind.PlayOnly).Status);
    }

    private static string Shown(IMSBannerView_v2 banner)
    {
        var view = banner.Node.GetBelow<AdHocMissionEndGameBannerView>()!;
        return $"{view.stagesProgress.Content} {view.progressBarText.Content}";
    }

    private IMSBannerView_v2 OpenEndBanner()
    {
        var banner = Game.Host.Templates.Find("QuietBannerView").Open<IMSBannerView_v2>(Game.Host.Root);
        banner.Location = "E2";
        World.RunUntil(() => banner.Node.GetBelow<AdHocMissionEndGameBannerView>() != null);
        World.Step();
        return banner;
    }
}
