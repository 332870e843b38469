using cardGames;
using cardGames.comm;
using cardGames.controllers;
using cardGames.models;
using cardGames.views.popups;
using common;
using common.models;
using Gallery.missions;
using LocalServer;
using rummy.controllers;
using rummy.models;
using static cardGames.MissionController;
using static rummy.controllers.RummyMissionController.ChallengeType;

namespace Client.Tests;

public sealed class DailyMissionTests : MissionRun
{
    private const string TutorialFlag = "DailyMission_FTUE_Shown";

    private static Mission Today => SampleMissions.Held(MissionKind.Daily);

    private static ServerPlayerStateController Flags => ServerPlayerStateController.Instance;

    private static string State => $"{Today.Active_challenge_index}: " + Store.DailyMissionChallenges.Select(each => $"{each.Status} {each.Progress} {each.IsSuper}").Join(", ");

    [Fact]
    public void AWholeDayPaysEachPrizeOnce()
    {
        ResetSuperMissionSeen();
        while (Store.DailyMissionChallenges_InProgress.Count > 0)
        {
            Play(GreatWin);
            var afterMatch = State;
            Game.FetchMissions();
            Assert.Equal(afterMatch, State);
            if (Today.GetActiveChallenge() is { IsSuper: true, Progress: 0 })
                Assert.Equal([true, false], [OpenDaily().m_superUnlockedOverlay.Active, OpenDaily().m_superUnlockedOverlay.Active]);
        }
        var expected = Coins + Store.DailyMissionChallenges.Sum(challenge => challenge.Prize);

        Server.RefuseClaims = true;
        var popup = OpenDaily();
        Game.Press("Collect");
        DismissRefusal();
        Assert.Equal(CoinsOnServer, Coins);
        Server.RefuseClaims = false;

        for (var left = 5; left > 0; left--)
        {
            Assert.Same(popup, WaitFor<DailyMissionPopup>());
            Assert.Equal(left, Store.DailyMissionChallenges_Completed.Count);
            popup.Items.First(item => item.m_collectButton.Node.IsActive).m_collectButton.Click();
            WaitFor<AdHocMissionClaimPopup>();
            Game.TakePrize();
            Assert.Equal(CoinsOnServer, Coins);
        }
        WaitFor<DailyMissionPopup>();
        Assert.Equal((true, false, 0), (popup.m_completedState.Active, popup.m_activeState.Active, popup.Items.Count));
        Assert.Equal(Today.TimeLeft.TotalSeconds, TimeSpan.Parse(popup.m_completedCounter.Content).TotalSeconds, tolerance: 3);
        Game.LogIn();
        Assert.Equal((expected, true, false), (Coins, Store.DailyMissionAwarded, Controller.ShowDailyMissionCollectIndication()));
    }

    [Fact]
    public void PrizesThatNobodyHasCollectedOnTheirDayComeWithTheNextLogin()
    {
        Play(GreatWin);
        Play(GreatWin);
        var expected = Coins + Store.DailyMissionChallenges_Completed.Sum(challenge => challenge.Prize);
        Assert.True(expected > Coins);
        World.Skip(TimeSpan.FromDays(1));
        Game.FetchMissions();
        Assert.Empty(Store.DailyMissionChallenges_Completed);
        for (var logins = 0; logins < 2; logins++)
        {
            Game.LogIn();
            Game.CollectGreeting();
            Assert.Equal(expected, Coins);
        }
    }

    [Fact]
    public void ALostClaimFreesThePopupAndTheNextPressBringsThePrize()
    {
        Play(GreatWin);
        var popup = OpenDaily();
        World.Faults.Add(Fault.CutAfter(Target.Command("claimChallengePrize")));
        Game.Press("Collect");
        World.Run(2);
        Assert.True(popup.m_blocker.Active && CardGamesPopupManager.Instance.IsWaitingIndicationOn());
        World.RunUntil(() => !popup.m_blocker.Active);
        Assert.False(CardGamesPopupManager.Instance.IsWaitingIndicationOn());
        World.Faults.Clear();
        WaitFor<GenericMessagePopup>();
        Game.Press("OK");
        WaitFor<DailyMissionPopup>();
        Game.Press("Collect");
        WaitFor<AdHocMissionClaimPopup>();
        Game.TakePrize();
        Assert.Equal(CoinsOnServer, Coins);
        Game.Host.TakeErrors();
    }

    [Fact]
    public void APrizeThatIsAskedForTwiceDuringASlowAnswerIsCreditedOnce()
    {
        Play(GreatWin);
        World.Faults.Add(Fault.Delay(Target.Command("claimChallengePrize"), 3));
        foreach (var _ in new[] { 1, 2 })
        {
            OpenDaily();
            Game.Press("Collect");
            World.Run(.2);
            PopupManager.Instance.RemoveAllPopups();
            World.Run(.5);
        }
        WaitFor<AdHocMissionClaimPopup>();
        Game.TakePrize();
        World.Run(3);
        Assert.Equal((CoinsOnServer, false), (Coins, PopupManager.Instance.GetOpenPopup is AdHocMissionClaimPopup));
    }

    [Fact]
    public void AnOlderBalanceThatComesBeforeTheTapTakesNoCoinsAway()
    {
        Play(GreatWin);
        OpenDaily();
        World.Faults.Add(Fault.Delay(Target.Command("claimBonus"), 3, times: 1) with { After = true });
        BonusController.Instance.ClaimBonus(Bonus.BonusTypes.Hourly);
        World.Run(.3);
        Game.Press("Collect");
        WaitFor<AdHocMissionClaimPopup>();
        World.Run(4);
        Game.TakePrize();
        Assert.Equal(CoinsOnServer, Coins);
    }

    [Fact]
    public void TheTutorialRunsOnceAndOnlyWithItems()
    {
        Flags.Set(TutorialFlag, 1);
        Store.DailyMissionChallenges.ForEach(challenge => challenge.Status = ChallengeStatus.Awarded);
        Assert.Equal((false, 1), (OpenDaily().m_ftueOverlay.Active, Flags.GetInt(TutorialFlag, -1)));

        Game.FetchMissions();
        var popup = OpenDaily();
        Assert.Equal([true, true, true, false], popup.Items.Select(item => item.Node.Get<Engine.Canvas>() != null));
        Game.Press("Play");
        Assert.Equal((true, false), (popup.m_rightTooltip.IsActive, popup.IsClosing));
        Game.Press("Play");
        World.RunUntil(() => !Popups.IsPopupShown);
        Assert.False(OpenDaily().m_ftueOverlay.Active);
    }

    [Fact]
    public void TheDayEndsInTheOpenPopupWhichAsksForTheNextUntilItHasCome()
    {
        Server.EndInAMinute = true;
        Game.LogIn();
        var first = Today.Number;
        var popup = OpenDaily();
        World.Faults.Add(Fault.Error(Target.Command("getChallenges"), 500, times: 2));
        World.Skip(TimeSpan.FromSeconds(61));
        World.Run(1.5);
        Assert.Equal((true, MissionStatus.Expired, first), (popup.m_activeState.Active, Today.Status, Today.Number));
        World.RunUntil(() => Today.Number != first);
        Assert.Equal((true, MissionStatus.InProgress), (popup.m_activeState.Active, Today.Status));
    }

    /// <summary>The tutorial's "Start with this one" fits no challenge that is done, and its press would take the popup away from the prize.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(4, false)]
    public void ThePopupLeadsToThePrizeThatWaits(int done, bool explains)
    {
        for (var order = 1; order <= done; order++)
        {
            Game.SetProgress(MissionKind.Daily, order);
            if (order < done)
                Assert.True(Game.Ask<bool>(answer => CardGamesCommManager.Instance.ClaimSingleChallenge(Today.Mission_id, $"{order}", (success, _, _) => answer(success))));
        }
        Game.FetchMissions();
        Flags.Set(TutorialFlag, explains ? 1 : 2);
        var popup = OpenDaily();
        if (explains)
            Game.Press("Next");
        Game.Press("Collect");
        WaitFor<AdHocMissionClaimPopup>();
    }

    /// <summary>Nothing of the lobby is open here, so they wait for no screen.</summary>
    [Fact]
    public void TheNextDaysMissionsComeByThemselvesAlsoAfterALostAnswer()
    {
        Server.EndInAMinute = true;
        Game.LogIn();
        var first = Today.Number;
        World.Faults.Add(Fault.Cut(Target.Command("getChallenges"), times: 2));
        World.Skip(TimeSpan.FromSeconds(61));
        World.RunUntil(() => Today.Number != first);
        Assert.Empty(Game.Host.TakeErrors());
    }

    [Fact]
    public void AMatchForADayThatTheClientHasNotFetchedIsNoError()
    {
        Server.EndInAMinute = true;
        Game.LogIn();
        World.Skip(TimeSpan.FromSeconds(61));
        World.Backend.Visit(Store.GetUser()!.GetID(), visit => Server.Running(visit).Count);
        Assert.NotEmpty(Play(GreatWin).ChallengeEndGameDataList);
        Assert.Empty(Game.Host.TakeErrors());
    }

    [Fact]
    public void AWeekHasEveryDailyTypeAndGinOnlyInKavrels()
    {
        var types = new SortedSet<int>();
        var ids = new HashSet<int>();
        for (var day = 0; day < 7; day++)
        {
            World.Skip(Today.TimeLeft + TimeSpan.FromSeconds(2));
            Game.FetchMissions();
            Assert.Equal(8, Today.End_date.ToUniversalTime().Hour);
            ids.Add(Today.Number);
            types.UnionWith(Today.GetChallenges.Select(challenge => (int)((RummyChallenge)challenge).Type));
            Assert.All(Today.GetChallenges, challenge => Assert.InRange(challenge.Prize, challenge.Bet, 5 * challenge.Bet));
            if (Today.GetChallenges.Exists(IsGin))
                Assert.DoesNotContain(InBrisko(), IsGin);
        }
        Assert.Equal([1, 2, 3, 4, 19, 23, 24, 25, 32, 33], types);
        Assert.Equal(7, ids.Count);

        static bool IsGin(Challenge challenge) => challenge is RummyChallenge { Type: Win_Gin_N_Rounds };

        List<Challenge> InBrisko()
        {
            using var brisko = World.Join(SamplePlayer.Device, brand: "brisko");
            var challenges = brisko.LogIn().Common.Missions[0].GetChallenges;
            Game.Do(() => Game.LogIn());
            return challenges;
        }
    }

    [Fact]
    public void TheServerCountsWhatEachKindAsksFor()
    {
        var loss = GreatWin with { Outcome = MatchOutcome.Lost, Winnings = 0, RoundsWonWithGin = 0 };
        MatchResult[] matches =
        [
            GreatWin, GreatWin with { BuyIn = 100 }, loss with { Outcome = MatchOutcome.Quit, RoundsWon = 0 }, GreatWin, GreatWin with { Multiplier = 1, TopMultiplier = 1 },
            GreatWin with { Multiplier = 1 }, loss,
        ];
        (ChallengeKind Kind, string Progress)[] cases =
        [
            (ChallengeKind.Play, "1 1 1 2 3 4 5"),
            (ChallengeKind.WinInARow, "1 1 0 1 2 3 0"),
            (ChallengeKind.WinWithMultiplier, "1 1 1 2 2 2 2"),
            (ChallengeKind.WinWithMultiplierInARow, "1 1 0 1 1 0 0"),
            (ChallengeKind.Kavrels, "2 2 2 4 5 6 6"),
            (ChallengeKind.WinRoundsWithGin, "1 1 1 2 3 4 4"),
        ];
        foreach (var (kind, progress) in cases)
        {
            Game.ChangeMissions(mission => mission.Challenges = [new() { Kind = kind, Goal = 100, Bet = 500 }]);
            Assert.Equal($"{kind}: {progress}", $"{kind}: " + matches.Select(ProgressAfter).Join(" "));
        }
        World.Backend.Get<Settings>().Set("MinDailyMissionsLevel", 20);
        Assert.Equal([4, 5], [ProgressAfter(GreatWin with { BringsLevel = true }), ProgressAfter(GreatWin)]);

        int ProgressAfter(MatchResult match)
        {
            Play(match);
            return Today.GetChallenges[0].Progress;
        }
    }

    [Fact]
    public void ChallengesHaveTextsTablesAndTags()
    {
        (RummyMissionController.ChallengeType Type, int[] Thresholds, string Daily, string AdHoc)[] texts =
        [
            (Win_X_Games, [1], "Win 1 game", "Win 1 game"),
            (Play_X_Games, [], "Play 5 games", "Play 5 games"),
            (Sum_N_Bets, [2_500], "2.5K total buy-in", "Buy in a total of 2,500"),
            (Win_N_Game_With_Multiplier_M_Plus_In_A_Row, [2, 3], "Win 2 games-  <sprite=2>3x & up in a row", "Win 2 games-  <sprite=2>3x & up in a row"),
            (Win_N_Games_In_M_Rounds, [2, 1], "N/A", "Win 2 games in 1 round"),
            (Purchase_6_Times, [1], "N/A", "Make 6 purchases"),
            (Earn_N_Points, [9], "N/A", "N/A"),
        ];
        foreach (var (type, thresholds, daily, adHoc) in texts)
        {
            var challenge = new RummyChallenge { Type = type, Thresholds = thresholds };
            Assert.Equal((daily, adHoc), (Controller.GetTitleFromDailyChallenge(challenge), Controller.GetTitleFromChallenge(challenge)));
        }
        Assert.Equal(4, Game.Host.TakeErrors().Count(error => error.Text.Contains("Unsupported challenge type: ")));

        var kavrels = Gallery.rewards.SampleEnd.KavrelsMatch();
        Assert.Equal([true, false, true, false, true, false], [Counts(BetOperator.Min, 2_500), Counts(BetOperator.Min, 2_501), Counts(BetOperator.Max, 2_500),
            Counts(BetOperator.Exact, 500), Counts(BetOperator.Min, 1, multiplier: 5), Counts(BetOperator.Min, 1, multiplier: 6)]);

        Assert.Equal(["false", "true", "false", "0"], RummyMissionController.Instance.getMissionTagData()!);
        Today.GetChallenges[0].Thresholds = [20];
        Assert.Equal(["false", "true"], [LastActionAt(17), LastActionAt(18)]);

        bool Counts(BetOperator betOperator, int bet, int multiplier = 0)
        {
            var type = multiplier > 0 ? Win_N_Game_With_Multiplier_M_Plus : Win_X_Games;
            return Controller.IsChallengeActiveInActiveMatch(
                new RummyChallenge { Type = type, Thresholds = [1, multiplier], Bet = bet, Bet_operator = betOperator }, kavrels);
        }

        static string LastActionAt(int progress)
        {
            Today.GetChallenges[0].Progress = progress;
            return RummyMissionController.Instance.getMissionTagData()![1];
        }
    }
}
