using cardGames;
using cardGames.models;
using cardGames.topicals;
using cardGames.views;
using cardGames.views.popups;
using common;
using Engine;
using LocalServer;
using rummy;
using rummy.controllers;
using rummy.models;
using rummy.views;
using rummy.views.popups;

namespace Client.Tests;

/// <summary>The event of chests on the real server: claims, the wheel, the bar of hearts, and the popup from a bundle.</summary>
public sealed class ChestEventTests : IDisposable
{
    private const string FirstTimeFlag = "Topical_FTUE_Shown";
    private const string ClaimChest = "topicalactivity/collectStagePrizes";
    private const string ClaimHearts = "topicalactivity/collectProgressbarCheckpointPrizes";

    private readonly TestWorld world = new();
    private readonly TestGame game;

    public ChestEventTests()
    {
        game = world.Join(SamplePlayer.Device);
        game.LogIn();
        CardGamesPopupManager.Instance.m_topicalPopup = nameof(RummyTopicalsPopup);
        ServerPlayerStateController.Instance.Set(FirstTimeFlag, 2);
    }

    private static TopicalsController Controller => TopicalsController.Instance;

    private static long Coins => ModelManager.Instance.GetUser()!.GetCoins();

    private ChestEvents Server => world.Backend.Get<ChestEvents>();

    public void Dispose() => world.Dispose();

    [Fact]
    public void AChestIsPaidOnceEvenIfTheAnswerIsLostAndARefusalChangesNothing()
    {
        (string Case, int Keys, Fault? Fault, string Expected)[] cases =
        [
            ("the keys are just enough", 10, null, "paid, 0 keys left"),
            ("one key is missing", 9, null, "refused, 9 keys left"),
            ("the answer is lost", 12, Fault.CutAfter(Target.Command(ClaimChest), times: 1), "paid, 2 keys left"),
            ("the server refuses", 10, Fault.Error(Target.Command(ClaimChest), 704, times: 1), "refused, 10 keys left, Whoops"),
            ("the answer is damaged", 10, Fault.Damage(Target.Command(ClaimChest)), "refused, 10 keys left, Whoops"),
        ];
        foreach (var (name, keys, fault, expected) in cases)
        {
            var topical = game.BeginChestEvent();
            // The first chest is free.
            Server.NextChest = 1;
            Assert.Equal("paid, 0 keys left", Claim(topical));
            Server.Give(ModelManager.Instance.GetUser()!.GetID(), keys, hearts: 0);
            topical = game.FetchChestEvent();
            var before = (Coins, Chest: topical.ActiveLootBox!.ID);
            if (fault != null)
                world.Faults.Add(fault);
            Server.NextChest = 4;

            Assert.Equal((name, expected), (name, Claim(topical)));
            var isPaid = expected.StartsWith("paid");
            Assert.Equal((name, isPaid ? before.Coins + 2_500 : before.Coins, isPaid ? 4 : 1), (name, Coins, topical.ActiveLootBox!.ID));
            if (isPaid)
                Assert.Equal((30, Coins), (topical.CurrentStageThreshold, CoinsOnServer()));
            world.Faults.Clear();
        }
        game.Host.TakeErrors();
    }

    [Fact]
    public void ACheckpointCountsAsCollectedOnlyWhenItIsPaid()
    {
        game.BeginChestEvent(hearts: 120);
        var popup = Open();
        world.Run(4);
        var before = Coins;
        TopicalProgressCheckpointView prize;
        foreach (var fault in (Fault[])[Fault.Error(Target.Command(ClaimHearts), 704), Fault.Cut(Target.Command(ClaimHearts))])
        {
            prize = popup.progressBar.Node.GetBelow<TopicalProgressCheckpointView>()!;
            world.Faults.Add(fault);
            prize.onCollect();
            Assert.Equal((false, false), (prize.collectButton.Active, Controller.isCollectAnimationOver));
            world.RunUntil(() => PopupManager.Instance.GetOpenPopup is GenericMessagePopup);
            world.Faults.Clear();
            Assert.Equal((true, true, before), (prize.collectButton.Active, Controller.isCollectAnimationOver, Coins));
            PopupManager.Instance.HidePopup();
            world.Run(4);
        }

        game.Host.TakeErrors();
        prize = popup.progressBar.Node.GetBelow<TopicalProgressCheckpointView>()!;
        prize.onCollect();
        prize.onCollect();
        world.RunUntil(() => popup.rewardOverlay.Node.Active);
        Assert.Equal((false, true, before + 10_000), (prize.collectButton.Active, prize.awardmark.Active, Coins));
        popup.OnCollectClickedFromRewardPopup();
        world.RunUntil(() => Controller.isCollectAnimationOver);
        Assert.Equal(3, popup.progressBar.Node.AllBelow<TopicalProgressCheckpointView>().Count());
    }

    [Theory]
    [InlineData(1.0 / 120)]
    [InlineData(1.0 / 60)]
    [InlineData(.03)]
    [InlineData(.1)]
    public void TheWheelStopsOnTheNextChestHoweverLongTheStepsAre(double step)
    {
        game.BeginChestEvent();
        var popup = Open();
        var wheel = popup.spinTool;
        foreach (var (kind, angle) in new[] { (1, 0), (2, 144), (3, 72), (4, 288), (5, 216), (7, 0) })
        {
            ModelManager.Instance.ActiveTopical!.ActiveLootBox = new() { ID = kind };
            wheel.isSpinAvailable = true;
            popup.MoveToPage2();
            wheel.OnClick();
            var seconds = 0.0;
            for (; !wheel.returnButton.Active; seconds += step)
            {
                Assert.InRange(seconds, 0, 12);
                world.Step(step);
            }
            Assert.InRange(seconds, 4.4, 6);
            Assert.Equal((kind, angle), (kind, (int)Math.Round(360 * 10 - wheel.innerWheel.Turn) % 360));
            world.RunUntil(() => !wheel.Node.Active);
        }
        // An unknown kind looks like the plain one, here as on the wheel.
        world.Run(1);
        Assert.Equal(("Full", 1), (popup.Animator.State, popup.Node.GetBelow<ChestFigure>()!.Kind));
    }

    [Fact]
    public void AClaimLeadsOverTheWheelToTheNextChest()
    {
        game.BeginChestEvent(keys: 30);
        Server.NextChest = 4;
        var popup = Open();
        world.Run(1);
        var before = Coins;
        popup.ClaimLootbox();
        popup.ClaimLootbox();
        popup.OnBackButtonClicked();
        world.RunUntil(() => popup.rewardOverlay.Node.Active);
        Assert.Equal(before + 2_500, Coins);
        popup.OnCollectClickedFromRewardPopup();
        world.RunUntil(() => popup.spinTool.Node.Active);
        // The wheel turns by itself after a while.
        world.RunUntil(() => popup.spinTool.isSpining, gameSeconds: 16);
        world.RunUntil(() => !popup.spinTool.Node.Active);
        world.Run(1);
        Assert.Equal(("30/30", true, true), (popup.keyProgressText.Content, popup.claimButton.Active, popup.exitButton.Reacts));
    }

    [Fact]
    public void AFailedClaimClosesThePopupAndIsToldOnce()
    {
        game.BeginChestEvent();
        var popup = Open();
        world.Run(1);
        world.Faults.Add(Fault.Error(Target.Command(ClaimChest), 704, times: 1));
        popup.ClaimLootbox();
        world.Run(1);
        Assert.IsType<GenericMessagePopup>(PopupManager.Instance.GetOpenPopup);
        game.Press("OK");
        world.Run(1);
        Assert.Equal(0, PopupManager.Instance.ActivePopupCount);
        game.Host.TakeErrors();
    }

    [Fact]
    public void TheFirstTimeThePopupExplainsItselfAndLeadsBackToTheChest()
    {
        foreach (var flag in new[] { 0, 1, 2 })
        {
            ServerPlayerStateController.Instance.Set(FirstTimeFlag, flag);
            game.BeginChestEvent();
            var popup = Open();
            world.Run(1);
            Assert.Equal((flag, flag < 2), (flag, popup.Animator.State == "FirstTime"));
            Assert.Equal(2, ServerPlayerStateController.Instance.GetInt(FirstTimeFlag, -1));
            if (flag < 2)
            {
                game.Press("Next");
                world.Run(1);
                game.Press("Return");
                world.Run(1);
            }
            Assert.Equal((flag, "Full", true), (flag, popup.Animator.State, popup.claimButton.Active));
            PopupManager.Instance.RemovePopups();
        }
    }

    [Fact]
    public void TheHeartsFillEquallyLongSectionsFromWhatWasSeenLast()
    {
        game.BeginChestEvent(hearts: 350);
        var bar = Open().progressBar;
        Assert.Equal([0, 1 / 6f, 1 / 3f, .5f, 2 / 3f, 1, 1], new long[] { 0, 50, 100, 200, 300, 600, 700 }.Select(bar.GetProportionalEndValue), (a, b) => MathF.Abs(a - b) < 1e-5);
        Assert.Equal(Enumerable.Range(0, 601), Enumerable.Range(0, 601).Select(hearts => bar.GetProportionalPointsAtValue(bar.GetProportionalEndValue(hearts))));
        Assert.Equal("0/600", bar.pointsText.Content);
        Assert.Equal(0, Ready());
        world.Run(6);
        Assert.Equal(("350/600", 2), (bar.pointsText.Content, Ready()));

        // The same hearts are shown once; a new event begins below them.
        PopupManager.Instance.RemovePopups();
        Assert.Equal("350/600", (bar = Open()!.progressBar).pointsText.Content);
        PopupManager.Instance.RemovePopups();
        game.BeginChestEvent(hearts: 20);
        Assert.Equal("20/600", Open().progressBar.pointsText.Content);

        int Ready() => bar.Node.AllBelow<TopicalProgressCheckpointView>().Count(view => view.collectButton.Active);
    }

    [Fact]
    public void ThePopupOfABundleShowsAChestBeforeItClosesAndAMissingOneSaysSo()
    {
        var topical = game.BeginChestEvent(keys: 10);
        Server.NextChest = 3;
        Controller.LoadChestsSprites(topical);
        Controller.BuildTopicalPopupFromBundles(topical, onFail: null);
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is TopicalPopup);
        var popup = (TopicalPopup)PopupManager.Instance.GetOpenPopup!;
        world.Run(2);
        game.Press("Claim");
        popup.BUTTON_TopicalCloseClicked();
        world.RunUntil(() => !Controller.UserSawCurrentChestInPopup);
        world.Run(.2);
        popup.BUTTON_TopicalCloseClicked();
        popup.BUTTON_TopicalCloseClicked();
        Assert.Same(popup, PopupManager.Instance.GetOpenPopup);
        world.RunUntil(() => !PopupManager.Instance.IsPopupShown, gameSeconds: 10);
        Assert.Equal(Controller.GetLootboxSpriteByName($"{topical.ActiveLootBox!.ID}"), Controller.GetLastSeenSprites()[1]);

        var failures = 0;
        topical.TopicalPopupBundleAddr = "ChestEvents/missing.bundle";
        Controller.BuildTopicalPopupFromBundles(topical, () => failures++);
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is MessagePopup);
        Assert.Equal(1, failures);
        game.Host.TakeErrors();
    }

    [Fact]
    public void TheReelOfChestsIsHeardForAsLongAsItTurns()
    {
        var topical = game.BeginChestEvent(keys: 10);
        Controller.LoadChestsSprites(topical);
        Controller.BuildTopicalPopupFromBundles(topical, onFail: null);
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is TopicalPopup);
        world.Run(2);
        game.Press("Claim");
        world.RunUntil(() => game.Host.FindButton("Spin") != null, gameSeconds: 10);
        game.Press("Spin");
        world.RunUntil(IsHeard);
        for (var seconds = 0.0; seconds < 3.8; seconds += TestWorld.Frame)
        {
            world.Step();
            Assert.True(IsHeard(), $"It is silent after {seconds:0.00} s.");
        }

        bool IsHeard() => game.Host.Sound.Sounds.Any(sound => sound.Clip.Name.StartsWith("cues/wheel-"));
    }

    [Fact]
    public void TheEventEndsInItsPopupAndAQuestHidesIt()
    {
        var topical = game.BeginChestEvent();
        ModelManager.Instance.SetQuests(new([]));
        Assert.True(Controller.TopicalActive());
        ModelManager.Instance.SetQuests(new([new()]));
        Assert.False(Controller.TopicalActive());

        Controller.Run(Controller.TopicalExpired(topical));
        world.Skip(TimeSpan.FromDays(3) - TimeSpan.FromSeconds(20));
        Open();
        world.Run(15);
        Assert.IsType<RummyTopicalsPopup>(PopupManager.Instance.GetOpenPopup);
        world.Run(10);
        Assert.Equal((true, null), (PopupManager.Instance.GetOpenPopup is GenericMessagePopup, Controller.GetActiveTopical()));
    }

    [Fact]
    public void ATableOpensWithTheGroundOfTheEventButNotDuringAClaim()
    {
        var topical = game.BeginChestEvent();
        var popup = Open();
        world.Run(1);
        Assert.True(game.Host.CanClick(popup.Tables[3].Node.Find("Play")!));
        popup.ClaimLootbox();
        Assert.False(popup.Tables[3].Node.Find("Play")!.Get<Button>()!.CanBeUsed);
        popup.MoveToPage1FromButton();
        popup.Tables[3].OpenTableFromButton();
        world.Run(1);
        var ground = TableGraphicsLoader.Instance.Loaded_table;
        Assert.Contains(Path.GetFileNameWithoutExtension(topical.TopicalTableTheme), ground);

        // The next table has its own again.
        GameController.Instance.CancelMatch();
        Assert.Null(TableGraphicsLoader.Instance.Loaded_table);
        world.Run(2);
        LobbyController.Instance.ConnectToTable(RummyModelManager.Instance.GetSingleRummyMatch("111"));
        world.Run(1);
        Assert.NotEqual(ground, TableGraphicsLoader.Instance.Loaded_table ?? ground);
    }

    [Fact]
    public void BothPopupsLeaveNothingBehindInTheMiddleOfAClaim()
    {
        var topical = game.BeginChestEvent(keys: 10);
        Controller.LoadChestsSprites(topical);
        var leaks = game.Host.FindLeaks(() =>
        {
            var popup = Open();
            world.Run(1);
            popup.ClaimLootbox();
            world.RunUntil(() => popup.rewardOverlay.Node.Active);
            Close();
            Controller.BuildTopicalPopupFromBundles(topical, onFail: null);
            world.RunUntil(() => PopupManager.Instance.GetOpenPopup is TopicalPopup);
            world.Run(2);
            game.Press("Claim");
            world.Run(3);
            Close();
            game.BeginChestEvent(keys: 10);
        });
        Assert.True(leaks.Count == 0, string.Join("\n", leaks));

        void Close()
        {
            PopupManager.Instance.RemoveAllPopups();
            world.RunUntil(() => PopupManager.Instance.ActivePopupCount == 0);
            world.Run(.5);
        }
    }

    [Fact]
    public void APopupThatWasCoveredInTheMiddleOfAClaimGoesOnToTheNextChest()
    {
        foreach (var wait in new[] { .1, .6, 2 })
        {
            game.BeginChestEvent(keys: 10);
            Server.NextChest = 1;
            var popup = Open();
            world.Run(1);
            popup.ClaimLootbox();
            while (!popup.exitButton.Reacts)
            {
                world.Run(wait);
                Cover();
                if (popup.rewardOverlay.Node.Active)
                    popup.OnCollectClickedFromRewardPopup();
                if (popup.spinTool.isSpinAvailable && popup.spinTool.Node.Active)
                    popup.spinTool.OnClick();
            }
            world.Run(1);
            Assert.Equal((wait, true, true), (wait, popup.keyBar.Active, game.Host.CanClick(popup.claimButton)));
            PopupManager.Instance.RemovePopups();
        }
        foreach (var wait in new[] { .6, 5.2 })
        {
            var topical = game.BeginChestEvent(keys: 10);
            Controller.LoadChestsSprites(topical);
            Controller.BuildTopicalPopupFromBundles(topical, onFail: null);
            world.RunUntil(() => PopupManager.Instance.GetOpenPopup is TopicalPopup);
            world.Run(2);
            game.Press("Claim");
            world.Run(wait);
            Cover();
            world.RunUntil(() => game.Host.CanClick(PopupManager.Instance.GetOpenPopup!.Node.Find("Claim")!), gameSeconds: 16);
            PopupManager.Instance.RemovePopups();
        }
    }

    [Fact]
    public void AWheelFallsSilentWhenItsPopupGoesAway()
    {
        var sounds = RummySoundsController.Instance;
        sounds.AdjustMusicAndSFX();
        game.BeginChestEvent();
        var popup = Open();
        world.Run(1);
        popup.spinTool.isSpinAvailable = true;
        popup.MoveToPage2();
        popup.spinTool.OnClick();
        world.Run(.8);
        Assert.Contains(sounds.EffectSources, source => source is { IsPlaying: true, Cue: nameof(sounds.PlayTopicalWheelLoop) });
        PopupManager.Instance.RemovePopups();
        world.Run(1);
        Assert.DoesNotContain(sounds.EffectSources, source => source is { IsPlaying: true, Cue: nameof(sounds.PlayTopicalWheelLoop) });
    }

    [Fact]
    public void TheReelStopsOnTheNextChestAlsoIfAnotherOneHasNoPicture()
    {
        var topical = game.BeginChestEvent();
        topical.PossibleLootBoxes[1].BundleAddr = "ChestEvents/missing.bundle";
        Server.NextChest = 3;
        Controller.LoadChestsSprites(topical);
        Controller.BuildTopicalPopupFromBundles(topical, onFail: null);
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is TopicalPopup);
        world.Run(2);
        game.Press("Claim");
        world.RunUntil(() => !Controller.UserSawCurrentChestInPopup);
        // Until it turns it stands on the opened chest.
        Assert.Equal(Controller.GetLootboxSpriteByName("1"), PopupManager.Instance.GetOpenPopup!.Node.AllBelow<TopicalChestView>().ElementAt(1).GetImage());
        world.RunUntil(() => Controller.UserSawCurrentChestInPopup, gameSeconds: 12);
        Assert.Equal(Controller.GetLootboxSpriteByName("3"), Controller.GetLastSeenSprites()[1]);
        game.Host.TakeErrors();
    }

    private void Cover()
    {
        PopupManager.Instance.ShowMessagePopup("Something else", AddMode.ShowAndKeep);
        world.Run(1);
        PopupManager.Instance.HidePopup();
        world.Run(1.5);
    }

    [Fact]
    public void APlayerWithAnEventOfChestsHasNoOtherOne()
    {
        game.BeginChestEvent();
        game.Dispose();
        var next = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(2);
        Assert.Null(ModelManager.Instance.TopicalModel);
        Assert.NotNull(next.FetchChestEvent().ActiveLootBox);
    }

    private long CoinsOnServer()
    {
        var coins = 0L;
        world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => coins = visit.Player.Coins);
        return coins;
    }

    private static RummyTopicalsPopup Open()
    {
        Controller.OpenTopicalPopup(AddMode.ShowAndRemove);
        return (RummyTopicalsPopup)PopupManager.Instance.GetOpenPopup!;
    }

    private string Claim(RummyTopical topical)
    {
        var answers = new List<string>();
        Controller.ClaimTopicalReward((success, goods, balance) =>
        {
            Assert.Equal((success, Coins), (goods != null, balance));
            answers.Add(success ? "paid" : "refused");
        });
        world.RunUntil(() => answers.Count > 0);
        world.Run(1);
        var said = PopupManager.Instance.GetOpenPopup is GenericMessagePopup ? ", Whoops" : "";
        PopupManager.Instance.RemovePopups();
        return $"{answers.Single()}, {topical.TopicalPoints} keys left{said}";
    }
}
