using cardGames;
using cardGames.models;
using cardGames.quests;
using common.controllers;
using Gallery;
using Gallery.quests;
using LocalServer;
using rummy.views;

namespace Benchmarks;

/// <summary>
/// Prizes whose answers come late, twice, never, or when the player has gone on. Each must be paid once, and the player must have it
/// and see it soon after the last answer. A payment without trouble tells what is due.
/// </summary>
internal sealed class TroubledPrizes(TestGame game)
{
    private const int Rounds = 10;
    private const double LateBy = 5;

    /// <summary>An answer that never comes is given up after its repetitions.</summary>
    private const double LongestWait = 90;

    /// <summary>A purchase is asked for again by itself, at growing intervals.</summary>
    private const double LongestPause = 600;

    /// <summary>The longest flight, and the count after it.</summary>
    private const double LongestFlight = 4;

    private static readonly string[] troubles = ["none", "late", "lost once", "never", "gone on"];

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    private static long Box => Popups.Lobby_coins_balance!.Amount;

    private static long Coins => ModelManager.Instance.GetUser()!.GetCoins();

    private long CoinsOnServer => game.World.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Coins);

    public static void Print()
    {
        using var world = new TestWorld(seed: 7);
        world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.RunUntil(() => QuestsController.Instance.GetActiveQuest() != null);
        new TroubledPrizes(game).Run();
    }

    private void Run()
    {
        (string Name, string Command, Action Prepare, Action Ask)[] payers =
        [
            ("hourly bonus", "claimBonus", () => game.MoveBonusClock(hours: 2), () => game.Host.Root.GetBelow<LobbyLeftPanelView>()!.ClaimHourlyBonusButtonClicked()),
            ("quest's stage", "quests/collectStagePrizes", BeginQuest, () => QuestsController.Instance.CollectStageFromPopup(1)),
            ("purchase", "validatePurchase", () => { }, Buy),
        ];
        foreach (var payer in payers)
        {
            var due = 0L;
            for (var round = 0; round < Rounds; round++)
            {
                foreach (var trouble in troubles)
                {
                    Popups.RemoveAllPopups();
                    payer.Prepare();
                    game.World.Run(1);
                    var before = CoinsOnServer;
                    MakeTrouble(trouble, Target.Command(payer.Command));
                    game.Do(payer.Ask);
                    game.World.Run(1);
                    if (trouble == "gone on")
                        Popups.RemoveAllPopups();
                    game.World.Run(trouble == "never" ? LongestWait : LateBy);
                    game.World.Faults.Clear();
                    if (Coins != CoinsOnServer)
                    {
                        Popups.RemoveAllPopups();
                        game.Do(payer.Ask);
                        game.World.RunUntil(() => Coins == CoinsOnServer, LongestPause, $"the coins of a {payer.Name}");
                    }
                    Popups.RemoveAllPopups();
                    game.World.Run(LongestFlight);
                    game.Host.TakeErrors();
                    var paid = CoinsOnServer - before;
                    due = due == 0 ? paid : due;
                    if (paid != due || paid == 0 || Coins != CoinsOnServer || Box != Coins)
                        Console.WriteLine($"{payer.Name}, {trouble}: {paid} coins were paid, and {due} are due. The server has {CoinsOnServer}, the player {Coins}, the box {Box}.");
                }
            }
            Console.WriteLine($"{payer.Name}: {Rounds * troubles.Length} prizes of {due} coins.");
        }
    }

    private void MakeTrouble(string trouble, string command)
    {
        if (trouble is "late" or "gone on")
            game.World.Faults.Add(Fault.Delay(command, LateBy - 1, times: 1) with { After = true });
        else if (trouble != "none")
            game.World.Faults.Add(trouble == "never" ? Fault.CutAfter(command) : Fault.CutAfter(command, times: 1));
    }

    private void BeginQuest()
    {
        game.BeginQuest(QuestKind.Boost);
        game.FinishStages(1);
    }

    private void Buy()
    {
        // What is still being asked for needs no second payment.
        if (CashierController.Instance.IsPurchaseLocked)
            return;
        CashierController.Instance.BuyPackage("1", default);
        game.World.RunUntil(() => game.Host.FindButton("Pay") != null);
        game.Press("Pay");
    }
}
