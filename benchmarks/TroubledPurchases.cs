/*
 * Puts a thousand purchases through random disturbances and throws as soon as the balances differ
 * from the payments. In each round Buy starts one purchase and disturbs it, Settle steps time
 * without faults until the shop has no unconfirmed payment and adds the payments to a ledger, and
 * TakeErrors rejects unexpected log entries. Run then compares server and client with the opening
 * balance plus that ledger. All steps draw from one seeded random generator, so adding, removing
 * or reordering a draw changes everything that follows it.
 */
using System.Diagnostics;
using cardGames;
using common.controllers;
using Engine;
using Gallery;
using LocalServer;

namespace Benchmarks;

/// <summary>A thousand purchases with cuts, lost answers, logins and restarts at random moments. The play shop's payments are the judge.</summary>
internal sealed class TroubledPurchases(TestWorld world)
{
    private const int Count = 1000;
    private const int PurchasesPerReport = 100;

    /// <summary>Long steps are fine here: everything that is measured follows real time.</summary>
    private const double Step = .5;

    /// <summary>A purchase that isn't settled after so many seconds without faults is stuck.</summary>
    private const int LongestSettling = 200;

    /// <summary>
    /// Each entry is equally likely, so validatePurchase, listed twice, is hit by one fault in
    /// three and the others by one in six.
    /// </summary>
    private static readonly string[] targets =
    [
        Target.Command("validatePurchase"), Target.Command("validatePurchase"), Target.Command("createPurchaseInvoice"),
        Target.Web(PlayShop.Path + "/pay"), Target.Web(PlayShop.Path + "/confirm"), Target.Web(PlayShop.Path + "/pending"),
    ];

    private readonly Random random = new(7);
    private readonly Shopper buyer = new(world);
    private readonly SortedDictionary<string, int> counts = [];
    /// <summary>
    /// Keyed by transaction id: Settle reads the shop's whole list each round, and a payment seen
    /// before overwrites its entry instead of counting twice.
    /// </summary>
    private readonly Dictionary<string, Reward> paid = [];

    /// <summary>
    /// Looked up at each use instead of kept, because Buy can start the server anew in the middle
    /// of a purchase.
    /// </summary>
    private PlayShop Store => world.Backend.Get<PlayShop>();

    private static double LongestPause => GrowingPause.After(int.MaxValue);

    public static void Print()
    {
        using var world = new TestWorld(seed: 7);
        new TroubledPurchases(world).Run();
    }

    private void Run()
    {
        var start = buyer.OnServer;
        var watch = Stopwatch.StartNew();
        for (var purchase = 1; purchase <= Count; purchase++)
        {
            Buy();
            Settle();
            TakeErrors();
            // Summed afresh from the opening balance: with 100 coins at the start and two payments
            // of 50, both sides must have 200. A wrong credit therefore can't be hidden by a later
            // round.
            var expected = (start.Coins + paid.Values.Sum(goods => goods.Coins), start.Vouchers + paid.Values.Sum(goods => goods.Vouchers.Sum(some => some.Count)));
            if (buyer.OnServer != expected || buyer.OnClient != expected)
                throw new InvalidOperationException($"After purchase {purchase} the payments make {expected}; the server has {buyer.OnServer}, the client {buyer.OnClient}.");
            if (purchase % PurchasesPerReport == 0)
                Console.WriteLine($"{purchase} purchases in {watch.Elapsed.TotalSeconds:0} s: {paid.Count} paid, each credited once; both sides have {expected.Item1:#,0} coins. "
                    + string.Join(", ", counts.Select(count => $"{count.Key}: {count.Value}")));
        }
    }

    /// <summary>The game logs some of the faults as errors. Any other error ends the run.</summary>
    private void TakeErrors()
    {
        string[] expected = ["Cannot parse response", "Cannot create purchase invoice"];
        if (buyer.Game.Host.TakeErrors().Select(error => error.Text).FirstOrDefault(text => !expected.Any(text.Contains)) is { } unexpected)
            throw new InvalidOperationException(unexpected);
    }

    private void Buy()
    {
        // Both settings are assigned for each purchase, so none inherits the lateness or refusal
        // of the one before. A late payment takes 1 to 19 seconds.
        Store.LateSeconds = Happens("late", .08) ? random.Next(1, 20) : 0;
        Store.Failure = Happens("declined", .04) ? PaymentFailure.PaymentDeclined : null;
        world.Backend.Get<Purchases>().UsesInvoices = random.Next(2) == 0;
        for (var faults = random.Next(3); faults > 0; faults--)
            world.Faults.Add(RandomFault());
        // Leaves only this purchase's events, on which the wait below and the duplicate check in
        // Settle rely.
        buyer.Events.Clear();
        buyer.Ask($"{random.Next(1, 7)}");
        var hasRestarted = false;
        for (var steps = random.Next(3, 14); steps > 0; steps--)
        {
            if (buyer.Dialog is { m_buttons.Active: true } dialog)
                buyer.Game.Do(Happens("cancelled", .08) ? dialog.Cancel : dialog.Pay);
            world.Step(Step);
            // At most one of the three happens per step; a later one is drawn only if those before
            // it didn't happen, so logins come at .98 × .015, about 1.5 %.
            if (Happens("program restarts", .02))
            {
                TakeErrors();
                buyer.Restart();
                hasRestarted = true;
            }
            else if (Happens("logins", .015))
                buyer.LogIn();
            else if (Happens("server restarts", .004))
                world.StartServer();
        }
        // Faults end before any waiting, since LongestSettling counts only seconds without them.
        world.Faults.Clear();
        // A restarted game may raise no event for a purchase begun before the restart, so no
        // outcome is demanded then.
        if (!hasRestarted)
            WaitFor(() => buyer.Events.Count > 0, "an outcome");
    }

    private Fault RandomFault()
    {
        var target = targets[random.Next(targets.Length)];
        var fault = random.Next(5) switch
        {
            0 => Fault.Cut(target),
            1 => Fault.CutAfter(target),
            2 => Fault.Silence(target),
            3 => Fault.Damage(target) with { After = true },
            _ => Fault.Delay(target, random.Next(1, 14)) with { After = random.Next(2) == 0 },
        };
        Note(fault.After ? "faulty answers" : "faulty requests");
        return fault with { Times = random.Next(1, 4) };
    }

    private void Settle()
    {
        // A payment whose request was lost is sent again, so the shop must stay without a pending one for longer than that takes.
        for (var quiet = 0; quiet < 3; quiet++)
        {
            // The longest pause lets a waiting retry come due; the short step after it gives that
            // retry time to reach the shop.
            world.Step(LongestPause);
            world.Step(Step);
            if (IsPending())
            {
                WaitFor(() => !IsPending(), "the confirmation");
                // The loop's increment turns this into 0, so three quiet rounds in a row are
                // needed after the last pending payment.
                quiet = -1;
            }
        }
        world.Backend.Run(() => Store.Payments.ForEach(payment => paid[payment.TransactionId] = payment.Packages.Single().Goods));
        buyer.Game.Do(CardGamesPopupManager.Instance.EndScene);
        // One completion and one cancellation may both occur; only two of the same kind are an
        // error.
        if (buyer.Events.Count(raised => raised.StartsWith("completed")) > 1 || buyer.Events.Count(raised => raised.StartsWith("canceled")) > 1)
            throw new InvalidOperationException($"One purchase has raised {string.Join(", ", buyer.Events)}.");
        WaitFor(() => buyer.Game.Do(() => !CashierController.Instance.IsPurchaseLocked), "the lock");
    }

    private bool IsPending() => world.Backend.Run(() => Store.Payments.Exists(payment => !payment.IsConfirmed));

    /// <summary>
    /// Steps simulated time one second per turn and tests the condition before the limit, so it
    /// throws after 201 seconds in vain. Open dialogs are paid on the way, as an unanswered one
    /// would hold up the purchase.
    /// </summary>
    private void WaitFor(Func<bool> condition, string what)
    {
        for (var seconds = 0.0; !condition(); seconds += 2 * Step)
        {
            if (seconds > LongestSettling)
                throw new TimeoutException($"Waited in vain for {what}. The cashier has raised: {string.Join(", ", buyer.Events)}.");
            if (buyer.Dialog is { m_buttons.Active: true } dialog)
                buyer.Game.Do(dialog.Pay);
            world.Step(2 * Step);
        }
    }

    private bool Happens(string what, double chance)
    {
        var happens = random.NextDouble() < chance;
        if (happens)
            Note(what);
        return happens;
    }

    private void Note(string what) => counts[what] = counts.GetValueOrDefault(what) + 1;
}
