/*
 * Plays matches against the sample server and checks after each one that client and server agree.
 * The constructor launches the game and begins the first day; Print then calls PlayAndCollect,
 * first under the leak check and then until the week is full. Each call clears the lobby, plays a
 * match, collects finished daily challenges and compares coins and ad-hoc prizes, and it begins
 * the next day once the daily mission is awarded. The counts of matches and prizes live in the
 * instance and run on through both phases. Whatever gets stuck or doesn't add up throws and ends
 * the run.
 */
using System.Diagnostics;
using cardGames;
using cardGames.models;
using cardGames.views.popups;
using common;
using Engine;
using Gallery;
using Gallery.missions;
using LocalServer;
using rummy.controllers;
using rummy.utils;
using rummy.views;

namespace Benchmarks;

/// <summary>A robot plays real matches until it has collected every daily challenge of a week, and takes the ad-hoc prizes on the way.</summary>
internal sealed class MissionWeek
{
    private const int Days = 7;
    private const int MatchesForLeaks = 50;
    private const int MostMatchesInADay = 150;

    /// <summary>The longest step in which a robot's double tap still counts.</summary>
    private const double Step = .05;

    private readonly TestWorld world;
    private readonly TestGame game;
    /// <summary>
    /// Holds what the server has paid so far, with orders that start at 1, or WholeMission for the
    /// prize of a finished mission.
    /// </summary>
    private readonly HashSet<(int Mission, int Order)> paidAdHoc = [];
    /// <summary>
    /// Has one entry for each day begun; the last is the current day's.
    /// </summary>
    private readonly List<int> matchesOfDays = [];
    private int dailyPrizes;
    private int adHocPrizes;

    private MissionWeek(TestWorld world)
    {
        this.world = world;
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        game = world.Launch(SamplePlayer.Device).RunToLobby();
        TableRobot.Add<GinRobot>().ThinkingTime = 0;
        // Neither the starter offer nor the mini-game's week may end in the middle of the leak check: the lobby has one banner or routine less then.
        world.Skip(TimeSpan.FromDays(4));
        BeginDay();
    }

    private static PopupManager Popups => PopupManager.Instance;

    private static ModelManager Store => ModelManager.Instance;

    private static bool IsInLobby => AsyncSceneLoader.Instance is { CurrentScene: BaseAsyncSceneLoader.ActiveScene.Lobby, IsLoading: false };

    public static void Print()
    {
        using var world = new TestWorld(seed: 7);
        var watch = Stopwatch.StartNew();
        var week = new MissionWeek(world);
        var leaks = week.game.Host.FindLeaks(week.PlayAndCollect, MatchesForLeaks);
        Console.WriteLine(leaks.Count == 0 ? $"{MatchesForLeaks} matches left nothing behind." : string.Join('\n', leaks));
        // BeginDay adds the entry of the next day at once, so seven days are done when there are
        // eight entries. Matches of the leak check count towards them.
        while (week.matchesOfDays.Count <= Days)
            week.PlayAndCollect();
        Console.WriteLine($"{Days} days in {watch.Elapsed.TotalSeconds:0} s, with {string.Join(", ", week.matchesOfDays.Take(Days))} matches. {week.dailyPrizes} daily prizes "
            + $"and {week.adHocPrizes} ad-hoc ones were each paid once, and both sides agreed on the balance after every match.");
    }

    /// <summary>
    /// Also serves to write: an assignment in the lambda returns its value, which the caller drops.
    /// </summary>
    private T OnServer<T>(Func<Visit, T> read) => world.Backend.Visit(Store.GetUser()!.GetID(), read);

    private void BeginDay()
    {
        // With these the robot stays in the second room, and can't go broke there.
        OnServer(visit => visit.Player.Level = 5);
        // A day has at most 150 matches, and their buy-ins of 2,500 come to 375,000.
        OnServer(visit => visit.Player.Coins = 400_000);
        // The pattern always matches and only names the mission. With five hours left, the clock
        // moves five hours and a minute, just past its end.
        if (SampleMissions.Held(MissionKind.Daily) is var today && !today.IsExpired())
            world.Skip(today.TimeLeft + TimeSpan.FromMinutes(1));
        LobbyController.Instance.ShowWelcomeOverlay();
        game.RunToLobby();
        matchesOfDays.Add(0);
    }

    private void PlayAndCollect()
    {
        // Counts the match before it is played, so the exception comes in place of the 151st.
        if (++matchesOfDays[^1] > MostMatchesInADay)
        {
            var challenge = SampleMissions.Held(MissionKind.Daily).GetActiveChallenge()!;
            throw new TimeoutException($"The challenge {MissionController.Instance.GetTitleFromDailyChallenge(challenge)} can't be finished.");
        }
        ClearLobby();
        PlayMatch();
        ClearLobby();
        // Takes the first completed challenge until none is left, so each Collect has to make its
        // challenge leave this list.
        while (Store.DailyMissionChallenges_Completed is [var challenge, ..])
            Collect(challenge);
        // Must come before BeginDay, which sets the coins on the server and would upset the
        // comparison.
        CheckAgainstServer();
        if (Store.DailyMissionAwarded)
        {
            Console.WriteLine($"Day {matchesOfDays.Count} is done after {matchesOfDays[^1]} matches.");
            BeginDay();
        }
        ClearLobby();
    }

    private void ClearLobby()
    {
        // Popups that are about to appear get time to do so, and are then removed with the rest.
        world.Run(1);
        Popups.RemovePopups();
        OverlaysManager.Instance.EndScene();
        world.Run(1);
    }

    private void PlayMatch()
    {
        var offer = Rooms.Tables.First(table => table is { Game: "G", World: 2, Rounds: 1, BuyIn: 2_500 });
        LobbyController.Instance.ConnectToTable(game.FetchTable(offer));
        // The client is still in the lobby right after connecting, and without this wait the loop
        // below could end before the match begins.
        world.RunUntil(() => AsyncSceneLoader.Instance.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Game);
        for (var steps = 0; !IsInLobby; steps++)
        {
            if (steps * Step > 3600)
                throw new TimeoutException($"A match is stuck under {Popups.GetOpenPopup}, and the server has {game.MatchOnServer()}.");
            world.Step(Step);
            // Looks at the end screen every tenth step, which is every .5 of game time.
            if (steps % 10 == 0 && OverlaysManager.Instance.IsOverlayOfTypeActiveInHierarchy<ModularEndGameOverlay>())
                ActOnEndScreen();
        }
    }

    /// <summary>
    /// Does one thing per call, in this order: take a prize, hide another popup, or leave by a
    /// button. If there is nothing to press yet, a later call tries again.
    /// </summary>
    private void ActOnEndScreen()
    {
        if (Popups.GetOpenPopup is AdHocMissionClaimPopup)
        {
            // Counts the prizes offered, which CheckAgainstServer holds against those the server
            // has paid.
            adHocPrizes++;
            game.TakePrize();
        }
        else if (Popups.IsPopupShown)
        {
            Popups.HidePopup();
        }
        else if ((game.Host.FindButton("LobbyButton") ?? game.Host.FindButton("SkipButton")) is { } button)
        {
            game.Host.Click(button.Node);
        }
    }

    private void Collect(Challenge challenge)
    {
        var before = OnServer(visit => visit.Player.Coins);
        CardGamesPopupManager.Instance.ShowDailyMissionsPopup(AddMode.ShowAndRemove, close_delegate: null);
        world.Run(1);
        var popup = (DailyMissionPopup)Popups.GetOpenPopup!;
        // The underscore keeps order 1 from matching a name that ends in "_11". Single throws
        // unless exactly one item fits.
        popup.Items.Single(item => item.Node.Name.EndsWith($"_{challenge.Order}")).m_collectButton.Click();
        // Daily prizes come in the same type of popup as ad-hoc ones, but are counted apart in
        // dailyPrizes.
        world.RunUntil(() => Popups.GetOpenPopup is AdHocMissionClaimPopup);
        game.TakePrize();
        Popups.RemovePopups();
        dailyPrizes++;
        // The prize is measured by the server's balance: 400,000 before and 400,500 after mean
        // that 500 was paid.
        if (OnServer(visit => visit.Player.Coins) - before is var paid && paid != challenge.Prize)
            throw new InvalidOperationException($"A prize of {challenge.Prize} coins has brought {paid}.");
    }

    private void CheckAgainstServer()
    {
        var kept = OnServer(visit => visit.Player.Coins);
        if (Store.GetUser()!.GetCoins() != kept)
            throw new InvalidOperationException($"The player sees {Store.GetUser()!.GetCoins()} coins, but the server has {kept}.");
        // The first running mission is left out of the ad-hoc count.
        foreach (var mission in OnServer(world.Backend.Get<Missions>().Running).Skip(1))
        {
            // Index counts from 0, hence the 1 added. If the first and third challenges of mission
            // 12 are paid, this adds (12, 1) and (12, 3). As a set it can take the same pairs
            // after every match without counting them twice, and it keeps those of missions that
            // no longer run.
            paidAdHoc.UnionWith(mission.Challenges.Index().Where(entry => entry.Item.IsPaid).Select(entry => (mission.Id, entry.Index + 1)));
            // A finished mission counts whether or not it was claimed, so that a lost prize shows.
            if (mission.Challenges[^1].IsPaid)
                paidAdHoc.Add((mission.Id, AdHocMissionClaimPopup.WholeMission));
        }
        // A mission of three challenges, all paid, stands for four prizes: three for the
        // challenges and one for the whole. None may still wait to be claimed either.
        if (paidAdHoc.Count != adHocPrizes || MissionController.Instance.ToClaimMissions.Count > 0)
            throw new InvalidOperationException($"The player has earned {paidAdHoc.Count} ad-hoc prizes, but was offered {adHocPrizes}.");
    }
}
