using System.Globalization;
using System.Security.Cryptography;
using Microsoft.AspNetCore.Http;

namespace LocalServer;

/// <summary>
/// Plays the platform's purchase service: products with prices, and a receipt for each payment. No money is involved.
/// It never credits anything: the client takes the receipt to <see cref="Purchases"/>, and confirms the payment here afterwards.
/// </summary>
public sealed class PlayShop : Feature
{
    public const string Path = "/play-shop";

    private const int LongestText = 200;
    private const int KeptSettledPayments = 50;

    private sealed record Product(string Title, decimal Price);

    private sealed class Catalogue
    {
        public Dictionary<string, Product> Products = [];
    }

    private sealed class State
    {
        public int LastNumber;
        public List<Payment> Payments = [];
    }

    private sealed record ProductsRequest(List<string?>? Ids);

    /// <param name="DialogSeconds">How long the payment dialog was open. The customer gets what was on offer when it opened.</param>
    private sealed record PaymentRequest(string? Device, string? Order, string? Product, string? Payer, string? Transaction, double DialogSeconds = 0);

    [Switch("Every payment fails: purchasingUnavailable, existingPurchasePending, productUnavailable, signatureInvalid, userCancelled, "
        + "paymentDeclined, duplicateTransaction or unknown. Null lets payments through.")]
    public PaymentFailure? Failure { get; set; }

    [Switch("A payment is late: it completes only after this many seconds.")]
    public double LateSeconds { get; set; }

    [Switch("The shop lists no products, so it doesn't start.")]
    public bool IsClosed { get; set; }

    [Switch("The id of a product that the shop doesn't have, such as 1.99_coins_1.")]
    public string MissingProduct { get; set; } = "";

    [Switch("Clients that start from now on get their prices in euros.")]
    public bool PricesInEuros { get; set; }

    /// <summary>The payments that are still open and the latest settled ones, the oldest first. Use them under the server's lock.</summary>
    public List<Payment> Payments => Shared<State>().Payments;

    private DateTimeOffset Now => Backend.Time.GetUtcNow();

    public override void Map(WebRoutes web)
    {
        web.Post(Path + "/products", (ProductsRequest request) => ListProducts(request.Ids ?? []));
        web.Post(Path + "/pay", (PaymentRequest request) => Pay(request));
        web.Post(Path + "/pending", (PaymentRequest request) => ListPending(DeviceOf(request)));
        web.Post(Path + "/confirm", (PaymentRequest request) => Confirm(request));
    }

    /// <summary>Open payments go too: nobody is left to whom they could be credited.</summary>
    public override void AtDeletion(Visit visit) => Payments.RemoveAll(payment => payment.Payer == visit.Player.Id);

    internal void List(Package package) => Shared<Catalogue>().Products[package.StoreId()] = new(package.Title, package.Price);

    /// <summary>Returns null unless the receipt is the shop's own and its payment is complete.</summary>
    internal Payment? FindByReceipt(string receipt) => Payments.Find(payment => payment.Receipt == receipt && payment.CompleteAt <= Now);

    /// <summary>Keeps the payment, and forgets the oldest of those that are both credited and confirmed.</summary>
    internal void Keep(Payment payment)
    {
        foreach (var old in Payments.Where(other => other is { IsConfirmed: true, CreditedInLogin: not null }).SkipLast(KeptSettledPayments).ToList())
            Payments.Remove(old);
        Payments.Add(payment);
    }

    private static string Checked(string? text, string what) =>
        text is { Length: > 0 and <= LongestText } ? text : throw new BadRequest($"The shop needs {what} of 1 to {LongestText} characters.");

    private static string DeviceOf(PaymentRequest request) => Accounts.Hash(Checked(request.Device, "a device id"));

    private Product? Find(string id) => id == MissingProduct ? null : Shared<Catalogue>().Products.GetValueOrDefault(id);

    private object ListProducts(List<string?> ids)
    {
        if (IsClosed)
            throw new BadRequest("The shop is closed by a switch.", StatusCodes.Status503ServiceUnavailable);
        var products = from id in ids.OfType<string>()
                       let product = Find(id)
                       where product != null
                       select new { id, product.Title, price = PriceText(product.Price) };
        return new { products = products.ToList() };
    }

    private string PriceText(decimal price)
    {
        var amount = price.ToString("0.00", CultureInfo.InvariantCulture);
        return PricesInEuros ? amount.Replace('.', ',') + " €" : "$" + amount;
    }

    private object Pay(PaymentRequest request)
    {
        var device = DeviceOf(request);
        var order = Checked(request.Order, "an order id");
        var productId = Checked(request.Product, "a product id");
        if (Payments.Find(payment => payment.Device == device && payment.Order == order) is { } repeated)
            return Describe(repeated);
        var payer = (int.TryParse(request.Payer, out var id) ? Backend.FindPlayer(id) : null) ?? throw new BadRequest($"There is no player '{request.Payer}'.");
        var begun = Now.AddSeconds(-Math.Clamp(request.DialogSeconds, 0, TimeSpan.SecondsPerHour));
        var offered = Shop.OfferedTo(payer).Where(package => package.StoreId() == productId).Select(package => package.At(begun));
        List<Package> packages = Find(productId) == null ? [] : [.. offered];
        var failure = packages.Count == 0 ? PaymentFailure.ProductUnavailable : Failure ?? ConflictWithPending(device, payer.Id, productId);
        if (failure != null)
            return new { failure = failure.ToString() };
        var made = new Payment
        {
            TransactionId = $"T{++Shared<State>().LastNumber}",
            Receipt = Convert.ToHexString(RandomNumberGenerator.GetBytes(16)),
            Device = device,
            Order = order,
            Payer = payer.Id,
            ProductId = productId,
            Packages = packages,
            CompleteAt = LateSeconds > 0 ? Now.AddSeconds(Math.Min(LateSeconds, TimeSpan.SecondsPerDay)) : default,
        };
        Keep(made);
        return Describe(made);
    }

    /// <summary>A product can be bought again only when its last payment has been confirmed.</summary>
    private PaymentFailure? ConflictWithPending(string device, int payer, string productId)
    {
        if (PendingOn(device).FirstOrDefault(payment => payment.Payer == payer && payment.ProductId == productId) is not { } pending)
            return null;
        return pending.CompleteAt > Now ? PaymentFailure.ExistingPurchasePending : PaymentFailure.DuplicateTransaction;
    }

    private IEnumerable<Payment> PendingOn(string device) => Payments.Where(payment => payment.Device == device && !payment.IsConfirmed);

    private object ListPending(string device) => new { payments = PendingOn(device).Select(Describe).ToList() };

    private object Confirm(PaymentRequest request)
    {
        var device = DeviceOf(request);
        PendingOn(device).FirstOrDefault(payment => payment.TransactionId == request.Transaction && payment.CompleteAt <= Now)?.IsConfirmed = true;
        return ListPending(device);
    }

    /// <summary>A late payment has no receipt yet.</summary>
    private object Describe(Payment payment) => new
    {
        transaction = payment.TransactionId,
        product = payment.ProductId,
        payer = payment.Payer.ToString(),
        receipt = payment.CompleteAt <= Now ? payment.Receipt : "",
    };
}
