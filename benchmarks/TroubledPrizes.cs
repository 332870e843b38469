using cardGames;
using cardGames.collectibles.controllers;
using cardGames.controllers;
using cardGames.models;
using cardGames.quests;
using cardGames.views;
using cardGames.views.popups;
using common;
using common.collectibles;
using common.controllers;
using common.facebook;
using common.ims;
using common.models;
using Gallery;
using Gallery.missions;
using Gallery.quests;
using Gallery.topicals;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.utils;
using rummy.views;
using sideGames;

namespace Benchmarks;

/// <summary>
/// Every request that pays, with answers that come late, twice, never, or when the player has gone on. Each prize must be paid once,
/// and soon after the last answer the player must have all that the server says, with his coins in the box.
/// </summary>
internal sealed partial class TroubledPrizes(TestGame game)
{
    /// <param name="Prepare">Makes the prize due, and returns its coins; null if the server draws them.</param>
    /// <param name="Ask">What the player does for it, and does again if no answer came.</param>
    /// <param name="IsNewEachTime">What he does again earns him another prize.</param>
    private sealed record Payer(string Name, string Command, Func<long?> Prepare, Action Ask, bool IsNewEachTime = false)
    {
        /// <summary>A lost spin is not asked for again by itself, but shown by the next press.</summary>
        public bool IsSpin => Command == "spinThreeReelsSlot";
    }

    private const double LateBy = 5;

    /// <summary>An answer that never comes is given up after its repetitions.</summary>
    private const double LongestWait = 40;

    /// <summary>A purchase is asked for again by itself, at growing intervals.</summary>
    private const double LongestPause = 600;

    /// <summary>From the last answer until the box is right. Five coins fly for 1.5 s each, and the last one lands after 2.1 s.</summary>
    private const double LongestFlight = 2.2;

    /// <summary>Until the lobby takes the player for absent.</summary>
    private const double LongestRest = 15;

    /// <summary>From the last answer until all reels stand.</summary>
    private const double LongestSpin = 8;

    /// <summary>
    /// Those that every prize is put to. By name there are also "pressed again", "new login", "match", "short absence", "long absence", "damaged" and
    /// "refused". Some prizes come no more after these, such as the fifth for a friend, or a purchase that was refused.
    /// </summary>
    private static readonly string[] troubles = ["none", "late", "lost once", "never", "gone on"];

    private int gifts;

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    private static BonusController Bonuses => BonusController.Instance;

    private static NewTopicalsController Events => NewTopicalsController.instance;

    private static int PlayerId => ModelManager.Instance.GetUser()!.GetID();

    private static long Coins => ModelManager.Instance.GetUser()!.GetCoins();

    private static TopicalRewardOverlay? Prize => OverlaysManager.Instance.GetActiveOverlay<TopicalRewardOverlay>();

    private long CoinsOnServer => game.World.Backend.Visit(PlayerId, visit => visit.Player.Coins);

    /// <summary>Piggy bank, quest and event are moved on the server, to make other prizes due.</summary>
    private string? Difference => game.DifferenceInBalances(except: ["piggy", "quest", "the quest or event"]);

    /// <param name="only">The name of one prize; null for all.</param>
    /// <param name="onlyTrouble">Their names, with commas between; null for all.</param>
    public static void Print(string? only, string? onlyTrouble)
    {
        using var world = new TestWorld(seed: 7);
        world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        world.Backend.Get<TimedBonuses>().WinningLine = 0;
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.RunUntil(() => QuestsController.Instance.GetActiveQuest() != null);
        new TroubledPrizes(game).Run(only, onlyTrouble);
    }

    private void Run(string? only, string? onlyTrouble)
    {
        var chosen = onlyTrouble?.Split(",") ?? troubles;
        foreach (var payer in Payers.Where(payer => only == null || payer.Name == only))
        {
            var findings = chosen.Select(trouble => (trouble, Text: Collect(payer, trouble))).Where(finding => finding.Text != null).ToList();
            findings.ForEach(finding => Console.WriteLine($"{payer.Name}, {finding.trouble}: {finding.Text}"));
            Console.WriteLine($"{payer.Name}: {chosen.Length} prizes, {findings.Count} findings.");
        }
    }

    private Payer[] Payers =>
    [
        new("hourly bonus", "claimBonus", () => Due(() => game.MoveBonusClock(hours: 2), 5_000), () => game.Host.Root.GetBelow<LobbyLeftPanelView>()!.ClaimHourlyBonusButtonClicked()),
        new("daily bonus", "claimBonus", () => Due(() => game.ClaimDailyBonuses(days: 6), 10_500), () => Bonuses.ClaimBonus(Bonus.BonusTypes.Daily)),
        new("bonus of a login", "claimBonus", WaitAtLogin, () => Bonuses.ClaimBonusForMES(((GeneralBonus)ModelManager.Instance.FindBonus(Bonus.BonusTypes.GeneralBonus, subType: 0)!).Token!, null)),
        new("message's gift", "claimDynamicBonus", OfferGift, () => Bonuses.ClaimIMSBonus(new() { Id = "1", Location = "", Action = new(18, [new($"gift-{gifts}", "", "")]) }, null)),
        new("typed code", "claimBonus", WaitAtLogin, TypeCode),
        new("slot machine", "spinThreeReelsSlot", () => null, SpinReels),
        new("video", "claimDynamicBonus", () => Due(() => game.MoveBonusClock(hours: 24), 500), WatchVideo, IsNewEachTime: true),
        new("friend's gift", "claimBonus", SendGift, () => SocialController.Instance.CollectAllGiftsClicked(_ => { })),
        new("friend who joined", "claimBonus", () => Due(() => game.World.Backend.Get<Invitations>().AddFriendOf(PlayerId), 5_000), () => Bonuses.ClaimBonus(Bonus.BonusTypes.Invite)),
        new("quest's stage", "quests/collectStagePrizes", BeginQuest, () => QuestsController.Instance.CollectStageFromPopup(1)),
        new("daily challenge", "claimChallengePrize", FinishChallenge, () => CollectIn(() => Popups.ShowDailyMissionsPopup(AddMode.ShowAndRemove, null))),
        new("mission", "claimMissionPrize", FinishMission, TakeMissionsPrize),
        new("contest", "claimContestPrize", WinContest, () => CollectIn(ContestsController.Instance.ShowContestsPopup)),
        new("event's chest", "topicalactivity/collectStagePrizes", BeginEvent, () => CollectIn(() => Events.OpenTopicalPopup(AddMode.ShowAndRemove))),
        new("album's gift", "collectibles/openGift", () => FillAlbum(SaveForGift), () => game.OpenAlbum(CardGamesCollectiblesController.StartingPage.Gift).giftView._giftItemViews[1].OpenGift()),
        new("album's set", "collectibles/claimSetGoods", () => FillAlbum(FillSet), () => CollectInAlbum(album => album.completedSetView)),
        new("album", "collectibles/claimAlbumGoods", () => FillAlbum(FillAll), () => CollectInAlbum(album => album.completedAlbumView)),
        new("mini-game", "minigame/play", WinMiniGame, TakeMiniGamesPrize),
        new("purchase", "validatePurchase", () => 20_000, () => Buy(() => CashierController.Instance.BuyPackage("1", default))),
        new("piggy bank", "validatePurchase", FillPiggy, () => Buy(BreakPiggy)),
        new("multiplied package", "validatePurchase", () => Due(() => game.World.Backend.Get<Multiplier>().IsAlwaysDue = true, 150_000), () => Buy(() => CashierController.Instance.BuyPackage("3", default))),
        new("raffle", "validatePurchase", () => Due(() => game.World.Backend.Get<Draws>().Outcome = 1, 60_000), () => Buy(OpenRaffle)),
        new("quest's stage by a match", "quests/endGameSingle", LeadToEndOfStage, WinMatch),
        // It pays new players, so each of these is another one.
        new("invitation", "claimBonus", ComeAsNewcomer, () => SocialPopup.ClaimRedeemBonus(Invitations.SampleCode, (_, _) => { })),
    ];

    /// <returns>What is wrong, or null.</returns>
    private string? Collect(Payer payer, string trouble)
    {
        try { return Try(payer, trouble); }
        catch (Exception e) when (e is InvalidOperationException or TimeoutException) { return e.Message; }
        finally { game.World.Faults.Clear(); }
    }

    private string? Try(Payer payer, string trouble)
    {
        var world = game.World;
        // A lost claim leads to a new login, as soon as nothing is open.
        Leave();
        game.RunToLobby();
        Leave();
        SideGamesController.Instance.ForceCloseSlot();
        var due = payer.Prepare();
        // The match takes its buy-in.
        if (trouble == "match")
            due = null;
        world.Run(1);
        // What the last claim has left open may lead to a login only now.
        game.RunToLobby();
        var before = CoinsOnServer;
        var command = Target.Command(payer.Command);
        if (trouble == "refused")
            world.Faults.Add(Fault.Error(command, number: 1, times: 1));
        else if (trouble == "damaged")
            world.Faults.Add(Fault.Damage(command, times: 1) with { After = true });
        else if (trouble is not ("none" or "lost once" or "never"))
            world.Faults.Add(Fault.Delay(command, trouble == "match" ? LateBy + 5 : LateBy, times: 1) with { After = true });
        else if (trouble != "none")
            world.Faults.Add(trouble == "never" ? Fault.CutAfter(command) : Fault.CutAfter(command, times: 1));
        payer.Ask();
        world.Run(trouble is "none" or "late" ? 0 : 1);
        GoOn(payer, trouble);
        world.Run(trouble == "never" ? LongestWait : LateBy);
        world.Faults.Clear();
        if (trouble is "never" or "refused" || (trouble == "lost once" && payer.IsSpin))
        {
            Leave();
            payer.Ask();
            if (payer.IsNewEachTime)
                due *= 2;
        }
        if (payer.Command == "validatePurchase")
            world.RunUntil(() => Coins == CoinsOnServer, LongestPause, "the coins of a purchase");
        world.Run(payer.IsSpin ? LongestSpin : LongestFlight);
        // What shows a prize keeps its coins out of the box until the player goes on.
        if (Difference != null && (Popups.IsPopupShown || Prize != null))
        {
            Leave();
            world.Run(LongestFlight);
        }
        // What no answer has told comes with a new login, as soon as the lobby is at rest.
        if (trouble == "never" && Difference != null)
        {
            world.Run(LongestRest);
            game.RunToLobby();
            world.Run(LongestFlight);
        }
        game.Host.TakeErrors();
        var paid = CoinsOnServer - before;
        return paid > 0 && (due is null || paid == due) ? Difference : $"{paid} coins were paid, and {due} are due. {Difference}";
    }

    private void GoOn(Payer payer, string trouble)
    {
        var world = game.World;
        switch (trouble)
        {
            case "gone on":
                Leave();
                break;
            case "pressed again":
                Leave();
                try { payer.Ask(); }
                catch (InvalidOperationException) { }
                break;
            case "new login":
                LobbyController.Instance.LoginAfterSessionTimeoutFromGameScene();
                world.Step();
                game.RunToLobby();
                break;
            case "match":
                Leave();
                LobbyController.Instance.ConnectToTable(RummyModelManager.Instance.GetSingleRummyMatch("111"));
                world.RunUntil(() => AsyncSceneLoader.Instance is { CurrentScene: BaseAsyncSceneLoader.ActiveScene.Game, IsLoading: false }, 10);
                world.Run(12);
                GameController.Instance.SendQuitGameCommand();
                world.Run(2);
                GameController.Instance.GoToLobby(LobbyController.Instance.OnBackToLobbyAfterGame);
                world.RunUntil(() => LobbyController.Instance.IsLobbyScene && !AsyncSceneLoader.Instance.IsLoading);
                world.Run(3);
                break;
            case "short absence" or "long absence":
                game.Host.SetMinimised(true);
                world.Run(trouble == "long absence" ? 400 : 20);
                game.Host.SetMinimised(false);
                world.Run(5);
                game.RunToLobby();
                break;
        }
    }

    private void Leave()
    {
        Popups.RemoveAllPopups();
        OverlaysManager.Instance.HideAllOverlays();
        // Whatever points at something new in the lobby.
        OverlaysManager.Instance.EndScene();
        game.World.Run(.1);
    }

    private static long? Due(Action prepare, long coins)
    {
        prepare();
        return coins;
    }

    private void CollectIn(Action open)
    {
        open();
        game.Press("Collect");
    }

    private long? WaitAtLogin()
    {
        game.World.Backend.Get<Presents>().WaitsAtLogin = true;
        game.LogIn();
        return 2_500;
    }

    private void TypeCode()
    {
        Popups.ShowRedeemCodePopup(AddMode.ShowAndRemove, close_delegate: null);
        game.World.Run(1);
        var popup = (RedeemCodePopup)Popups.GetOpenPopup!;
        popup.m_code_text.Text = ((GeneralBonus)ModelManager.Instance.FindBonus(Bonus.BonusTypes.GeneralBonus, subType: 0)!).Token!;
        popup.OnRedeemClick();
    }

    private void SpinReels()
    {
        const string Win = "bell Z melon cherries bell horseshoe seven Z bell";
        if (game.FindMachine() == null)
        {
            game.StartMachine(SideGames.Slot3);
            game.World.RunUntil(() => game.FindMachine() is { InitialisedData: not null });
            game.World.Run(.5);
        }
        game.Spin(Win);
    }

    private long? ComeAsNewcomer()
    {
        const long CoinsForACode = 5_000;
        game.LogIn($"newcomer-{gifts++}");
        return CoinsForACode;
    }

    private long? OfferGift()
    {
        const long GiftCoins = 1_500;
        gifts++;
        game.World.Backend.Visit(PlayerId, visit => Presents.Offer(visit, new($"gift-{gifts}"), new() { Coins = GiftCoins }));
        return GiftCoins;
    }

    private void WatchVideo()
    {
        // The other prizes' logins have left out the adverts.
        VideoAdController.Instance.isAgentInitialized = false;
        VideoAdController.Instance.InitAgentForRewardedVideo(ModelManager.Instance.GetUser()!);
        game.Host.Root.GetBelow<LobbyLeftPanelView>()!.OnVideoFreeCoinsClick();
        game.World.RunUntil(() => Popups.GetOpenPopup is GeneralBonusPopup);
        game.Press("Collect");
    }

    private long? SendGift()
    {
        const long GiftCoins = 1_000;
        var account = SampleAccounts.Of(Provider.Social).First(account => account != SampleAccounts.Veteran);
        if (!FacebookController.Instance.IsLoggedIn())
        {
            LobbyController.Instance.FBLogin(callback: null);
            game.Press(account.Name);
            game.World.Run(10);
            Leave();
        }
        game.World.Backend.Get<SocialGraph>().SendGift(new(account.FirstName));
        SocialController.Instance.StartAppRequestCheck();
        var gifts = ModelManager.Instance.Social_model.App_Requests;
        game.World.RunUntil(() => gifts.Count > 0);
        return GiftCoins * gifts.Count;
    }

    private long? BeginQuest()
    {
        game.BeginQuest(QuestKind.Boost);
        game.FinishStages(1);
        return game.World.Backend.Visit(PlayerId, visit => game.World.Backend.Get<Quests>().Running(visit)!.Stages[0].Prize.Coins);
    }

    /// <summary>The match brings coins of its own.</summary>
    private long? LeadToEndOfStage()
    {
        game.BeginQuest(QuestKind.Boost);
        game.CountEveryTableForQuest();
        game.LeadToEndOfStage(1);
        return null;
    }

    private void WinMatch()
    {
        game.PlayToEndScreen(Rooms.Tables.First(table => table is { Game: "G", World: 3, Rounds: 1 }), SampleQuests.Win);
        game.ReturnToLobby();
    }

    private long? FinishChallenge()
    {
        game.BeginMission(MissionKind.Daily);
        game.SetProgress(MissionKind.Daily, order: 1);
        return SampleMissions.Held(MissionKind.Daily).GetChallenges[0].Prize;
    }

    private long? FinishMission()
    {
        game.BeginMission(MissionKind.PlayOnly, stages: 1);
        game.SetProgress(MissionKind.PlayOnly, order: 1);
        return MissionController.Instance.ToClaimMissions[0].Goods.CoinsValue;
    }

    private void TakeMissionsPrize()
    {
        MissionController.Instance.HandleAdHocMissionCollectFromLogin();
        game.Press("ClaimMissionButton");
    }

    /// <summary>Nobody else takes part.</summary>
    private long? WinContest()
    {
        var contests = game.World.Backend.Get<Contests>();
        contests.Rivals = 0;
        game.World.Backend.Visit(PlayerId, visit => visit.EndMatch(new(MatchOutcome.Won, "G", BuyIn: 2_500)));
        contests.EndIn(1);
        game.World.Skip(TimeSpan.FromMinutes(1));
        game.LogIn();
        return ContestsController.Instance.ContestsToClaim[0].Contest_coins_prize;
    }

    private long? BeginEvent()
    {
        game.BeginEvent();
        // The first opening explains the event.
        Events.OpenTopicalPopup(AddMode.ShowAndRemove);
        game.World.Run(1);
        Leave();
        var chest = Events.GetCheckpointsWithState(ProgressBarCheckpointState.ReadyToCollect)[0];
        return Events.GetGoodsListForCheckpoint(new() { orderID = chest.OrderId }).CoinsValue;
    }

    /// <param name="fill">Returns the prize; null if the server draws it.</param>
    private long? FillAlbum(Func<Visit, PlayerAlbum, Reward?> fill)
    {
        Reward? prize = null;
        game.ChangeAlbum((visit, album) =>
        {
            album.Clear();
            prize = fill(visit, album);
        });
        game.FetchAlbums();
        CardGamesCollectiblesController.Instance.SetShouldRefreshAlbumDataTrue();
        return prize?.Coins;
    }

    private static Reward? FillSet(Visit visit, PlayerAlbum album)
    {
        album.Fill(album.Plan.Sets[0]);
        return album.Plan.Sets[0].Prize;
    }

    private static Reward? FillAll(Visit visit, PlayerAlbum album)
    {
        album.Fill();
        album.PaidSets = [.. album.Plan.Sets.Select(set => set.Id)];
        return album.Plan.PrizeFor(visit);
    }

    private static Reward? SaveForGift(Visit visit, PlayerAlbum album)
    {
        album.Fill(album.Plan.Sets[0], cards: 5);
        album.Gifts = new() { Kavrels = AlbumGifts.Price };
        return null;
    }

    /// <summary>A prize whose answer was lost is not offered again, but the opening tells the balance.</summary>
    private void CollectInAlbum(Func<CollectiblesView, CollectiblesCompletedView> prize)
    {
        if (prize(game.OpenAlbum()) is { Node.IsActive: true } offered)
            offered.OnCollectClick();
    }

    private long? WinMiniGame()
    {
        game.FetchMiniGame();
        game.OpenMiniGame();
        game.Press("Start");
        game.World.Run(2);
        game.GoToStage(10);
        game.Lift();
        game.World.RunUntil(() => game.Host.FindButton("Collect") != null);
        return null;
    }

    /// <summary>Whoever comes back later finds what the server says.</summary>
    private void TakeMiniGamesPrize()
    {
        if (game.Host.FindButton("Collect") != null)
            game.Press("Collect");
        else
            game.OpenMiniGame();
    }

    private void OpenRaffle()
    {
        IMSController.Instance.ExecuteAction(IMSController.Instance.FindIZoneById("raffle-banner")!);
        game.World.RunUntil(() => game.Host.FindButton("buyBtn_1") != null);
        game.Press("buyBtn_1");
    }

    private long? FillPiggy()
    {
        game.FetchPiggy(bank => bank.Filling = 50);
        return ModelManager.Instance.GetPiggy()!.CoinsBalance;
    }

    private void BreakPiggy()
    {
        game.Press("Piggy");
        game.Press("BreakButton");
    }

    private void Buy(Action choose)
    {
        // What is still being asked for needs no second payment.
        if (CashierController.Instance.IsPurchaseLocked)
            return;
        choose();
        game.World.RunUntil(() => game.Host.FindButton("Pay") != null);
        game.Press("Pay");
    }
}
