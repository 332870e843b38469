using common.comm;
using common.ims;
using common.mes;
using common.models;
using platform;

namespace common.controllers.purchase;

/// <summary>Sells packages through the platform's store. A payment is confirmed there only after the server has credited it.</summary>
public sealed class PurchaseControllerMobile : PurchaseController
{
    /// <summary>The store's product ids by package id. Entries are never removed.</summary>
    private readonly Dictionary<string, string> m_externalPackageIds = [];

    /// <summary>The transactions that the server is being asked about, or has refused since the login.</summary>
    private readonly HashSet<string> takenUp = [];
    private readonly HashSet<string> refused = [];

    private Purchaser? m_purchaser;
    private Attempt? current;

    public IPurchaseService Service { get; set; } = null!;

    private static StateController State => StateController.Instance;

    /// <summary>Returns the price in US dollars with which a product id begins, or null if the id has fewer than three fields.</summary>
    public static string? ExtractPriceFromExternalId(string externalId)
    {
        if (externalId.Split('_') is not [var price, _, _, ..])
            return null;
        var prefix = Platform.Current.PackageId + ".";
        return price.StartsWith(prefix, StringComparison.Ordinal) ? price[prefix.Length..] : price;
    }

    public override void InitPurchaser(Cashier? cashier, CommManager purchaseServer, IMSController ims, bool useInvoices)
    {
        if (cashier == null)
            return;
        base.InitPurchaser(cashier, purchaseServer, ims, useInvoices);
        if (m_purchaser == null)
        {
            m_purchaser = new(this, Service, OnPaid, OnDeferred, reason => Fail(current, reason));
            m_purchaser.InitPurchaser(GenerateProductDefinitions());
            return;
        }
        UpdatePurchaser(cashier);
        // The player may be another one now, with payments of his own.
        refused.Clear();
        m_purchaser.ReportPendingPurchases();
    }

    public override void UpdatePurchaser(Cashier? newCashier)
    {
        try
        {
            base.UpdatePurchaser(newCashier);
            m_purchaser?.UpdatePurchaser(GenerateProductDefinitions());
        }
        // The callers are in the middle of a deal or a claim, which must go on.
        catch (Exception error)
        {
            LogError("Cannot update mobile purchaser: " + error);
        }
    }

    public override string GetLocalizedPrice(string? priceUsd, string? packageId)
    {
        var externalId = m_externalPackageIds.GetValueOrDefault(packageId ?? "");
        if (m_useLocalizedPrices && externalId != null && m_purchaser?.GetProductMetadataById(externalId) is { LocalizedPriceText: { Length: > 0 } text })
            return string.Concat(text.Where(letter => !char.IsControl(letter) && letter is not ('\u200E' or '\u200F')));
        return base.GetLocalizedPrice(priceUsd, packageId);
    }

    public override void MakePurchase(string packageId, string loginToken, PurchaseTrackingData purchaseTrackingData)
    {
        var attempt = new Attempt(packageId, purchaseTrackingData);
        // The cashier's lock opens by time, also while the payment dialog is still open.
        if (current is { HasEnded: false })
        {
            Fail(attempt, PurchaseFailureReason.ExistingPurchasePending);
            return;
        }
        current = attempt;
        if (!m_externalPackageIds.TryGetValue(packageId, out var externalId))
        {
            LogError($"Package id {packageId} does not exists in external packages map!");
            Fail(attempt, PurchaseFailureReason.ProductUnavailable);
            return;
        }
        OpenInvoice(attempt, invoiceId =>
        {
            State.StorePurchaseDataByExtId(externalId, packageId, invoiceId);
            m_purchaser!.PurchaseProduct(externalId, payload: PlayerId.ToString());
        });
    }

    /// <inheritdoc cref="Purchaser.RestorePurchases"/>
    public void RestorePurchases() => m_purchaser?.RestorePurchases();

    private void OnDeferred() => ReportLate(current);

    /// <returns>False if the payment stays pending without being handled now.</returns>
    private bool OnPaid(StorePayment payment)
    {
        var attempt = payment.IsRestored ? null : current;
        if (payment.Payload != PlayerId.ToString() || refused.Contains(payment.TransactionId) || !takenUp.Add(payment.TransactionId))
        {
            ReportLate(attempt);
            return false;
        }
        var (packageId, invoiceId) = TakeRecord(payment);
        Credit(new(payment.Receipt, payment.TransactionId, packageId, invoiceId, attempt?.TrackingData ?? default), attempt, end =>
        {
            takenUp.Remove(payment.TransactionId);
            if (end == CreditEnd.Credited)
            {
                m_purchaser!.ConfirmPurchase(payment);
                State.DeletePurchaseDataByTransId(payment.TransactionId);
                return;
            }
            if (end == CreditEnd.Refused)
            {
                LogError($"The server has refused {payment}. It stays pending, and is shown again after the next login.");
                refused.Add(payment.TransactionId);
                Fail(attempt, PurchaseFailureReason.SignatureInvalid);
            }
            m_purchaser!.PutAside();
        });
        return true;
    }

    /// <summary>Returns the package and invoice of a payment. From now on they are kept by transaction, where the next purchase of the product can't overwrite them.</summary>
    private static (string PackageId, string? InvoiceId) TakeRecord(StorePayment payment)
    {
        if (State.GetPurchaseDataByTransId(payment.TransactionId) is { InternalId: not "" } kept)
            return kept;
        var record = State.GetPurchaseDataByExtId(payment.ProductId);
        State.DeletePurchaseDataByExtId(payment.ProductId);
        State.StorePurchaseDataByTransId(payment.TransactionId, record.InternalId, record.InvoiceId);
        return record;
    }

    /// <summary>Of two packages with one product id, or one package id, the later one counts.</summary>
    private List<ProductDefinition> GenerateProductDefinitions()
    {
        var definitions = new Dictionary<string, ProductDefinition>();
        foreach (var item in m_cashier?.Cashier_packages ?? [])
            Register("cashier", item.Id ?? "", item.External_id, item.Price);
        foreach (var (packageId, externalId) in MESBase.Current?.MESPackageIds ?? [])
            Register("MES", packageId, externalId, ExtractPriceFromExternalId(externalId));
        RegisterPriced("IMS", m_ims.PackageIds, "Cannot extract price from IMS external id: ");
        RegisterPriced("external", ExternalPackages, "Cannot extract price from external id: ");
        return [.. definitions.Values];

        void RegisterPriced(string source, IReadOnlyDictionary<string, string> packages, string error)
        {
            foreach (var (packageId, externalId) in packages)
            {
                if (ExtractPriceFromExternalId(externalId) is { } price)
                    Register(source, packageId, externalId, price);
                else
                    LogError(error + externalId);
            }
        }

        void Register(string source, string packageId, string externalId, string? price)
        {
            Log($"Found {source} item {packageId} with external id {externalId}");
            definitions[externalId] = new(externalId, price, packageId);
            m_externalPackageIds[packageId] = externalId;
        }
    }
}
