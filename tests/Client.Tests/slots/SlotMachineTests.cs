using cardGames.controllers;
using cardGames.models;
using cardGames.views.popups;
using common;
using common.controllers;
using common.ims.model;
using common.models;
using Engine;
using LocalServer;
using sideGames;

namespace Client.Tests;

public sealed class SlotMachineTests : SlotRun
{
    [Theory]
    [InlineData("seven Z melon orange gem melon clover bell cherries", "seven melon / * gem * / * bell *")]
    [InlineData("bell Z melon cherries Z horseshoe seven Z bell", "bell melon / cherries horseshoe / seven bell")]
    public void TheReelsRestOnTheServersNames(string names, string shown)
    {
        Open();
        SpinToEnd(names);
        var expected = shown.Split(" / ");
        foreach (var (reel, rest) in Shown.Split(" / ").Zip(expected))
        {
            // Beside a symbol in the middle there are two by chance, which are cut at the window's edges.
            Assert.Equal(rest.Replace("* ", "").Replace(" *", ""), rest.Contains('*') ? reel.Split(' ')[reel.Split(' ').Length / 2] : reel);
        }
    }

    [Theory]
    [InlineData(.01)]
    [InlineData(4)]
    public void BetAndWinAreShownWhenTheAnswerIsThereAndTheReelsHaveStopped(double delay)
    {
        Open();
        World.Faults.Add(Fault.Delay(SpinCommand, delay, times: 1));
        var balances = new List<long> { Machine.MyCoinBalance };
        Game.Spin(Win);
        while (Machine.IsSpinning)
        {
            World.Step();
            if (balances[^1] != Machine.MyCoinBalance)
                balances.Add(Machine.MyCoinBalance);
            if (Machine.AllReelClasses[0].MoveSpeed >= 5_000 && balances.Count == 1)
                Assert.True(delay > 1, "An answer that has come shows its bet.");
        }
        Assert.Equal([25_000, 24_600, 44_600], balances);
        Assert.Equal((44_600, 44_600), (Coins, ServersCoins));
        World.Run(.9);
        Assert.Equal(("Payline 4 Paid 20,000", "20,000"), (Machine.PaylineResultText.Content, Machine.TotalResultText.Content));
        Assert.Equal([3], Enumerable.Range(0, 5).Where(line => Machine.ScoreLinesParent.Children[line].Active));
    }

    [Fact]
    public void ABetThatCanNoLongerBePaidFallsWhenTheReelsHaveStopped()
    {
        ServersCoins = 700;
        Open();
        ChooseBet(2);
        var bet = Machine.SelectedBet;
        Game.Spin(Nothing);
        while (Machine.IsSpinning)
        {
            Assert.Equal($"{bet:N0}", Machine.Footer.BetValuesText.Content);
            World.Step();
        }
        Assert.InRange(Machine.SelectedBet, 1, bet - 1);
    }

    [Fact]
    public void AfterALostHighestBetThePlayerCanRaiseTheLowerOneAgain()
    {
        ServersCoins = 1_000_000;
        Open();
        var highest = Machine.InitialisedData!.bLt[^1];
        ServersCoins = highest + Machine.InitialisedData.bLt[1] + 1;
        Game.Press("BackButton");
        Open();
        World.Backend.Get<Slots>().NextResult = Nothing;
        Game.Do(Machine.Footer.OnMaxBetButtonClick);
        Assert.Equal((highest, false), (Machine.SelectedBet, CanRaise()));
        AwaitStop();
        World.Run(.1);
        Assert.Equal((true, true), (Machine.SelectedBet < highest, CanRaise()));

        bool CanRaise() => Machine.Footer.AllFooterButtons[2].Reacts;
    }

    [Fact]
    public void ABetThatThePlayerRaisesAfterAPurchaseStaysWhenMoreCoinsCome()
    {
        Open();
        ServersCoins = 700;
        SpinToEnd(Nothing);
        World.Run(1);
        Receive(2_000_000);
        var highest = Machine.InitialisedData!.bLt.Count - 1;
        ChooseBet(highest);
        Receive(2_000_500);
        Assert.Equal((2_000_500, highest), (Machine.MyCoinBalance, Machine.SelectedBetIndex));

        void Receive(long balance) => Game.Do(() => ModelManager.Instance.GetUser()!.SetCoins(balance));
    }

    [Fact]
    public void AFailedSpinTakesNothingAndGivesTheButtonsBack()
    {
        Open();
        SpinToEnd(Nothing);
        var coins = Coins;
        foreach (var (error, text) in new[]
        {
            (800, "Authentication Failed"), (900, "Command Validation Error"), (Slots.TooFewCoins, "Insuficient Funds"), (5001, "UnKnown Flow"),
            (5002, "Re Login Required"), (77, "Please check your Internet Connection"), (0, "Please check your Internet Connection"),
        })
        {
            World.Faults.Add(error == 0 ? Fault.Silence(SpinCommand, times: 1) : Fault.Error(SpinCommand, error, times: 1));
            Game.Do(() => Machine.StartSlots(true));
            Await(() => !Machine.IsSpinning);
            World.Run(.5);
            Assert.Equal((text, "active, bet on", false), (Machine.PaylineResultText.Content, Buttons, Machine.AutoSpin));
            Assert.Equal((coins, coins), (Coins, Machine.MyCoinBalance));
            Assert.All(Shown.Split(" / "), reel => Assert.Equal(2, reel.Split(' ').Length));
            Assert.Equal(error == Slots.TooFewCoins, Popups.GetOpenPopup is InsufficientFundsPopup);
            ClosePopups();
        }
        SpinToEnd(Nothing);
        Assert.Equal(coins - 400, Coins);
    }

    [Theory]
    [InlineData(FaultKind.Cut)]
    [InlineData(FaultKind.Delay)]
    public void ABookedSpinWithoutAnAnswerIsShownByTheNextPressAndPaidOnce(FaultKind kind)
    {
        Open();
        World.Faults.Add(new(SpinCommand, kind) { Seconds = 12, Times = 1, After = true });
        SpinToEnd(Win);
        World.Run(3);
        Assert.Equal((25_000, 44_600), (Coins, ServersCoins));
        SpinToEnd(Nothing);
        Assert.Equal((44_600, 44_600, 20_000), (Coins, ServersCoins, Machine.SpinData!.tPt));
        SpinToEnd(Nothing);
        Assert.Equal((44_200, 44_200), (Coins, ServersCoins));

        World.Faults.Add(Fault.CutAfter(SpinCommand, times: 1));
        SpinToEnd(Win);
        // The line comes back only after the machine has closed.
        World.Faults.Add(Fault.Cut(Target.Command("initThreeReelsSlot"), times: 2));
        Game.Press("BackButton");
        World.Run(10);
        Assert.Equal((63_800, 63_800), (Coins, ServersCoins));
    }

    [Fact]
    public void ABonusDuringASpinBringsItsOwnCoinsAtOnceAndTheWinWhenTheReelsStop()
    {
        Open();
        Game.Spin(Win);
        World.RunUntil(() => Machine.MyCoinBalance == 24_600);
        Game.Do(() => BonusController.Instance.ClaimBonus(Bonus.BonusTypes.Hourly));
        World.RunUntil(() => Machine.MyCoinBalance != 24_600);
        var bonus = ServersCoins - 44_600;
        World.Run(.3);
        Assert.Equal((24_600 + bonus, 24_600 + bonus, true), (Machine.MyCoinBalance, Popups.Lobby_coins_balance!.Amount, Machine.IsSpinning));
        AwaitStop();
        World.Run(.3);
        Assert.Equal((ServersCoins, ServersCoins), (Machine.MyCoinBalance, Popups.Lobby_coins_balance.Amount));
    }

    [Theory]
    [InlineData("bonus")]
    [InlineData("purchase")]
    public void CoinsThatOvertakeASpinsAnswerDontShowItsWin(string source)
    {
        var bought = new IMSGoodsList { CoinsValue = 50_000 };
        Open();
        World.Faults.Add(Fault.Delay(SpinCommand, 5, times: 1) with { After = true });
        Game.Spin(Win);
        World.Run(.5);
        if (source == "bonus")
            Game.Do(() => BonusController.Instance.ClaimBonus(Bonus.BonusTypes.Hourly));
        else
            Game.Do(() => CashierController.Instance.OnPurchaseCompleted(new("1") { Result = new(Credit(50_000), bought, Cashier: null) }));
        World.Run(.5);
        var most = ServersCoins - 20_000 + 400;
        while (Machine.IsSpinning)
        {
            Assert.InRange(Popups.Lobby_coins_balance!.Amount, 24_600, most);
            World.Step();
        }
        CashierController.Instance.TakeResult(bought)?.IsSeen = true;
        Await(() => Popups.Lobby_coins_balance!.Amount == ServersCoins);
        Assert.Equal((ServersCoins, ServersCoins), (Coins, Machine.MyCoinBalance));

        CoinBalance Credit(long coins)
        {
            ServersCoins += coins;
            return new(ServersCoins, Number: 1_000, Host.Time.Real);
        }
    }

    [Fact]
    public void HoldingTheButtonSpinsUntilTheCoinsEndAndLeadsToTheOffer()
    {
        ServersCoins = 700;
        Open();
        ChooseBet(1);
        var button = Machine.SpinButton.Node;
        World.Backend.Get<Slots>().NextResult = Nothing;
        Host.Press(button.Middle);
        World.Run(1);
        Host.Release(button.Middle);
        World.Step();
        Assert.Equal((true, "auto, bet off", false), (Machine.AutoSpin, Buttons, Machine.BackButton.CanBeUsed));
        for (var left = 3; left > 0; left--)
        {
            AwaitStop();
            World.Backend.Get<Slots>().NextResult = Nothing;
            World.Run(1);
        }
        World.RunUntil(() => Popups.GetOpenPopup is InsufficientFundsPopup);
        Assert.Equal((false, 100, "active, bet on", true), (Machine.AutoSpin, Coins, Buttons, Machine.BackButton.CanBeUsed));
    }

    [Fact]
    public void KeysReachTheButtonAndSpin()
    {
        Open();
        for (var stops = 0; stops < 10 && Host.Input.Selected != Machine.SpinButton.Node; stops++)
            Host.PressKey(KeyCode.Tab);
        Host.PressKey(KeyCode.Enter);
        Assert.Equal((true, false), (Machine.IsSpinning, Machine.AutoSpin));
        AwaitStop();
        Assert.Equal("active, bet on", Buttons);
    }

    [Fact]
    public void TheNextPressOrMinimisingEndsAutomaticSpins()
    {
        Open();
        foreach (var end in new Action[] { () => Host.Click(Machine.SpinButton.Node), () => Host.SetMinimised(true) })
        {
            Game.Do(() => Machine.StartSlots(true));
            World.Run(1);
            end();
            World.Run(10);
            Assert.Equal((false, false, "active, bet on"), (Machine.AutoSpin, Machine.IsSpinning, Buttons));
            Host.SetMinimised(false);
            World.Step();
        }
    }

    [Theory]
    [InlineData("a press that stops automatic spins in their pause")]
    [InlineData("a release beside the button")]
    [InlineData("a long hold beside the button")]
    [InlineData("the loss of the keyboard")]
    public void NoBetIsTakenBy(string gesture)
    {
        Open();
        var button = Machine.SpinButton.Node.Middle;
        if (gesture.StartsWith("a press"))
        {
            Game.Do(() => Machine.StartSlots(true));
            AwaitStop();
        }
        var coins = ServersCoins;
        Host.MoveTo(button);
        Host.Press(button);
        if (gesture.Contains("beside"))
            Host.MoveTo(button with { Y = button.Y - 300 });
        if (gesture.Contains("long"))
            World.Run(1);
        if (gesture.Contains("keyboard"))
            Host.Input.FocusLost();
        World.Step();
        Host.Release(Host.Input.Pointer.Position);
        World.Run(3);
        Assert.Equal((coins, false, "active, bet on"), (ServersCoins, Machine.AutoSpin, Buttons));
    }

    [Fact]
    public void FreeGamesGoOnByThemselvesAndEndAlsoWithoutCoins()
    {
        const string Gems = "gem seven bell gem bell clover gem orange melon orange horseshoe clover cherries melon bell";
        const string Blank = "seven bell orange cherries melon clover bell orange seven clover horseshoe melon orange cherries bell";
        ServersCoins = 100;
        Open(SideGames.Slot5);
        Game.Spin(Gems);
        var left = new List<int>();
        for (var spin = 0; spin <= 10; spin++)
        {
            Await(() => Machine is { IsSpinning: true, SpinData: { } data } && (left.Count == 0 || data.fSLt != left[^1]));
            left.Add(Machine.SpinData!.fSLt);
            World.Backend.Get<Slots>().NextResult = Blank;
            Await(() => !Machine.IsSpinning);
        }
        World.Run(1);
        Assert.Equal(Enumerable.Range(0, 11).Reverse(), left);
        Assert.Equal((false, false, 0, "active, bet on"), (Machine.IsSpinning, Machine.IsFreeSpinAvailable, Coins, Buttons));
    }

    [Fact]
    public void AFailedSpinTakesTheBigWinOfTheLastOneAway()
    {
        Open(SideGames.Slot5);
        Game.Spin("orange seven clover bell seven cherries melon seven horseshoe melon seven orange cherries seven bell");
        Await(() => Machine.BigWinPanel!.Active);
        World.Faults.Add(Fault.Error(SpinCommand, 900, times: 1));
        Game.Spin();
        Await(() => !Machine.IsSpinning);
        World.Run(3);
        Assert.False(Machine.BigWinPanel!.Active);
    }

    [Theory]
    [InlineData(SideGames.Slot3, 1.0 / 60)]
    [InlineData(SideGames.Slot3, .1)]
    [InlineData(SideGames.Slot5, .1)]
    public void TheWindowIsFullOfSymbolsInEveryFrame(SideGames kind, double frame)
    {
        Open(kind);
        for (var spin = 0; spin < 2; spin++)
        {
            Game.Spin();
            while (Machine.IsSpinning)
            {
                World.Step(frame);
                Assert.All(Shown.Split(" / "), reel => Assert.InRange(reel.Split(' ', StringSplitOptions.RemoveEmptyEntries).Length, kind == SideGames.Slot3 ? 2 : 3, 4));
            }
        }
    }

    [Theory]
    [InlineData(3200, 5, 250, 1)]
    [InlineData(3200, 5, 50, 5)]
    [InlineData(3200, 2, 4_000, 5)]
    public void MaxBetChoosesTheHighestThatCanBePaid(int highest, int chosen, long coins, int expected)
    {
        ServersCoins = coins;
        Open();
        Assert.Equal(highest, Machine.InitialisedData!.bLt[^1]);
        ChooseBet(chosen);
        Game.Press("MaxBet");
        Assert.Equal(expected, Machine.SelectedBetIndex);
        World.Run(.5);
        Assert.Equal(coins < 100, Popups.GetOpenPopup is InsufficientFundsPopup);
    }

    [Fact]
    public void NothingIsBetWhileThePlayerReadsThePayTableOrLooksAtTheStore()
    {
        Open();
        Game.Press("Pay table");
        World.Run(1);
        Game.Press("MaxBet");
        World.Run(1);
        Assert.Equal((false, 25_000), (Machine.IsSpinning, ServersCoins));
        Assert.True(Machine.SpinButton.Node.Get<Group>()!.Opacity < 1);
        Machine.PayTablePanel.Close();
        World.Step();
        Assert.Equal(1, Machine.SpinButton.Node.Get<Group>()!.Opacity);

        Game.Do(() => Machine.StartSlots(true));
        World.Run(.5);
        Game.Do(() => Popups.ShowMessagePopup("The store", AddMode.ShowAndRemove));
        var store = Popups.GetOpenPopup;
        AwaitStop();
        World.Run(10);
        Assert.Equal((24_600, store, true), (ServersCoins, Popups.GetOpenPopup, Machine.AutoSpin));

        ClosePopups();
        Await(() => Machine.IsSpinning);
    }

    [Fact]
    public void TheBackKeyClosesThePayTableThenTheMachineAndOnlyThenAsksToLeave()
    {
        Open();
        Game.Press("Pay table");
        World.Step();
        Assert.False(Machine.CanRunSlots);
        Back();
        Assert.Equal((true, null), (Machine.CanRunSlots, Popups.GetOpenPopup));
        Game.Spin(Nothing);
        Back();
        Assert.True(Launcher.IsMiniGameOpen());
        AwaitStop();
        Back();
        Assert.Equal((false, null), (Launcher.IsMiniGameOpen(), Popups.GetOpenPopup));

        void Back()
        {
            Host.PressKey(KeyCode.Escape);
            World.Step();
        }
    }
}
