/*
 * Plays the mini-game through the client's own buttons and dishes and compares what the client
 * shows with what the local server has stored. Most tests enter by Begin, which logs in and opens
 * the game directly, while those about the lobby launch the whole client. GoToStage brings the run
 * to a stage, if wished with a given kind of dish, and Lift or ChooseDish then plays it. Run,
 * OnClient and OnServer turn the state into plain values that can be compared before and after a
 * step. One test speaks to a bare server without a client.
 */
using System.Text.Json.Nodes;
using cardGames;
using cardGames.models;
using cardGames.views.popups;
using common;
using Engine;
using LocalServer;
using rummy.views;
using Velmora.Bits.Goods.Models;
using Velmora.Bits.Minigame;
using Velmora.Bits.Minigame.View;

namespace Client.Tests;

/// <summary>The mini-game from the lobby's button to the prizes, played with the pointer on the real server.</summary>
public sealed class MiniGameRunTests : IDisposable
{
    private readonly TestWorld world = new(seed: 5);
    /// <summary>
    /// Set by each test that needs a client, since some join and others launch. Press, Pointer and
    /// Dish fail before that.
    /// </summary>
    private TestGame game = null!;

    private static MiniGameModel Model => MiniGameModel.Instance;

    private static (long Coins, long Gems, long Tickets) OnClient =>
        (ModelManager.Instance.GetUser()!.GetCoins(), Model.SecondaryItemCurrency.balance, Model.MainCurrency.balance);

    /// <summary>
    /// The tuple has the same order and types as OnClient, hence the cast of the tickets, so the
    /// two can be compared as a whole. The player's ID comes from the client, which must be logged
    /// in.
    /// </summary>
    private (long Coins, long Gems, long Tickets) OnServer => world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(),
        visit => (visit.Player.Coins, visit.Player.Belongings.Gems, (long)visit.Player.Belongings.Tickets));

    private MiniGameLobbyFTUE_Overlay? Pointer => game.Host.Root.GetBelow<MiniGameLobbyFTUE_Overlay>();

    /// <summary>All that a player sees of his run.</summary>
    private static string Run => string.Join(" | ", Model.State, Model.CurrentStage, Model.RevivesLeft, Words(Model.TierGoods),
        Model.State == "I" ? string.Join(" + ", Model.NextStageOtherGoods.Prepend(Model.NextStageWonGoods).Select(Words)) : "");

    /// <summary>The dish that keys have selected.</summary>
    private MiniGamePrizeBox? Dish => game.Host.Input is { IsSelectedByKeys: true, Selected: { } selected } ? selected.GetAbove<MiniGamePrizeBox>() : null;

    public void Dispose() => world.Dispose();

    /// <summary>
    /// The prizes must arrive in three places: in the server's account, in the client's model, and
    /// in the lobby's coin display once the game is closed.
    /// </summary>
    [Fact]
    public void TheDaysFreeTicketLeadsFromTheLobbyIntoTheGameAndThePrizesBackOut()
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(3);
        game.Press("ActionButton");
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is RummyVelmoraOverlayWrapper);
        Assert.Equal(4, Model.MainCurrency.balance);
        Press("Start");
        for (var stage = 1; stage <= 3; stage++)
        {
            game.GoToStage(stage);
            game.Lift();
        }
        Assert.Equal(3, Model.CurrentStage);
        // Taken before the first "Collect", so the coins gained are those of the collecting.
        var before = OnServer;
        foreach (var button in (string[])["Collect", "Collect", "Collect"])
            Press(button);
        Assert.Equal("P", Model.State);
        Assert.True(OnServer.Coins > before.Coins);
        Assert.Equal(OnServer, OnClient);
        Press("CloseButton");
        Assert.False(PopupManager.Instance.IsPopupShown);
        Assert.Equal(OnServer.Coins, CardGamesPopupManager.Instance.Lobby_coins_balance!.Amount);
    }

    /// <summary>Coins join those that are there, and a new kind can come between two others.</summary>
    [Fact]
    public void EachPrizeLandsWhereItWillLie()
    {
        game = world.Join(SamplePlayer.Device);
        game.LogInWithMiniGame();
        game.OpenMiniGame();
        Press("Start");
        var places = new HashSet<int>();
        for (var stage = 2; stage <= 9; stage++)
        {
            game.GoToStage(stage);
            var prizes = game.Host.Root.GetBelow<MiniGameGoodsInventory>()!;
            // The flying prize is found as a new last child of the inventory, so the children are
            // counted before the dish is chosen.
            var parts = prizes.Node.Children.Count;
            var before = Model.TierGoods.Goods.Select(good => $"{good}").ToList();
            game.ChooseDish(1);
            world.RunUntil(() => prizes.Node.Children.Count > parts);
            var prize = prizes.Node.Children[^1];
            var landing = prize.Middle;
            world.RunUntil(() =>
            {
                // The flying prize is destroyed on arrival, so its last position while alive is
                // kept as the place of landing.
                landing = prize.IsAlive() ? prize.Middle : landing;
                return Model.TierGoods.Goods.Exists(good => !before.Contains($"{good}"));
            });
            world.Run(.1);
            // Goods are compared by their text. A larger amount of coins changes the text just as
            // a new kind does, so this finds the slot in both cases.
            var place = Model.TierGoods.Goods.FindIndex(good => !before.Contains($"{good}"));
            Assert.Equal(prizes._goodsContainer.ViewAt(place)!.Middle.X, landing.X, tolerance: 2f);
            places.Add(place);
        }
        // Had each prize gone to the same slot, the test would not show that the landing place
        // follows the slot.
        Assert.True(places.Count > 1);
    }

    /// <summary>
    /// The claim's answer is delayed by 8 seconds. The waiting sign must show after one second and
    /// be gone before the answer comes, so the player can open the store meanwhile. The bonus may
    /// then cover the store for a while, but the mini-game has to wait until the store is closed.
    /// </summary>
    [Fact]
    public void OnASlowLineTheFreeTicketShowsThatItComesAndReplacesNoStore()
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(3);
        world.Faults.Add(Fault.Delay(Target.Command("claimDynamicBonus"), 8));
        game.Press("ActionButton");
        world.Run(1);
        Assert.True(CardGamesPopupManager.Instance.IsWaitingIndicationOn());
        world.RunUntil(() => !CardGamesPopupManager.Instance.IsWaitingIndicationOn(), 6);
        CardGamesPopupManager.Instance.ShowCashierIMSPopup(AddMode.ShowAndRemove, false, false, OpenType.OTHER);
        var store = PopupManager.Instance.GetOpenPopup;
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is GeneralBonusPopup, 6);
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup == store, 10);
        world.Run(5);
        Assert.Same(store, PopupManager.Instance.GetOpenPopup);
        PopupManager.Instance.HidePopup();
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is RummyVelmoraOverlayWrapper, 10);
    }

    /// <summary>
    /// Sounds are sampled one step after the loading popup begins to close on the second opening.
    /// The path's music and one assistant's line must be playing then, and no closing sound of a
    /// panel.
    /// </summary>
    [Fact]
    public void TheSecondOpeningHasItsMusicAndTheOwlToo()
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(3);
        game.Press("ActionButton");
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is RummyVelmoraOverlayWrapper);
        world.Run(8);
        Press("CloseButton");
        world.Run(8);
        game.Press("MiniGame");
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is LoadingAssetPopup { IsClosing: true });
        world.Step();
        var heard = SoundsController.Instance.EffectSources.Where(source => source.IsPlaying).Select(source => Path.GetFileName(source.Playing!.Clip.Name)).ToList();
        Assert.DoesNotContain("panel-close", heard);
        Assert.Single(heard, "treasure-path");
        Assert.Single(heard, name => name.StartsWith("assistant"));
    }

    [Fact]
    public void AtLevelSixteenAnOverlayPointsAtTheButton()
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        game = world.Launch().RunToLobby();
        // Read while the first client still lives, because the server's account is changed after
        // that client is gone.
        var id = ModelManager.Instance.GetUser()!.GetID();
        Assert.False(LobbyFooterView.Instance!.MiniGameHolder.Active);
        world.Run(2);
        game.Dispose();
        world.Backend.Visit(id, visit =>
        {
            visit.EndMatch(new(MatchOutcome.Won, "G", BuyIn: 250));
            visit.Player.Level = 16;
        });
        game = world.Launch().RunToLobby();
        // The many levels at once have opened other things too.
        world.RunUntil(() =>
        {
            if (PopupManager.Instance.GetOpenPopup is { IsClosing: false } popup)
                PopupManager.Instance.HidePopup(popup);
            // The overlays are put in a list before any is closed, as closing one may change the
            // tree that is being searched. The mini-game's own overlay is spared, since it is what
            // the loop waits for.
            game.Host.Root.AllBelow<FooterButtonOverlay>().Where(overlay => overlay != Pointer).ToList().ForEach(overlay => overlay.CloseOverlay());
            return Pointer != null;
        });
        Assert.Equal(20, game.Host.Root.GetBelow<LobbyHeaderView>()!.HeaderGemsText.Amount);
        game.Do(() => Pointer!.OpenMiniGameFromFTUE());
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is RummyVelmoraOverlayWrapper);
        Assert.Equal(4, Model.MainCurrency.balance);
    }

    /// <summary>
    /// One run from the start to the jackpot, with a restart after each kind of dish. CurrentStage
    /// counts the stages passed, so it reads 6 while the player stands at stage 7.
    /// </summary>
    [Fact]
    public void EachDishDoesWhatItPromisesAndARestartGoesOnWhereThePlayerWas()
    {
        Begin();
        Press("Start");
        AssertSurvivesRestart("I | 0 | 3");

        game.GoToStage(2, DishKind.Skip);
        // One stage is passed before this dish. A plain dish would lead to 2, the skipping one
        // leads to 4.
        game.Lift(2);
        AssertSurvivesRestart("I | 4 | 3");

        game.GoToStage(6, DishKind.EveryDish);
        // Read before the lift, because the next stage brings new goods into NextStageOtherGoods.
        // Fake items are left out, since they put nothing among the prizes.
        var prizes = Model.NextStageOtherGoods.Where(goods => !goods.IsFakeItem()).SelectMany(goods => goods.Goods).Select(good => good.TypeCode).Distinct().Order().ToList();
        game.Lift(3);
        Assert.Equal(prizes, Model.TierGoods.Goods.Select(good => good.TypeCode).Distinct().Order());
        AssertSurvivesRestart("I | 6 | 3");

        // The first revival is free, the next cost 10 and 20 gems. RevivesLeft falls with the
        // press on "Revive" and not with the bomb, so it is still one higher in state D. The gems
        // are read anew in each round, so each difference is a single cost.
        foreach (var (cost, revivesLeft) in new[] { (0, 2), (10, 1), (20, 0) })
        {
            var gems = OnServer.Gems;
            game.GoToStage(7, DishKind.Bomb);
            game.Lift();
            AssertSurvivesRestart($"D | 6 | {revivesLeft + 1}");
            Press("Revive");
            Assert.Equal(gems - cost, OnServer.Gems);
            AssertSurvivesRestart($"I | 6 | {revivesLeft}");
        }

        game.GoToStage(10);
        game.Lift();
        // The sounds belong to this client's host, so they are checked before the restart replaces
        // it.
        Assert.Contains(game.Host.Sound.Sounds, sound => sound.Clip.Name == "cues/quest-done");
        AssertSurvivesRestart("C | 9 | 0");
        Assert.Equal(100_000, Model.JackpotGoods.GetGoodsCoinsValue());
        var coins = OnServer.Coins;
        Press("Collect");
        // The jackpot of 100,000 comes together with the coins that the dishes gave on the way, so
        // the sum is checked as a range.
        Assert.InRange(OnServer.Coins - coins, 100_000, 110_000);
        AssertSurvivesRestart("P | 0 | 3 |  | ");
    }

    /// <summary>
    /// A skipping dish leads to a stage with one dish more. The keyboard's selection must then be
    /// on a dish again, without another press of Tab.
    /// </summary>
    [Fact]
    public void WhoPlaysByKeysIsStillAmongTheDishesWhenMoreOfThemCome()
    {
        Begin();
        Press("Start");
        game.GoToStage(5, DishKind.Skip);
        var boxes = game.Host.Root.AllBelow<MiniGamePrizeBox>(onlyActive: true).Count();
        // The limit of 20 presses lets a lost selection fail at the assertion below instead of
        // looping for ever.
        for (var presses = 0; presses < 20 && Dish == null; presses++)
            game.Host.PressKey(KeyCode.Tab);
        foreach (var more in (int[])[0, 1])
        {
            Assert.NotNull(Dish);
            Assert.Equal(boxes + more, game.Host.Root.AllBelow<MiniGamePrizeBox>(onlyActive: true).Count());
            var stage = Model.CurrentStage;
            game.Host.PressKey(KeyCode.Enter);
            // A stage can end without progress, in which case FindShade finds something and ends
            // the wait.
            world.RunUntil(() => Model.CurrentStage > stage || game.FindShade() != null, 20);
            world.Run(3);
        }
    }

    [Fact]
    public void OnlyAFullPocketMakesTheTicketsAButtonAndItsHintCanBeRead()
    {
        Begin();
        // A function and not a value, because the view is looked up again after the game has been
        // closed and reopened.
        var tickets = () => game.Host.Root.GetBelow<MiniGameTickets>()!;
        Assert.DoesNotContain(game.Host.FindReachable(), found => found.Node == tickets().button.Node);
        Press("CloseButton");
        SetBalance(gems: 100, tickets: 5);
        game.FetchMiniGame();
        game.OpenMiniGame();
        var hint = tickets().fullTicketsPrompt;
        Assert.True(hint.Active);
        var middle = hint.ToCanvas(hint.Size / 2);
        // The topmost node under the hint's middle must belong to the tickets, or the click would
        // go to something that covers them.
        Assert.True(game.Host.Input.Find(middle)[0].IsWithin(tickets().Node));
        game.Host.Click(middle);
        Assert.False(hint.Active);
    }

    /// <summary>
    /// Prizes stay in the run until they are collected, so the accounts on both sides are the same
    /// before the bomb and after giving up. Only TierGoods is emptied.
    /// </summary>
    [Fact]
    public void WhoGivesUpLosesHisPrizesAndNothingElse()
    {
        Begin();
        Press("Start");
        game.GoToStage(1);
        game.Lift();
        var before = OnServer;
        game.GoToStage(2, DishKind.Bomb);
        game.Lift();
        Press("Give up");
        Assert.Equal(("P", before, before), (Model.State, OnServer, OnClient));
        Assert.Empty(Model.TierGoods.Goods);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoLacksGemsComesToTheStoreAndBackOnce(bool buys)
    {
        Begin();
        // With no ticket and 4 gems "Start" cannot be paid, so it opens the store. The purchase
        // adds 20 gems, hence the 24 below.
        SetBalance(gems: 4, tickets: 0);
        game.FetchMiniGame();
        game.Press("Start");
        world.RunUntil(() => PopupManager.Instance.GetOpenPopup is common.ims.views.IMSCashierPopup);
        world.Run(2);
        if (buys)
        {
            game.Press("$0.99");
            game.Press("Pay");
            world.RunUntil(() => OnServer.Gems == 24);
            world.Run(3);
        }
        // Closes whatever the store has left open, one popup at a time, down to the mini-game. It
        // also ends if no popup is left, and the count below then fails.
        while (PopupManager.Instance.GetOpenPopup is { } popup and not RummyVelmoraOverlayWrapper)
        {
            PopupManager.Instance.HidePopup(popup);
            world.Run(1.5);
        }
        world.Run(2);
        Assert.Equal(1, PopupManager.Instance.ActivePopupCount);
        Assert.IsType<RummyVelmoraOverlayWrapper>(PopupManager.Instance.GetOpenPopup);
        Assert.Equal((buys ? 24 : 4, OnServer), (OnClient.Gems, OnClient));
        Press("CloseButton");
        Assert.Equal(0, PopupManager.Instance.ActivePopupCount);
        // Waits once more after the closing, so that a second, belated return to the mini-game
        // would be noticed.
        world.Run(3);
        Assert.Equal(0, PopupManager.Instance.ActivePopupCount);
    }

    /// <param name="late">The tickets of a late prize, which waits at the next login.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public async Task WhoeverHoldsManyTicketsIsGivenNoMoreThanHeCanCollect(int late)
    {
        await using var server = await BareServer.Start();
        var token = server.LogIn("ann");
        // Returns the balance after the change, so tickets(0) just reads it.
        var tickets = (int change) => server.Backend.Visit(1001, visit => visit.Player.Belongings.Tickets += change);
        server.Backend.Visit(1001, visit => (visit.Player.Level, visit.Player.Belongings.Gems) = (16, 100));
        // Each dish now gives the goods of all dishes at its stage, so the run wins as many
        // tickets as it can.
        server.Backend.Get<MiniGame>().NextDish = DishKind.EveryDish;
        for (var held = 3; held + late <= 5; held++)
        {
            // Sets the balance to held whatever the last round left: with 5 there and 4 wanted the
            // change is -1.
            tickets(held - tickets(0));
            server.Backend.Visit(1001, visit => Presents.Keep(visit, new() { Tickets = late }));
            var run = await Play("G");
            for (var stage = 1; stage <= 10; stage++)
                run = await Play("P");
            var won = run["uATp"]!.AsArray().Where(good => $"{good!["gTe"]}" == "T").Sum(good => (int)good!["quy"]!);
            // The day's free ticket, and one that the store sold with its gems, would need the same room.
            var store = await server.Command(token, "ims", """{"eId":25}""");
            // If tickets are on their way, the store may offer another only while held, won and
            // late together stay below the limit. With none on their way it offers one in any
            // case.
            Assert.Equal(won + late == 0 || held + won + late < Belongings.MostTickets, store.ToJsonString().Contains("""
                "gTe":"T"
                """));
            await Play("C");
            await server.Command(token, "claimBonus", """{"bTe":5,"bTn":"late-prizes"}""");
            // All that was won or kept must have arrived, so nothing was cut off at the limit.
            Assert.Equal(held + won + late, tickets(0));
        }

        Task<JsonNode> Play(string action) => server.Command(token, "minigame/play", $$"""{"pTe":"T","aTe":"{{action}}"}""");
    }

    private static string Words(VelmoraGoodsList goods) => string.Join(", ", goods.Goods.Select(good => $"{good.TypeCode}{good.ID} x{good.Quantity}"));

    /// <summary>
    /// Joins with the same device each time, so after a restart it finds the same player and his
    /// run.
    /// </summary>
    private void Begin()
    {
        game = world.Join(SamplePlayer.Device);
        game.LogInWithMiniGame();
        game.OpenMiniGame();
    }

    /// <summary>
    /// The two seconds let the server's answer and the animations pass. Where a test waits for a
    /// condition of its own, it uses game.Press instead.
    /// </summary>
    private void Press(string button)
    {
        game.Press(button);
        world.Run(2);
    }

    /// <summary>
    /// Changes the server's account alone. The client shows the old numbers until FetchMiniGame is
    /// called.
    /// </summary>
    private void SetBalance(long gems, int tickets) => world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(),
        visit => (visit.Player.Belongings.Gems, visit.Player.Belongings.Tickets) = (gems, tickets));

    /// <param name="expected">How the run begins.</param>
    private void AssertSurvivesRestart(string expected)
    {
        // Taken before the client is disposed, since Begin fills the model anew from the server.
        // The expected text covers the beginning only, and the comparison after the restart covers
        // the rest, prizes included.
        var before = Run;
        Assert.StartsWith(expected, before);
        Assert.Equal(OnServer, OnClient);
        game.Dispose();
        Begin();
        Assert.Equal(before, Run);
    }
}
