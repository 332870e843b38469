using System.Runtime.InteropServices;
using cardGames;
using Engine;
using platform;

namespace common.controllers.purchase;

/// <summary>Speaks with the platform's store: starts it, keeps its products in step, and hands on one completed payment at a time.</summary>
/// <param name="owner">Its waits end with this component.</param>
/// <param name="onPaid">Returns true if it handles the payment. It must then end with <see cref="ConfirmPurchase"/> or <see cref="PutAside"/>.</param>
/// <param name="onDeferred">The purchase that is running will be reported later, as a restored one.</param>
public sealed class Purchaser(Component owner, IPurchaseService service, Func<StorePayment, bool> onPaid, Action onDeferred, Action<PurchaseFailureReason> onFailed)
    : IStoreListener
{
    private const double RetrySeconds = 2;
    private const int PurchaseAttempts = 5;
    private const int InitAttempts = 4;

    /// <summary>The ids of the products that the store has, or is being asked for.</summary>
    private readonly HashSet<string> m_products = [];

    /// <summary>The products that wait until the store is ready and idle, by id.</summary>
    private readonly Dictionary<string, ProductDefinition> m_uninitProducts = [];

    private IReadOnlyCollection<ProductDefinition> firstProducts = [];
    private IStoreController? m_StoreController;
    private IExtensionProvider? m_StoreExtensionProvider;
    private int m_initRetryNum = 1;
    private bool m_handlingPurchases;

    public bool IsInitialized() => m_StoreController != null && m_StoreExtensionProvider != null;

    public void InitPurchaser(IReadOnlyCollection<ProductDefinition> consumableProducts)
    {
        if (IsInitialized())
            return;
        Log($"Purchaser initializing with {consumableProducts.Count} products...");
        firstProducts = consumableProducts;
        m_products.UnionWith(consumableProducts.Select(product => product.Id));
        service.Initialize(this, firstProducts);
    }

    public void UpdatePurchaser(IReadOnlyCollection<ProductDefinition> consumableProducts)
    {
        if (!IsInitialized() || m_handlingPurchases)
        {
            Log("Cannot update purchaser - not initialized or handling purchases, will try later...");
            consumableProducts.Each(product => m_uninitProducts[product.Id] = product);
            return;
        }
        var added = consumableProducts.Where(product => !m_products.Contains(product.Id)).ToList();
        if (added.Count == 0)
            return;
        m_products.UnionWith(added.Select(product => product.Id));
        Log($"Purchaser updating with {added.Count} additional products...");
        m_StoreController!.FetchAdditionalProducts(added, () => Log("Purchaser: Additional products fetched successfully"), error =>
        {
            // The next update fetches them again.
            m_products.ExceptWith(added.Select(product => product.Id));
            OnInitializeFailed(error);
        });
    }

    /// <summary>Returns null until the store is ready, and for a product that it doesn't have.</summary>
    public ProductMetadata? GetProductMetadataById(string externalId) => FindProduct(externalId)?.Metadata;

    /// <param name="payload">Comes back with the payment.</param>
    public void PurchaseProduct(string productId, string payload) => TryPurchase(productId, payload, attempt: 1);

    public void ConfirmPurchase(StorePayment payment)
    {
        m_handlingPurchases = false;
        m_StoreController!.ConfirmPendingPurchase(payment);
        Log("Purchase confirmed for product: " + payment.ProductId);
        RegisterWaitingProducts();
    }

    /// <summary>Ends the handling of a payment that stays pending, so that the others get their turn.</summary>
    public void PutAside()
    {
        m_handlingPurchases = false;
        RegisterWaitingProducts();
        ReportPendingPurchases();
    }

    public void ReportPendingPurchases() => m_StoreController?.ReportPendingPurchases();

    /// <summary>Only the stores of some systems expect the game to ask for this; the others report what is pending by themselves.</summary>
    public void RestorePurchases()
    {
        if (!IsInitialized())
            return;
        if (!OperatingSystem.IsIOS() && !OperatingSystem.IsMacOS())
        {
            Log("RestorePurchases FAIL. Not supported on this platform. Current = " + RuntimeInformation.OSDescription);
            return;
        }
        Log("RestorePurchases started ...");
        m_StoreExtensionProvider!.GetExtension<IRestoreExtension>()?.RestoreTransactions(result =>
            Log($"RestorePurchases continuing: {result}. If no further messages, no purchases available to restore."));
    }

    public void OnInitialized(IStoreController controller, IExtensionProvider extensions)
    {
        m_StoreController = controller;
        m_StoreExtensionProvider = extensions;
        Log("Purchaser initialized successfully");
        RegisterWaitingProducts();
    }

    public void OnInitializeFailed(InitializationFailureReason error)
    {
        LoggerController.Error("Purchaser initialization failed. Error: " + error, LoggerController.Module.IAP);
        if (m_initRetryNum >= InitAttempts)
        {
            LoggerController.Error("Purchaser cannot initialize. Purchasing will be unavailable.", LoggerController.Module.IAP);
            return;
        }
        m_initRetryNum++;
        Log("Purchaser trying to initialize again. Try num: " + m_initRetryNum);
        service.Initialize(this, firstProducts);
    }

    public void ProcessPurchase(StorePayment payment)
    {
        if (m_handlingPurchases)
        {
            // The store reports it again after the other one's confirmation. A player who has just paid must not wait for that.
            if (!payment.IsRestored)
                onDeferred();
            return;
        }
        m_handlingPurchases = true;
        Log("Purchaser: Purchase successful for product for " + payment.ProductId);
        if (!onPaid(payment))
            m_handlingPurchases = false;
    }

    public void OnPurchaseDeferred(Product product)
    {
        Log("Purchaser: Purchase deferred for " + product.Id);
        onDeferred();
    }

    public void OnPurchaseFailed(Product product, PurchaseFailureReason reason)
    {
        Log($"Purchaser: Purchase failed for {product.Id}. Reason: {reason}");
        onFailed(reason);
    }

    private static void Log(string text) => LoggerController.Write(text, LoggerController.Module.IAP);

    private Product? FindProduct(string id) => m_StoreController?.products.GetValueOrDefault(id);

    private void TryPurchase(string productId, string payload, int attempt)
    {
        Log($"Purchaser: Purchase of {productId} started. Try num {attempt}");
        if (FindProduct(productId) is { AvailableToPurchase: true } product)
        {
            m_handlingPurchases = false;
            var reminders = LocalNotificationController.Instance;
            reminders.goingOutsideNoNotification = true;
            reminders.goingOutsideFromPurchaseNoNotificationForIOS = true;
            Log($"Purchaser: Product {productId} found, initiating purchase...");
            m_StoreController!.InitiatePurchase(product, payload);
            return;
        }
        var reason = IsInitialized() ? PurchaseFailureReason.ProductUnavailable : PurchaseFailureReason.PurchasingUnavailable;
        Log($"Purchaser: Purchase product {productId} failed. Product is not available, reason: {reason}");
        if (attempt >= PurchaseAttempts)
        {
            onFailed(reason);
            return;
        }
        // The network may have been away just when the login started the store.
        if (attempt == 1 && !IsInitialized())
            service.Initialize(this, firstProducts);
        owner.Delay(RetrySeconds, () => TryPurchase(productId, payload, attempt + 1), Clock.Real);
    }

    private void RegisterWaitingProducts()
    {
        if (m_uninitProducts.Count == 0)
            return;
        Log($"Purchaser updating {m_uninitProducts.Count} uninitialized products...");
        var waiting = m_uninitProducts.Values.ToList();
        m_uninitProducts.Clear();
        UpdatePurchaser(waiting);
    }
}
