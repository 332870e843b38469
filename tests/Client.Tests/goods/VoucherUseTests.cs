/*
 * Follows vouchers through the client: merged into groups, shown on offers, matched to tables,
 * spent on a seat and expired. The first tests feed groups straight into RummyVoucherController
 * and read them back through Held; the later ones prepare an account on the local server and play
 * a real match. Expiry is measured against the world's clock, which Run plays through and Skip
 * moves on at once. A voucher added or used through the controller changes the client's groups,
 * and the open views must follow.
 */
using cardGames.controllers;
using cardGames.models;
using cardGames.quests;
using cardGames.views;
using common;
using common.controllers;
using common.ims;
using common.models;
using Engine;
using Gallery.quests;
using LocalServer;
using rummy;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>The player's vouchers, from their arrival to the table or to their expiry.</summary>
public sealed class VoucherUseTests : IDisposable
{
    private readonly TestWorld world = new();

    private static RummyVoucherController Controller => RummyVoucherController.Instance;

    /// <summary>
    /// Writes each group as its voucher IDs and a dot, in the order of the model. "bad. s. c." is
    /// three groups, the first with three vouchers, and a lone dot is a group that has been emptied
    /// but is still listed.
    /// </summary>
    private static string Held => string.Join(' ', ModelManager.Instance.Vouchers.Select(group => string.Concat(group.Vouchers.Select(voucher => voucher.Id)) + "."));

    private static ModularEndGameOverlay? EndScreen => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>();

    private static RummyPopupManager Popups => RummyPopupManager.Instance;

    public void Dispose() => world.Dispose();

    [Fact]
    public void AVoucherExpiresAlsoWhileTheMachineSleeps()
    {
        world.Join();
        Controller.NewVouchersReceived([Group("a", 1_000, seconds: 60)], clearFirst: true);
        world.Skip(TimeSpan.FromHours(1));
        // Only a tenth of a second is played after the hour, so the voucher of 60 seconds goes
        // only if expiry is read from the clock and not summed up from frames.
        world.Run(.1);
        Assert.Equal(".", Held);
    }

    [Fact]
    public void VouchersAreMergedUsedAndExpired()
    {
        var game = world.Join();
        var merges = 0;
        Controller.OnVouchersAdded += () => merges++;
        Controller.NewVouchersReceived([Group("a", 1_000, seconds: 6), Group("s", 1_000, seconds: 900, isSpecial: true)], clearFirst: true);
        Controller.NewVouchersReceived([Group("b", 1_000, seconds: 3), Group("c", 500, seconds: 900), Group("d", 1_000, seconds: 3_600)], clearFirst: false);
        // The vouchers b, a and d share the value 1000 and an open filter, so they form one group,
        // ordered by their 3, 6 and 3600 seconds. The special one stays apart despite its equal
        // value, c because of its own value. The event has come once per call, not once per
        // voucher.
        Assert.Equal(("bad. s. c.", 2), (Held, merges));
        var view = VoucherController.Instance.VoucherViewWithTimer.Open<VoucherView>(game.Host.Root);
        view.SetData(ModelManager.Instance.Vouchers[0], fromLobby: false);
        Assert.Equal(("3", "1000", "00:00:03"), (view.m_quantityText.Content, view.m_valueText!.Content, view.m_timerText!.Content));

        Controller.UseVoucher("c");
        // An ID that no group holds must pass without an error or any change.
        Controller.UseVoucher("unknown");
        world.Run(4.1);
        // After 4.1 seconds b has expired and c has been used. The view had counted down b's 3
        // seconds and is no longer active, though its group still holds two vouchers.
        Assert.Equal(("ad. s. .", false), (Held, view.Node.Active));
        world.Run(3);
        Assert.Equal("d. s. .", Held);

        game.Host.SetMinimised(true);
        // The 900 seconds pass while the game is minimised. They end the special voucher, but not
        // d with its 3600.
        world.Skip(TimeSpan.FromSeconds(900));
        game.Host.SetMinimised(false);
        world.Run(.1);
        Assert.Equal("d. . .", Held);
    }

    [Theory]
    [InlineData("jokers")]
    [InlineData("contest")]
    [InlineData("quest")]
    public void OfferedTablesFollowThePlayersVouchers(string offer)
    {
        var game = world.Join(SamplePlayer.Device);
        game.LogIn();
        Open();
        // Shown reads the open popup without a null check, so the popup has to be tested first.
        world.RunUntil(() => Popups.GetOpenPopup != null && Shown().Any());
        Assert.Equal(["5000 × 1"], Shown());
        Controller.NewVouchersReceived([Group("b", 10_000, seconds: 900), Group("c", 10_000, seconds: 5)], clearFirst: false);
        // Both new vouchers have the same value and so make one entry with the quantity 2. The 7
        // seconds below outlast c, and using b then removes the entry altogether.
        Assert.Equal(["5000 × 1", "10K × 2"], Shown());
        world.Run(7);
        Assert.Equal(["5000 × 1", "10K × 1"], Shown());
        Controller.UseVoucher("b");
        Assert.Equal(["5000 × 1"], Shown());

        void Open()
        {
            switch (offer)
            {
                case "jokers":
                    IMSController.Instance.ExecuteAction(IMSController.Instance.FindIZoneById("jokers-banner")!);
                    break;
                case "contest":
                    game.GiveSample("contest-leaderboard");
                    IMSController.Instance.TriggerEvent(IMSController.EVENT_LOGIN, deleteAfterTriggering: false);
                    break;
                case "quest":
                    game.BeginQuest(QuestKind.Original);
                    QuestsController.Instance.OpenQuestPopup();
                    break;
            }
        }

        // Counts only active views, so a group that has run empty drops out of the list even if
        // its view still exists.
        IEnumerable<string> Shown() =>
            Popups.GetOpenPopup!.Node.AllBelow<VoucherView>(onlyActive: true).Select(view => $"{view.m_valueText!.Content} × {view.m_quantityText.Content}");
    }

    [Fact]
    public void TheFirstFittingGroupDecidesAlsoOneForSpecialTables()
    {
        world.Join();
        var turbo = Group("t", 500, seconds: 60);
        ((RummyTableFilterData)turbo.TableFilterData!).PlayingSubVariants.Add(SubVariant.Turbo);
        Controller.NewVouchersReceived([turbo, Group("s", 1_000, seconds: 60, isSpecial: true), Group("p", 1_000, seconds: 60)], clearFirst: true);
        // The search stops at the first group of the right value. A plain table for 1000 gets
        // nothing, because the special group comes before p, and a plain one for 500 fails on the
        // turbo filter. Once s is used and its group is empty, p is found.
        Assert.Equal([null, "s", null, "t", null], new[] { For(1_000), For(1_000, isSpecial: true), For(500), For(500, SubVariant.Turbo), For(250) });
        Controller.UseVoucher("s");
        Assert.Equal("p", For(1_000));

        static string? For(int buyIn, SubVariant speed = SubVariant.Regular, bool isSpecial = false) =>
            Controller.GetVouchersByRummyMatch(new RummySitAndGoMatch { Buy_in = buyIn, SubVariant = speed, Is_special = isSpecial })?.Vouchers[0].Id;
    }

    [Fact]
    public void AVoucherPaysForAMatchAndItsRematchAndNoLoginBringsItBack()
    {
        var settings = world.Backend.Get<Settings>();
        settings.Set("FtueKillSwitch9A", true);
        settings.Set("TransitionSceneActive", false);
        var tables = world.Backend.Get<Tables>();
        tables.OpponentsRematchAnswer = LocalServer.RematchAnswer.Yes;
        var id = world.Backend.Get<Accounts>().LogIn("newcomer")["plr"]!["uId"]!.GetValue<int>();
        // Without coins, only a voucher can pay for the seat, and any coins seen later must have
        // been won.
        world.Backend.Visit(id, visit => visit.Player.Coins = 0);
        var game = world.Launch().RunToLobby();

        LobbyController.Instance.ConnectToTable(LobbyController.Instance.FindUnlockedTableByBuyIn(250));
        world.RunUntil(() => GameController.Instance.UsedVoucher && !LiveMatch.IsQueueHeld);
        // Two vouchers are left once the first seat is paid, both with the ID 250. The rematch
        // takes one more, so a single one may remain after the login.
        Assert.Equal("250250.", Held);
        world.Backend.Get<TableEvents>().OpponentQuits(id);
        world.RunUntil(() => ModelManager.Instance.GetUser()!.GetCoins() > 0);
        // Noted after the win and before the rematch. Equal coins at the end show that the rematch
        // was paid by voucher too.
        var coins = world.Backend.Visit(id, visit => visit.Player.Coins);
        GameController.Instance.SendRequestRematch();
        world.RunUntil(() => tables.Look(id)!.State != MatchState.GameOver);
        var login = game.LogIn();
        Assert.Equal(("250.", coins), (Held, login.User.GetCoins()));
    }

    [Theory]
    [InlineData("plain", "You'll lose <sprite=0>100!", 0)]
    [InlineData("kavrels", "<sprite=1>100", 100)]
    [InlineData("points", "<sprite=1>50", 50)]
    [InlineData("kavrels", "<sprite=1>100", 100, true)]
    public void WhoHasPaidWithAVoucherIsToldOnlyOfTheCoinsThatAQuitCosts(string kind, string loss, int coins, bool restarts = false)
    {
        var offer = kind switch { "plain" => TestTables.Endless, "kavrels" => TestTables.Kavrels, _ => TestTables.CoinsForPoints };
        var id = world.Backend.Get<Accounts>().LogIn(SamplePlayer.Device)["plr"]!["uId"]!.GetValue<int>();
        // The voucher has exactly the buy-in of the offer, and is given before the launch so that
        // the first login brings it.
        world.Backend.Visit(id, visit => visit.Give(new() { Vouchers = [new(Count: 1, offer.BuyIn)] }));
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        Popups.RemoveAllPopups();
        // Read before the table is joined, so coins taken for the seat would show up in the final
        // comparison as well.
        var before = ModelManager.Instance.GetUser()!.GetCoins();
        LobbyController.Instance.ConnectToTable(game.FetchTable(offer));
        RunToTurn();
        if (restarts)
        {
            // The second client starts on the same device while the match is running, and must
            // still know that a voucher has paid. RunToTurn uses the variable game, so the new
            // client has to be assigned before it is called.
            game.Dispose();
            game = world.Launch(SamplePlayer.Device);
            RunToTurn();
        }

        game.Press("MenuButton");
        game.Press("Leave table");
        world.Run(.5);
        var named = Popups.GetOpenPopup!.Node.AllBelow<Text>().Last(text => text.Content.Contains("<sprite"));
        // The sprite number in the text is an index into the text's own sprites, so the icon is
        // checked separately. The cost stands in the last line of the message.
        Assert.Equal((loss, kind == "plain" ? "icon-voucher" : "icon-coin"), (named.Content.Split('\n')[^1], named.Sprites[0]));

        game.Press("Quit");
        world.RunUntil(() => EndScreen?.EndGameUserControls.Node.Active == true, gameSeconds: 60);
        Assert.Equal(before - coins, ModelManager.Instance.GetUser()!.GetCoins());
        if (kind == "kavrels")
            Assert.Equal($"{coins}", EndScreen!.KavrelsAwardingSummary.matchPayout.Content);

        // Waits for the button as well as for the turn, because the tests press it right
        // afterwards.
        void RunToTurn() => world.RunUntil(
            () => GameController.Instance is { currentTable.IsPlayerTurn: true } && !LiveMatch.IsQueueHeld && game.Host.FindButton("MenuButton") != null, gameSeconds: 90);
    }

    [Theory]
    [InlineData(20, "while the server looks for an opponent")]
    [InlineData(1, "before the game has asked for a seat")]
    public void AVoucherThatRunsOutDuringTheSearchStillPays(double secondsLeft, string when)
    {
        world.Backend.Get<LocalServer.Goods>().ShortVoucher = true;
        world.Backend.Get<Matchmaking>().OpponentAfterSeconds = 20;
        world.Launch(SamplePlayer.Device).RunToLobby();
        var table = LobbyController.Instance.FindUnlockedTableByBuyIn(500);
        var end = Controller.GetVouchersByRummyMatch(table)!.EarliestExpireTime;
        // Jumps to the given number of seconds before the voucher's end. With an opponent coming
        // only after 20 seconds, either case lets it run out before the match begins.
        world.Skip(end - world.Now.UtcDateTime - TimeSpan.FromSeconds(secondsLeft));
        Popups.RemoveAllPopups();
        LobbyController.Instance.ConnectToTable(table);
        // The icon shows that the voucher was chosen as payment. The next line shows that it was
        // also accepted, although its time was up by then.
        world.RunUntil(() => LobbyController.Instance.SearchingPlayersPopup?.payment.Art == "icon-voucher");
        world.RunUntil(() => GameController.Instance.UsedVoucher, gameSeconds: 60, when);
    }

    [Fact]
    public void BoostersAreSortedByExpiryAndThenByPriority()
    {
        world.Join();
        ModelManager.Instance.Boosters.AddRange([new() { m_expiry = 5, m_priority = 1 }, new() { m_expiry = 5, m_priority = 2 }, new() { m_expiry = 3 }]);
        BoostersController.Instance.SortBoostersList();
        // The booster without a priority comes first, since it expires first. Between the two that
        // expire together, the higher priority leads.
        Assert.Equal([0, 2, 1], ModelManager.Instance.Boosters.Select(booster => booster.m_priority));
    }

    /// <summary>
    /// Makes a group of one voucher that expires the given seconds after the world's present time,
    /// so groups made at different moments don't share a starting point.
    /// </summary>
    private VouchersGroup Group(string id, int value, int seconds, bool isSpecial = false)
    {
        var group = new VouchersGroup { TableFilterData = new RummyTableFilterData { SpecialOnly = isSpecial } };
        group.AddVoucher(new(id, world.Now.UtcDateTime.AddSeconds(seconds), value));
        return group;
    }
}
