namespace platform;

/// <summary>Why the store did not sell a product.</summary>
public enum PurchaseFailureReason
{
    PurchasingUnavailable = 0,
    ExistingPurchasePending = 1,
    ProductUnavailable = 2,
    SignatureInvalid = 3,
    UserCancelled = 4,
    PaymentDeclined = 5,
    DuplicateTransaction = 6,
    Unknown = 7,
}

public enum InitializationFailureReason { PurchasingUnavailable = 0, NoProductsAvailable = 1, AppNotKnown = 2 }

/// <summary>The platform's store. All its products are consumable, and all its calls to the game come on the main thread.</summary>
public interface IPurchaseService
{
    /// <summary>Ends in the listener's <see cref="IStoreListener.OnInitialized"/> or <see cref="IStoreListener.OnInitializeFailed"/>, perhaps within the call.</summary>
    void Initialize(IStoreListener listener, IReadOnlyCollection<ProductDefinition> products);
}

/// <summary>The game's side of the store.</summary>
public interface IStoreListener
{
    void OnInitialized(IStoreController controller, IExtensionProvider extensions);

    void OnInitializeFailed(InitializationFailureReason error);

    /// <summary>Reports a completed payment. It stays pending, and is reported again and again, until the game confirms it.</summary>
    void ProcessPurchase(StorePayment payment);

    /// <summary>The payment has begun, or may have. If it completes, it is reported as a restored one.</summary>
    void OnPurchaseDeferred(Product product);

    void OnPurchaseFailed(Product product, PurchaseFailureReason reason);
}

/// <summary>A store that has started.</summary>
public interface IStoreController
{
    /// <summary>By their ids.</summary>
    IReadOnlyDictionary<string, Product> products { get; }

    /// <summary>Lets the player pay. The listener gets exactly one answer: paid, deferred or failed.</summary>
    /// <param name="payload">Comes back with the payment, also in a later run.</param>
    void InitiatePurchase(Product product, string payload);

    void FetchAdditionalProducts(IReadOnlyCollection<ProductDefinition> definitions, Action? success, Action<InitializationFailureReason>? failure);

    /// <summary>Closes a payment whose goods have been credited.</summary>
    void ConfirmPendingPurchase(StorePayment payment);

    /// <summary>Reports all pending payments again.</summary>
    void ReportPendingPurchases();
}

/// <summary>Hands out what only some stores can do.</summary>
public interface IExtensionProvider
{
    /// <summary>Returns null if the store has no such extension.</summary>
    T? GetExtension<T>() where T : class;
}

/// <summary>For stores that restore purchases on request.</summary>
public interface IRestoreExtension
{
    /// <param name="done">Gets false if the store could not be asked.</param>
    void RestoreTransactions(Action<bool> done);
}
