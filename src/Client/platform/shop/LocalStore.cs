/*
 * Sells products through the local server and reports payments to the listener given to
 * Initialize, which must come before a purchase or a look at pending payments. InitiatePurchase
 * opens a dialog; its Pay sends an order, and the answer becomes a processed, deferred or failed
 * purchase. Look fetches the payments still pending and Report passes them on as restored ones,
 * until ConfirmPendingPurchase closes them. Pay and Report share isPaying, and retries run on
 * timers of this component.
 */
using System.Text.Json.Nodes;
using common;
using common.utils;
using Engine;

namespace platform;

/// <summary>
/// The purchase service as the local server plays it. Pending payments are kept by the server under this device's id, so they outlast the program.
/// A payment, a confirmation or a look at what is pending is sent again until the server answers it.
/// </summary>
public sealed class LocalStore : Component, IPurchaseService, IStoreController, IExtensionProvider, IRestoreExtension
{
    private const double SecondsBetweenLooks = 5;

    private static readonly TimeSpan TimeLimit = TimeSpan.FromSeconds(10);

    private readonly Dictionary<string, Product> known = [];

    /// <summary>The transactions that the game has confirmed in this run. An answer that was on its way may still list them.</summary>
    private readonly HashSet<string> confirmed = [];

    private IStoreListener listener = null!;
    private Engine.Timer? nextLook;

    /// <summary>While a payment waits for its own answer, no list may report it first, or it would count as restored.</summary>
    private bool isPaying;

    public IReadOnlyDictionary<string, Product> products => known;

    public void Initialize(IStoreListener listener, IReadOnlyCollection<ProductDefinition> products)
    {
        this.listener = listener;
        FetchAdditionalProducts(products, Start, listener.OnInitializeFailed);

        void Start()
        {
            listener.OnInitialized(this, this);
            // Only after OnInitialized does the listener have the controller it needs to confirm
            // what is reported here.
            ReportPendingPurchases();
        }
    }

    public void FetchAdditionalProducts(IReadOnlyCollection<ProductDefinition> definitions, Action? success, Action<InitializationFailureReason>? failure)
    {
        List<string> ids = [.. definitions.Select(definition => definition.Id)];
        Send("products", new() { ["ids"] = new JsonArray([.. ids.Select(id => JsonValue.Create(id))]) }, answer =>
        {
            if (answer.Member("products") is not JsonArray listed)
            {
                failure?.Invoke(InitializationFailureReason.PurchasingUnavailable);
                return;
            }
            // An id the server doesn't list still gets a product, but with null metadata. An id
            // fetched before gets a new object in place of the old one.
            foreach (var id in ids)
                known[id] = new(id, listed.FirstOrDefault(entry => entry.Text("id") == id) is { } found ? new(found.Text("title"), found.Text("price")) : null);
            success?.Invoke();
        });
    }

    public void InitiatePurchase(Product product, string payload)
    {
        var dialog = Host.Templates.Open<PaymentDialog>(Node);
        var opened = Host.Time.Now;
        dialog.Show(product.Metadata?.LocalizedTitle ?? "", product.Metadata?.LocalizedPriceText ?? "",
            pay: () => Pay(product, payload, dialog, opened),
            cancel: () => listener.OnPurchaseFailed(product, PurchaseFailureReason.UserCancelled));
    }

    public void ConfirmPendingPurchase(StorePayment payment)
    {
        // Goes first, because the request may be repeated for long, and Report skips the payment
        // from here on.
        confirmed.Add(payment.TransactionId);
        SendUntilAnswered("confirm", new() { ["transaction"] = payment.TransactionId }, Report);
    }

    public void ReportPendingPurchases() => Look(done: null);

    public T? GetExtension<T>() where T : class => this as T;

    public void RestoreTransactions(Action<bool> done) => Look(done);

    private static StorePayment ReadPayment(JsonNode? json, bool isRestored) =>
        new(json.Text("product"), json.Text("transaction"), json.Text("receipt"), json.Text("payer"), isRestored);

    private void Pay(Product product, string payload, PaymentDialog dialog, DateTimeOffset opened)
    {
        isPaying = true;
        // The order's id is made once per payment and stays in this object, so each retry below
        // sends the same one.
        var order = new JsonObject
        {
            ["order"] = $"{Host.Time.Now.UtcTicks}-{Host.Random.GetHexString(8)}",
            ["product"] = product.Id,
            ["payer"] = payload,
            ["dialogSeconds"] = (Host.Time.Now - opened).TotalSeconds,
        };
        Send("pay", order, answer =>
        {
            // Cleared before the listener is told, so that lists can report payments again
            // whatever the outcome.
            isPaying = false;
            dialog.Node.DestroyNow();
            if (answer == null)
            {
                // The payment may have gone through. The order's id keeps it from being made twice.
                listener.OnPurchaseDeferred(product);
                // The attempt above counts as the first failure for the pause. Any usable answer,
                // even a refusal, ends the retries, and the list of pending payments then shows
                // what came of it.
                SendUntilAnswered("pay", order, _ => ReportPendingPurchases(), failures: 1);
            }
            else if (answer.Has("failure"))
            {
                var isKnown = Enum.TryParse<PurchaseFailureReason>(answer.Text("failure"), out var reason);
                listener.OnPurchaseFailed(product, isKnown ? reason : PurchaseFailureReason.Unknown);
            }
            else if (answer.Text("receipt") == "")
            {
                // No receipt means that the payment isn't complete yet, so the list is asked for
                // again after five seconds.
                listener.OnPurchaseDeferred(product);
                LookLater();
            }
            else
            {
                listener.ProcessPurchase(ReadPayment(answer, isRestored: false));
            }
        });
    }

    private void Look(Action<bool>? done) => Send("pending", [], answer =>
    {
        // Tells whether the server could be asked, not whether it had payments; those follow
        // through Report.
        done?.Invoke(answer != null);
        if (answer == null)
            LookLater();
        else
            Report(answer);
    });

    private void LookLater()
    {
        // Keeps a single look waiting: three unfinished payments in one list restart the timer
        // three times, and lead to one request five seconds after the last.
        nextLook?.Cancel();
        nextLook = Delay(SecondsBetweenLooks, ReportPendingPurchases, Clock.Real);
    }

    private void Report(JsonObject answer)
    {
        // Evaluated while the loop runs, so a payment confirmed inside ProcessPurchase is skipped
        // if the same transaction comes later in the list.
        var pending = (answer.Member("payments") as JsonArray ?? []).OfType<JsonObject>().Select(entry => ReadPayment(entry, isRestored: true));
        foreach (var payment in pending.Where(payment => !confirmed.Contains(payment.TransactionId)))
        {
            if (payment.Receipt == "" || isPaying)
                LookLater();
            else
                listener.ProcessPurchase(payment);
        }
    }

    /// <summary>
    /// Has no limit of attempts: each null answer starts another delay with a higher count. The
    /// same body object is sent each time, so callers must not change it meanwhile.
    /// </summary>
    private void SendUntilAnswered(string operation, JsonObject body, Action<JsonObject> done, int failures = 0) =>
        Delay(GrowingPause.After(failures), () => Send(operation, body, answer =>
        {
            if (answer == null)
                SendUntilAnswered(operation, body, done, failures + 1);
            else
                done(answer);
        }), Clock.Real);

    /// <param name="done">Gets null if no usable answer has come.</param>
    private async void Send(string operation, JsonObject body, Action<JsonObject?> done)
    {
        // Assigning by key overwrites the entry, so a body can be sent repeatedly, where Add would
        // throw on the second attempt.
        body["device"] = StateController.Instance.GetDeviceId();
        var message = new WebMessage($"{Platform.Current.Servers.Web.TrimEnd('/')}/play-shop/{operation}")
        {
            Body = WebBody.Json(body.ToJsonString()),
            TimeOut = TimeLimit,
        };
        var answer = await Host.Web.Send(message).For(this);
        if (this.IsAlive())
            done(answer.Succeeded ? JsonText.ParseObject(answer.Text) : null);
    }
}
