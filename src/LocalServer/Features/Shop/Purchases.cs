using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>Credits what players have paid for, each receipt once, and keeps their invoices and deposits.</summary>
public sealed class Purchases : Feature
{
    private const int NonPaying = 1;
    private const int Paying = 2;
    private const int Active = 1;
    private const int BanFromPurchase = 2;
    private const int KeptInvoices = 20;

    /// <summary>The receipts of the stores that developers use: the editor's, and the signed request of the offline social network.</summary>
    private static readonly string[] testReceipts = ["""{"Payload":"{\"signature\":\"TEST\",\"json\":\"TEST\"}"}""", "TEST"];

    /// <param name="Status">0 while it is open, <see cref="Paid"/>, or what the client has reported: 4 for cancelled, 10 for failed.</param>
    public sealed record Invoice(string Id, string PackageId, int Status = 0)
    {
        public const int Paid = 1;
    }

    public sealed class State
    {
        public int Logins;
        public int Count;

        /// <summary>The sum of all purchases, in US dollars.</summary>
        public decimal Deposits;

        /// <summary>The latest ones, the oldest first.</summary>
        public List<Invoice> Invoices = [];
    }

    [Switch("From their next login, clients open an invoice before each payment (experiment 14).")]
    public bool UsesInvoices { get; set; }

    [Switch("No invoice is opened.")]
    public bool RefusesInvoices { get; set; }

    [Switch("From their next login, all players are banned from purchases.")]
    public bool IsBanned { get; set; }

    public override void Map(Commands commands)
    {
        commands.Signed("validatePurchase", Validate, AddNews);
        commands.Signed("createPurchaseInvoice", CreateInvoice);
        commands.Signed("updatePurchaseInvoice", UpdateInvoice);
    }

    public override void AtLogin(Visit visit, JsonObject answer)
    {
        var state = visit.Player.Of<State>();
        state.Logins++;
        var figures = answer.Part("plr");
        figures["uTe"] = state.Count > 0 ? Paying : NonPaying;
        figures["aSs"] = IsBanned ? BanFromPurchase : Active;
        figures["tPs2"] = state.Deposits;
        figures["nOPs"] = state.Count;
        figures["aPs"] = state.Count == 0 ? 0 : Math.Round(state.Deposits / state.Count, 2);
        // Clients keep an experiment that a login doesn't name, so it is named in both cases.
        (answer["ab"] ??= new JsonArray()).AsArray().Add(new JsonObject { ["id"] = "14", ["vVe"] = UsesInvoices ? 2 : 0 });
    }

    private JsonObject Validate(Visit visit, Request request)
    {
        if (FindPayment(visit, request) is not { } payment)
            return Failure(NotAllowed, "The receipt is not one of the shop's.");
        if (payment.Payer != visit.Player.Id)
            return Failure(OtherPlayer, "Another player has made this payment.");
        // A client that has lost its record of the purchase names no package.
        var packageId = request.Text("pId");
        if (payment.Packages.Find(package => packageId == "" || package.Id == packageId) is not { } package)
            return Failure(NotAllowed, $"The receipt is for the product '{payment.ProductId}', which is not the package '{packageId}'.");
        var login = visit.Player.Of<State>().Logins;
        if (payment.CreditedInLogin < login)
            return Success(("aCd", 1), ("gLt", package.Goods.Describe()));

        // A receipt that comes again during the same login has lost its answer, so the client still lacks the goods.
        if (payment.CreditedInLogin == null)
        {
            package = Backend.Features.Aggregate(package, (sold, feature) => feature.AtCredit(visit, sold));
            payment.CreditedInLogin = login;
            payment.Packages = [package];
            Credit(visit, package, request.Text("iId"));
        }
        var answer = Success(("pId", package.Id), ("cot", package.PriceText()), ("gLt", package.Goods.Describe()));
        foreach (var feature in Backend.Features)
            feature.DescribePurchase(visit, package, answer);
        answer["cBe"] = visit.Balance;
        return answer;
    }

    /// <summary>Tells what the purchase has changed in the lobby. A receipt that an earlier login has credited changes nothing.</summary>
    private void AddNews(Visit visit, Request request, JsonObject answer)
    {
        if (answer.ContainsKey("pId") && FindPayment(visit, request) is { } payment)
            answer["ims"] = Get<Messages>().Deliver(visit, Occasion.Purchase, bought: payment.Packages[0]);
    }

    private void Credit(Visit visit, Package package, string invoiceId)
    {
        visit.Give(package.Goods);
        var state = visit.Player.Of<State>();
        state.Count++;
        state.Deposits += package.Price;
        SetStatus(state, invoiceId, Invoice.Paid);
        foreach (var feature in Backend.Features)
            feature.AfterPurchase(visit, package);
    }

    /// <summary>In test mode a test receipt stands for a payment of its own, which is known by its transaction id.</summary>
    private Payment? FindPayment(Visit visit, Request request)
    {
        var shop = Get<PlayShop>();
        var receipt = request.Text("rct");
        if (!testReceipts.Contains(receipt))
            return shop.FindByReceipt(receipt);
        if (!Backend.IsTestMode)
            return null;
        var testKey = $"test:{visit.Player.Id}:{request.Text("tId")}";
        if (shop.FindByReceipt(testKey) is { } known)
            return known;
        var packages = Shop.OfferedTo(visit.Player).Where(package => package.Id == request.Text("pId")).Select(package => package.At(visit.Now));
        var payment = new Payment { TransactionId = request.Text("tId"), Receipt = testKey, Payer = visit.Player.Id, Packages = [.. packages], IsConfirmed = true };
        shop.Keep(payment);
        return payment;
    }

    private JsonObject CreateInvoice(Visit visit, Request request)
    {
        if (RefusesInvoices || IsBanned)
            return Failure(NotAllowed, "Invoices are switched off.");
        var packageId = request.Text("pId");
        if (!Shop.OfferedTo(visit.Player).Any(package => package.Id == packageId))
            return Failure(NotThere, $"The package '{packageId}' has not been offered to this player.");
        var invoice = new Invoice(visit.Random.GetHexString(32, lowercase: true), packageId);
        var state = visit.Player.Of<State>();
        state.Invoices = [.. state.Invoices.TakeLast(KeptInvoices - 1), invoice];
        return Success(("iId", invoice.Id));
    }

    /// <summary>Only a credit marks an invoice as paid.</summary>
    private static JsonObject UpdateInvoice(Visit visit, Request request)
    {
        if (request.Int("sts") is var status and not Invoice.Paid)
            SetStatus(visit.Player.Of<State>(), request.Text("iId"), status);
        return Success();
    }

    private static void SetStatus(State state, string invoiceId, int status)
    {
        if (state.Invoices.FindIndex(invoice => invoice.Id == invoiceId && invoice.Status != Invoice.Paid) is >= 0 and var index)
            state.Invoices[index] = state.Invoices[index] with { Status = status };
    }
}
