using cardGames.models;
using common.comm;
using common.ims;
using common.models;
using Engine;
using platform;

namespace common.controllers.purchase;

/// <summary>
/// Takes a purchase from the package's id to the server's credit, and keeps the cashier fresh. The subclasses differ in who takes the payment.
/// Each call of <see cref="MakePurchase"/> ends in exactly one outcome that is no recovery.
/// </summary>
public abstract partial class PurchaseController : Component
{
    private const string InvoicesExperiment = "14";
    private const string LocalizedPricesExperiment = "16";
    private const int ExperimentIsOn = 2;

    /// <summary>One call of <see cref="MakePurchase"/>.</summary>
    protected sealed class Attempt(string packageId, PurchaseTrackingData trackingData)
    {
        public string PackageId => packageId;
        public PurchaseTrackingData TrackingData => trackingData;
        public bool HasEnded { get; set; }
    }

    private readonly Dictionary<string, string> m_externalPackages = [];

    public static PurchaseController Instance => Singles.Get<PurchaseController>();

    /// <summary>True if the server wants an invoice to be opened before each payment.</summary>
    public static bool ServerWantsInvoices => ExperimentsManager.Instance.GetValue(InvoicesExperiment) == ExperimentIsOn;

    public event Action<PurchaseOutcome>? OnPurchaseCompletedCallback;

    /// <summary>The store's product ids of the packages that features have registered, by package id.</summary>
    public IReadOnlyDictionary<string, string> ExternalPackages => m_externalPackages;

    protected Cashier? m_cashier { get; private set; }
    protected CommManager m_purchaseServer { get; private set; } = null!;
    protected IMSController m_ims { get; private set; } = null!;
    protected bool m_useInvoices { get; private set; }
    protected bool m_useLocalizedPrices { get; private set; }

    protected static int PlayerId => ModelManager.Instance.GetUser()?.GetID() ?? 0;

    protected override void OnCreated() => Singles.First(this);

    public abstract void MakePurchase(string packageId, string loginToken, PurchaseTrackingData purchaseTrackingData);

    /// <summary>Runs after every login and every refresh.</summary>
    public virtual void InitPurchaser(Cashier? cashier, CommManager purchaseServer, IMSController ims, bool useInvoices)
    {
        m_cashier = cashier;
        m_purchaseServer = purchaseServer;
        m_ims = ims;
        m_useInvoices = useInvoices;
        m_useLocalizedPrices = LocalDataController.instance.GetSettingAsBool("UseLocalizedPrices", true)
            && ExperimentsManager.Instance.GetValue(LocalizedPricesExperiment) != ExperimentIsOn;
        CheckTimeToUpdate();
    }

    /// <summary>Takes the new cashier, if there is one, and restarts the timer that refreshes it. Call it after anything that may have changed the offers.</summary>
    public virtual void UpdatePurchaser(Cashier? newCashier)
    {
        m_cashier = newCashier ?? m_cashier;
        CheckTimeToUpdate();
    }

    /// <summary>Registers a package that is neither in the cashier nor in a message. It can be bought after the next <see cref="UpdatePurchaser"/>.</summary>
    /// <param name="key">The package's id.</param>
    /// <param name="external">The store's product id.</param>
    public void AddExternalPackage(string key, string external)
    {
        if (m_externalPackages.TryGetValue(key, out var old))
            LoggerController.Warning($"external package {key} overriden its value {old} with {external}. it may be an error", LoggerController.Module.IAP);
        m_externalPackages[key] = external;
    }

    public virtual string GetLocalizedPrice(string? priceUsd, string? packageId) => "$" + priceUsd;

    protected static void Log(string text) => LoggerController.Write(text, LoggerController.Module.IAP);

    protected static void LogError(string text) => LoggerController.Error(text, LoggerController.Module.IAP);

    /// <summary>Opens an invoice if the server wants one. If it can't be opened, the purchase fails.</summary>
    /// <param name="pay">Gets the invoice's id, or null without invoices.</param>
    protected void OpenInvoice(Attempt attempt, Action<string?> pay)
    {
        if (!m_useInvoices)
        {
            pay(null);
            return;
        }
        m_purchaseServer.CreatePurchaseInvoice(attempt.PackageId, attempt.TrackingData.imsMetaData ?? "", (success, invoiceId, reason) =>
        {
            if (success)
            {
                Log($"Got invoice id {invoiceId} for package {attempt.PackageId}");
                pay(invoiceId);
                return;
            }
            LogError("Cannot create purchase invoice for package " + attempt.PackageId);
            End(attempt, new(attempt.PackageId) { FailReason = PurchaseFailureReason.SignatureInvalid, IsExplained = reason == NoAnswer.SessionOver });
        });
    }

    /// <summary>Does nothing if there is no attempt, or if it has ended already.</summary>
    protected void Fail(Attempt? attempt, PurchaseFailureReason? reason, bool latePayment = false)
    {
        if (attempt != null)
            End(attempt, new(attempt.PackageId) { FailReason = reason, LatePayment = latePayment });
    }

    protected void ReportLate(Attempt? attempt) => Fail(attempt, reason: null, latePayment: true);

    private void End(Attempt attempt, PurchaseOutcome outcome)
    {
        if (attempt.HasEnded)
            return;
        attempt.HasEnded = true;
        Host.Raise(OnPurchaseCompletedCallback, outcome);
    }
}
