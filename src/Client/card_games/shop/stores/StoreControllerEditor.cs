/*
 * Plays the part of a platform store by keeping unconfirmed payments in the host's preferences, a
 * tick count in one entry and the payload in another. Initialize must come first, since it stores
 * the listener that gets the later answers. A purchase runs from InitiatePurchase through the
 * popup and Pay to the listener, and ends when ConfirmPendingPurchase deletes both entries. Until
 * then ReportPendingPurchases hands it over again as a restored one.
 */
using Engine;
using platform;

namespace common.controllers.purchase;

/// <summary>
/// A store for developers, which has every product and needs no shop. Its payments carry a test receipt, which only a server in test mode credits.
/// They stay in the preferences until they are confirmed.
/// </summary>
public sealed class StoreControllerEditor : Component, IPurchaseService, IStoreController
{
    public const string TestReceipt = """{"Payload":"{\"signature\":\"TEST\",\"json\":\"TEST\"}"}""";

    private const double SecondsToAnswer = 1;

    private readonly Dictionary<string, Product> m_products = [];
    private IStoreListener m_storeListener = null!;

    public IReadOnlyDictionary<string, Product> products => m_products;

    public void Initialize(IStoreListener listener, IReadOnlyCollection<ProductDefinition> products)
    {
        m_storeListener = listener;
        AddProducts(products);
        // Purchaser keeps this controller from here on and uses it to confirm, so this must
        // precede the report of pending payments.
        listener.OnInitialized(this, new ExtensionProviderEditor());
        ReportPendingPurchases();
    }

    public void FetchAdditionalProducts(IReadOnlyCollection<ProductDefinition> definitions, Action? success, Action<InitializationFailureReason>? failure)
    {
        AddProducts(definitions);
        CheckUnconsumedProducts(definitions.Select(definition => definition.Id));
        success?.Invoke();
    }

    public void InitiatePurchase(Product product, string payload)
    {
        if (!m_products.ContainsKey(product.Id))
            throw new ArgumentException("StoreControllerEditor: No such product " + product.Id);
        PopupManager.Instance.ShowEditorPurchasePopup(product.Id, (success, failReason, recovery) => Delay(SecondsToAnswer, () =>
        {
            if (success)
                Pay(product, payload, isHeldBack: recovery);
            else
                m_storeListener.OnPurchaseFailed(product, failReason);
        }, Clock.Real));
    }

    public void ConfirmPendingPurchase(StorePayment payment)
    {
        // Deleted before the new report, or the same payment would come back. That report matters
        // because Purchaser drops restored payments while it handles another.
        Host.Preferences.Delete(KeyOf(payment.ProductId));
        Host.Preferences.Delete(PayloadKeyOf(payment.ProductId));
        ReportPendingPurchases();
    }

    /// <summary>
    /// The ids are copied because a listener may confirm during the loop and then register waiting
    /// products, which changes the dictionary.
    /// </summary>
    public void ReportPendingPurchases() => CheckUnconsumedProducts([.. m_products.Keys]);

    public void CheckUnconsumedProducts(IEnumerable<string> productIds)
    {
        // The filter runs as the loop reaches each id, so a payment confirmed during an earlier
        // report is skipped.
        foreach (var id in productIds.Where(id => Host.Preferences.GetText(KeyOf(id)) != ""))
        {
            LoggerController.Write("StoreControllerEditor restoring product " + id, LoggerController.Module.IAP);
            Report(id, isRestored: true);
        }
    }

    private static string KeyOf(string productId) => "EditorProduct_" + productId;

    private static string PayloadKeyOf(string productId) => "EditorPayload_" + productId;

    private void AddProducts(IEnumerable<ProductDefinition> definitions) => definitions.Each(definition => m_products[definition.Id] = new(definition.Id, new()));

    /// <param name="isHeldBack">The payment is reported only as a restored one, as if the program had ended in between.</param>
    private void Pay(Product product, string payload, bool isHeldBack)
    {
        // Both entries are written before the report, because Report reads them back. Non-empty
        // text under KeyOf marks the payment as pending.
        Host.Preferences.SetText(KeyOf(product.Id), Host.Time.Now.Ticks.ToString());
        Host.Preferences.SetText(PayloadKeyOf(product.Id), payload);
        if (isHeldBack)
            m_storeListener.OnPurchaseDeferred(product);
        else
            Report(product.Id, isRestored: false);
    }

    private void Report(string productId, bool isRestored) => m_storeListener.ProcessPurchase(
        new(productId, Host.Preferences.GetText(KeyOf(productId)), TestReceipt, Host.Preferences.GetText(PayloadKeyOf(productId)), isRestored));
}

/// <summary>The editor's store has no extensions.</summary>
public sealed class ExtensionProviderEditor : IExtensionProvider
{
    /// <summary>
    /// With null, the ?. in Purchaser.RestorePurchases skips the restore call.
    /// </summary>
    public T? GetExtension<T>() where T : class => null;
}
