namespace platform;

/// <summary>What the game registers with the store.</summary>
/// <param name="PriceUsd">Null if the game doesn't know the price.</param>
public sealed record ProductDefinition(string Id, string? PriceUsd, string PackageId);

/// <summary>How the store describes a product to this customer.</summary>
public sealed record ProductMetadata(string LocalizedTitle = "", string LocalizedPriceText = "");

/// <param name="Metadata">Null if the store doesn't have the product.</param>
public sealed record Product(string Id, ProductMetadata? Metadata)
{
    public bool AvailableToPurchase => Metadata != null;
}

/// <summary>A completed payment.</summary>
/// <param name="Payload">What the game has passed when the purchase began.</param>
/// <param name="IsRestored">False only for the direct answer to <see cref="IStoreController.InitiatePurchase"/>.</param>
public sealed record StorePayment(string ProductId, string TransactionId, string Receipt, string Payload, bool IsRestored)
{
    // The receipt stays out of logs.
    public override string ToString() => $"[Payment {TransactionId} for {ProductId}]";
}
