using cardGames.controllers;
using cardGames.models;
using common;
using common.models;
using Engine;
using LocalServer;
using rummy.controllers;
using rummy.views;
using Velmora.Bits.Goods.Models;
using Velmora.Bits.Minigame;
using Velmora.Bits.Minigame.View;
using Velmora.Bits.SharedAssets;

namespace Client.Tests;

/// <summary>Requests and files that fail, a plan that ends, another player: nobody is left before a screen that does nothing.</summary>
public sealed class MiniGameTroubleTests : IDisposable
{
    private const string Failure = "Something went wrong. Please try again.";

    /// <summary>For so long, and a little more, a lost move is sent again.</summary>
    private const double SecondsOfTries = 8;

    private readonly TestWorld world = new(seed: 9);
    private readonly TestGame game;

    public MiniGameTroubleTests() => game = world.Join(SamplePlayer.Device);

    private static MiniGameModel Model => MiniGameModel.Instance;

    private static int Vouchers => ModelManager.Instance.Vouchers.Sum(group => group.Count);

    private static User User => ModelManager.Instance.GetUser()!;

    private static string? Popup => PopupManager.Instance.GetOpenPopup switch
    {
        MessagePopup message => message.Message,
        var other => other?.GetType().Name,
    };

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData("Start", "I")]
    [InlineData("dish", "I")]
    [InlineData("Revive", "I")]
    [InlineData("Give up", "P")]
    public void AMoveWhoseReplyNeverComesIsFoundInTheProgress(string move, string state)
    {
        Open(move);
        world.Faults.Add(Fault.CutAfter(Target.Command("minigame/play")));
        Move(move);
        world.Run(SecondsOfTries);
        Assert.Equal((state, nameof(RummyVelmoraOverlayWrapper)), (Model.State, Popup));
        Assert.Equal(state == "I" ? ["Lid"] : ["Start"], game.Host.ReachableButtons().Select(button => button.Node.Name).Intersect(["Lid", "Start"]));
        Assert.NotEmpty(game.Host.TakeErrors());
    }

    [Theory]
    [InlineData("Start")]
    [InlineData("dish")]
    [InlineData("Revive")]
    [InlineData("Collect", "getUserPlanProgress")]
    public void AMoveWhoseReplyIsLateShowsThatItIsUnderWay(string move, string late = "play")
    {
        Open(move);
        world.Faults.Add(Fault.Delay(Target.Command($"minigame/{late}"), seconds: 8, times: 1));
        Move(move);
        Assert.NotNull(Sign());
        world.Run(5);
        Assert.Null(Sign());

        Node? Sign() => game.Host.Root.AllBelow<Picture>(onlyActive: true).FirstOrDefault(picture => picture.Art == "icon-spinner")?.Node;
    }

    [Fact]
    public void AMoveOutlastsAFewSecondsWithoutALine()
    {
        Open("Collect");
        var coins = User.GetCoins();
        world.Faults.Add(Fault.CutAfter(Target.Command("minigame/*")));
        game.Press("Collect");
        world.Run(4);
        world.Faults.Clear();
        world.Run(5);
        Assert.Equal(nameof(RummyVelmoraOverlayWrapper), Popup);
        Assert.InRange(User.GetCoins() - coins, 100_000, 120_000);
        Assert.NotEmpty(game.Host.TakeErrors());
    }

    [Fact]
    public void AfterAnotherLoginALostMoveIsNotMadeAgain()
    {
        Open("Start");
        world.Faults.Add(Fault.Delay(Target.Command("minigame/play"), seconds: 4, times: 1));
        world.Faults.Add(Fault.Cut(Target.Command("minigame/play"), times: 1));
        game.Press("Start");
        game.LogInWithMiniGame();
        world.Run(6);
        game.FetchMiniGame();
        Assert.Equal("P", Model.State);
        Assert.NotEmpty(game.Host.TakeErrors());
    }

    [Fact]
    public void ALateReplyDoesNotSetThePlayerBack()
    {
        Open("Revive");
        world.Faults.Add(Fault.Delay(Target.Command("minigame/play"), seconds: 4, times: 1) with { After = true });
        game.Press("Revive");
        world.Run(2);
        game.Press("Give up");
        world.Run(3);
        game.FetchMiniGame();
        Assert.Equal("I", Model.State);

        world.Faults.Add(Fault.Delay(Target.Command("minigame/getUserPlanProgress"), seconds: 4, times: 1) with { After = true });
        game.Do(() => MiniGamesController.Instance.SendMiniGameGetUserPlanProgressCommand(Model.Plan, openPopup: false, VelmoraPopupAddMode.AddToQueueEnd));
        game.GoToStage(2, DishKind.Bomb);
        game.Lift();
        world.Run(4);
        Assert.Equal(("D", true), (Model.State, game.Host.FindButton("Give up") != null));
    }

    [Fact]
    public void AScreenThatIsOpenedAgainDuringAPickLiftsOnlyDomesThatTheServerKnowsOf()
    {
        Open("dish");
        world.Faults.Add(Fault.Delay(Target.Command("minigame/play"), seconds: 6, times: 1) with { After = true });
        game.ChooseDish(1);
        MiniGamesController.Instance.CloseMiniGame();
        world.Run(1);
        game.OpenMiniGame();
        game.ChooseDish(1);
        world.Run(15);
        Assert.Equal(1, Model.CurrentStage);
        game.Lift();
        Assert.Equal(2, Model.CurrentStage);
    }

    [Fact]
    public void ADoubleClickPaysOneEntryFee()
    {
        Open("Start");
        world.Faults.Add(Fault.Delay(Target.Command("minigame/play"), seconds: .3));
        var start = game.Host.FindButton("Start")!.Node.Middle;
        game.Host.Click(start);
        game.Host.Click(start);
        world.Run(2);
        Assert.Equal("I", Model.State);
    }

    [Theory]
    [InlineData("dish")]
    [InlineData("Give up")]
    [InlineData("Collect")]
    public void WithoutAServerTheGameClosesAndSaysSo(string move)
    {
        Open(move);
        world.Faults.Add(Fault.Cut(Target.Command("minigame/*")));
        Move(move);
        world.Run(SecondsOfTries);
        Assert.Equal(Failure, Popup);
        Assert.NotEmpty(game.Host.TakeErrors());
        world.Faults.Clear();
        game.Press("OK");
        world.Run(1);
        game.OpenMiniGame();
    }

    [Theory]
    [InlineData("icon", true)]
    [InlineData("screen", false)]
    [InlineData("texts", false)]
    public void AMissingFileIsToldUnlessItIsOnlyTheIcon(string missing, bool opens)
    {
        world.Backend.Get<MiniGame>().Missing = missing;
        game.LogInWithMiniGame();
        game.Do(() => RummyMiniGameController.Instance.OpenMiniGame());
        world.Run(5);
        Assert.Equal(opens ? nameof(RummyVelmoraOverlayWrapper) : Failure, Popup);
        Assert.Equal(1, PopupManager.Instance.ActivePopupCount);
        Assert.NotEmpty(game.Host.TakeErrors());
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(0, true)]
    [InlineData(1, true)]
    [InlineData(2, false)]
    [InlineData(2, true)]
    public void PrizesAreCreditedOnceAlsoIfTheReplyIsLateOrLost(int lostReplies, bool isClosed)
    {
        Open("Collect");
        var coins = User.GetCoins();
        var target = Target.Command("minigame/play");
        world.Faults.Add(lostReplies > 0 ? Fault.CutAfter(target, lostReplies) : Fault.Delay(target, seconds: 2) with { After = true });
        game.Press("Collect");
        if (isClosed)
            MiniGamesController.Instance.CloseMiniGame();
        // The balance that this brings has the prize already.
        BonusController.Instance.ClaimBonus(Bonus.BonusTypes.Hourly);
        world.Run(6);
        Assert.InRange(User.GetCoins() - coins, 100_000, 120_000);
        Assert.Equal(Owned(player => player.Coins), User.GetCoins());
        Assert.Equal(lostReplies > 0, game.Host.TakeErrors().Count > 0);
    }

    [Fact]
    public void PrizesThatWerePaidInAnOutageComeAfterIt()
    {
        Open("Collect");
        var coins = User.GetCoins();
        world.Faults.Add(Fault.CutAfter(Target.Command("minigame/*")));
        game.Press("Collect");
        world.Run(10);
        Assert.Equal((Failure, coins), (Popup, User.GetCoins()));
        world.Faults.Clear();
        world.Run(10);
        Assert.InRange(User.GetCoins() - coins, 100_000, 120_000);
        Assert.Equal(Owned(player => player.Coins), User.GetCoins());
        Assert.NotEmpty(game.Host.TakeErrors());
    }

    /// <summary>The server refuses the second press, as it does when a reply was lost.</summary>
    [Fact]
    public void ASecondPressBeforeTheProgressBringsNoMorePrizes()
    {
        Open("Collect");
        game.Do(() => Model.TierGoods.Goods.Add(new GoodVoucher(1, 250, 250, "C", new(2030, 1, 1), new() { MinBuyIn = 250, MaxBuyIn = 250 })));
        var before = Vouchers;
        world.Faults.Add(Fault.Delay(Target.Command("minigame/getUserPlanProgress"), seconds: 8, times: 1));
        game.Press("Collect");
        world.Run(5.5);
        game.Press("Collect");
        world.Run(8);
        Assert.Equal((before + 1, "P"), (Vouchers, Model.State));
        Assert.NotEmpty(game.Host.TakeErrors());
    }

    [Fact]
    public void ALoginBetweenACollectAndItsReplyHasBroughtThePrizes()
    {
        Open("Collect");
        world.Faults.Add(Fault.Delay(Target.Command("minigame/play"), seconds: 2, times: 1) with { After = true });
        game.Do(() => Model.TierGoods.Goods.Add(new GoodVoucher(1, 250, 250, "C", new(2030, 1, 1), new() { MinBuyIn = 250, MaxBuyIn = 250 })));
        game.Press("Collect");
        MiniGamesController.Instance.CloseMiniGame();
        game.LogInWithMiniGame();
        world.Run(4);
        Assert.Equal(
            (Owned(player => player.Coins), Owned(player => player.Belongings.Vouchers.Sum(vouchers => vouchers.Count)), "P"),
            (User.GetCoins(), Vouchers, Model.State));
    }

    [Theory]
    [InlineData("getActivePlan")]
    [InlineData("getUserPlanProgress")]
    public void ARequestThatALoginMakesNeedlessIsNoError(string command)
    {
        game.LogInWithMiniGame();
        world.Faults.Add(Fault.Delay(Target.Command("minigame/" + command), seconds: 2, times: 1));
        game.Do(() => RummyMiniGameController.Instance.CheckMiniGameUnlocked());
        world.Run(1);
        game.LogIn();
        world.Run(3);
        Assert.Empty(game.Host.TakeErrors());
    }

    [Fact]
    public void AnEndedPlanClosesTheGameWithAWordAndTheNextOneIsFetched()
    {
        world.Backend.Get<MiniGame>().EndsInAMinute = true;
        Open("Start");
        world.Run(62);
        Assert.Equal(MiniGamesController.EXPIRATION_MESSAGE, Popup);
        Assert.Null(Model.ActivePlan);
        game.FetchMiniGame(server => server.EndsInAMinute = false);
        Assert.NotNull(Model.ActivePlan);
    }

    [Fact]
    public void WhoAsksForAPlanThatEndedInTheLobbyIsToldAndGetsTheNextOne()
    {
        Open("Start");
        game.Press("CloseButton");
        world.Run(1);
        world.Backend.Get<MiniGame>().HasNoPlan = true;
        game.Do(() => RummyMiniGameController.Instance.OpenMiniGame());
        world.Run(1);
        Assert.Equal((MiniGamesController.EXPIRATION_MESSAGE, null), (Popup, Model.ActivePlan));
        world.Backend.Get<MiniGame>().HasNoPlan = false;
        world.Run(3);
        Assert.NotNull(Model.ActivePlan);
        Assert.NotEmpty(game.Host.TakeErrors());
    }

    /// <param name="secondsAhead">The device's clock is fast by these.</param>
    [Theory]
    [InlineData(0, .7)]
    [InlineData(5, 15)]
    public void WhenAPlanHasEndedTheNextOneOpens(int secondsAhead, double secondsAfterEnd)
    {
        game.LogInWithMiniGame();
        var plan = Model.ActivePlan;
        world.Skip(DateTimeOffset.FromUnixTimeSeconds(Model.EndDate) - world.Now - TimeSpan.FromSeconds(1));
        world.SetClock(TimeSpan.FromSeconds(-secondsAhead));
        world.Run(1 + secondsAfterEnd);
        game.Do(() => RummyMiniGameController.Instance.OpenMiniGame());
        world.Run(3);
        Assert.Equal((nameof(RummyVelmoraOverlayWrapper), true), (Popup, Model.ActivePlan > plan));
    }

    [Fact]
    public void TheTicketsForTheLobbysButtonComeAlsoIfTheirAnswerWasLost()
    {
        game.LogIn();
        world.Faults.Add(Fault.Cut(Target.Command("minigame/getUserPlanProgress"), times: 2));
        game.Do(RummyMiniGameController.Instance.Initialize);
        game.Do(RummyMiniGameController.Instance.CheckMiniGameUnlocked);
        world.RunUntil(() => Model.MainCurrency.balance > 0);
        Assert.NotEmpty(game.Host.TakeErrors());
    }

    [Fact]
    public void WhoeverHasGoneOnToSomethingElseHearsOfNoFailure()
    {
        game.LogInWithMiniGame();
        world.Faults.Add(Fault.Cut(Target.Command("minigame/getUserPlanProgress")));
        world.Faults.Add(Fault.Delay(Target.Command("minigame/getUserPlanProgress"), 1));
        game.Do(() => RummyMiniGameController.Instance.OpenMiniGame());
        world.Run(.5);
        PopupManager.Instance.ShowMessagePopup("Something else", AddMode.ShowAndRemove);
        world.Run(5);
        Assert.Equal(("Something else", 1), (Popup, PopupManager.Instance.ActivePopupCount));
        Assert.NotEmpty(game.Host.TakeErrors());
    }

    [Fact]
    public void WithoutAnOfferOfGemsThePlayerIsToldAndStaysInTheGame()
    {
        Open("Start");
        world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => (visit.Player.Belongings.Gems, visit.Player.Belongings.Tickets) = (4, 0));
        game.FetchMiniGame();
        world.Faults.Add(Fault.Cut(Target.Command("ims")));
        game.Press("Start");
        world.Run(2);
        Assert.Equal(Failure, Popup);
        game.Press("OK");
        world.Run(2);
        Assert.Equal((nameof(RummyVelmoraOverlayWrapper), 1), (Popup, PopupManager.Instance.ActivePopupCount));
        world.Faults.Clear();
        game.Press("Start");
        world.RunUntil(() => Popup == nameof(common.ims.views.IMSCashierPopup));
        Assert.NotEmpty(game.Host.TakeErrors());
    }

    [Fact]
    public void AnOfferOfGemsThatComesAfterTheGameWasLeftOpensNothing()
    {
        Open("Start");
        world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => (visit.Player.Belongings.Gems, visit.Player.Belongings.Tickets) = (4, 0));
        game.FetchMiniGame();
        world.Faults.Add(Fault.Delay(Target.Command("ims"), 3, times: 1));
        game.Press("Start");
        game.Do(MiniGamesController.Instance.CloseMiniGame);
        world.Run(5);
        Assert.Null(Popup);
    }

    [Fact]
    public void TheBackKeyClosesWhatLiesOnTop()
    {
        Open("Collect");
        game.GoToStage(2);
        game.Lift();
        game.Press("InfoButton");
        Back();
        Assert.Null(game.FindShade());
        game.Press("CloseButton");
        Assert.NotNull(game.FindShade());
        Back();
        Assert.Null(game.FindShade());
        game.Press("Collect");
        game.Press("Collect");
        Back();
        game.Press("Collect");
        world.Run(2);
        Assert.Equal(("P", nameof(RummyVelmoraOverlayWrapper)), (Model.State, Popup));
        Back();
        Assert.Null(Popup);

        void Back()
        {
            game.Host.PressKey(KeyCode.Escape);
            world.Run(1);
        }
    }

    [Fact]
    public void TheRulesBringTheGameWithThem()
    {
        game.LogInWithMiniGame();
        game.Do(() => RummyMiniGameController.Instance.OpenMiniGameInfo());
        world.Run(3);
        Assert.Equal((nameof(RummyVelmoraOverlayWrapper), 1), (Popup, PopupManager.Instance.ActivePopupCount));
        foreach (var button in (string[])["Forth", "Forth", "Back", "CloseRules", "Start"])
            game.Press(button);
    }

    [Fact]
    public void AnotherPlayerSeesNothingOfTheOneBeforeHim()
    {
        Open("Start");
        MiniGamesController.Instance.CloseMiniGame();
        world.Faults.Add(Fault.Delay(Target.Command("minigame/getUserPlanProgress"), seconds: 2, times: 1) with { After = true });
        game.FetchMiniGame();
        game.LogIn("newcomer");
        world.Run(3);
        Assert.Equal((null, 0, 0, 0), (Model.ActivePlan, Model.MaxStageReached, Model.SecondaryItemCurrency.balance, Model.MainCurrency.balance));
        game.FetchMiniGame();
        Assert.Null(Model.ActivePlan);
    }

    [Fact]
    public void TheLobbysPlanIsFreeThenRestsAndGemsWakeTheCook()
    {
        PlayTheLobbysPlan();
        var countdown = game.Host.Root.GetBelow<MiniGameDialogueView>()!._timerText;
        world.Run(5);
        Assert.StartsWith("03:59:5", countdown.Content);
        world.Skip(TimeSpan.FromHours(3));
        world.Run(1.1);
        Assert.StartsWith("00:59:5", countdown.Content);
        var gems = Model.SecondaryItemCurrency.balance;
        game.Press("Start");
        world.Run(2);
        Assert.Equal(("I", gems - 10), (Model.State, Model.SecondaryItemCurrency.balance));
    }

    [Fact]
    public void TheCookWakesByHimselfAlsoIfTheDevicesClockIsFast()
    {
        PlayTheLobbysPlan();
        world.SetClock(TimeSpan.FromSeconds(-5));
        world.Skip(TimeSpan.FromHours(4) - TimeSpan.FromSeconds(10));
        world.Run(25);
        Assert.Equal("P", Model.State);
    }

    private T Owned<T>(Func<Player, T> read) => world.Backend.Visit(User.GetID(), visit => read(visit.Player));

    private void PlayTheLobbysPlan()
    {
        world.Backend.Get<MiniGame>().IsOfLobby = true;
        Open("Start");
        while (game.Host.FindButton("Next") != null)
        {
            // The tap goes through the bubble that asks for it.
            game.Host.Click(game.Host.Root.GetBelow<MiniGameDialogueView>()!._clickToContinueText.Middle);
            world.Run(1);
        }
        var tickets = Model.MainCurrency.balance;
        game.Press("Start");
        world.Run(2);
        Assert.Equal(("I", 6, tickets), (Model.State, Model.StagesAmount, Model.MainCurrency.balance));
        game.Lift();
        foreach (var _ in Enumerable.Range(0, 3))
        {
            game.Press("Collect");
            world.Run(1);
        }
    }

    /// <summary>Brings the game to where this move can be made.</summary>
    private void Open(string move)
    {
        game.LogInWithMiniGame();
        game.OpenMiniGame();
        if (move == "Start")
            return;
        game.Press("Start");
        world.Run(2);
        if (move is "Revive" or "Give up")
        {
            game.GoToStage(2, DishKind.Bomb);
            game.Lift();
        }
        else if (move == "Collect")
        {
            game.GoToStage(10);
            game.Lift();
        }
    }

    private void Move(string move)
    {
        if (move == "dish")
            game.ChooseDish(1);
        else
            game.Press(move);
        world.Run(4);
    }
}
