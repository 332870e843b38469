namespace LocalServer;

/// <summary>Why the play shop refuses a payment. Clients know the reasons by these names.</summary>
public enum PaymentFailure
{
    PurchasingUnavailable,
    ExistingPurchasePending,
    ProductUnavailable,
    SignatureInvalid,
    UserCancelled,
    PaymentDeclined,
    DuplicateTransaction,
    Unknown,
}

/// <summary>One payment in the play shop. The shop's confirmation and the game's credit are separate steps, and each can get lost.</summary>
public sealed class Payment
{
    public string TransactionId = "";

    /// <summary>Can't be guessed, so whoever shows it has got it from the shop.</summary>
    public string Receipt = "";

    /// <summary>The hash of the device's id. The device stands for the customer's account with the shop.</summary>
    public string Device = "";

    /// <summary>Chosen by the device, so that a request that is sent again pays only once.</summary>
    public string Order = "";

    /// <summary>The id of the player for whom the payment was made.</summary>
    public int Payer;

    public string ProductId = "";

    /// <summary>The packages that were sold as this product when the payment was made.</summary>
    public List<Package> Packages = [];

    /// <summary>Until then the payment is late: it has begun, but has no valid receipt yet. Any other has no time, so that no change of the clock makes it late.</summary>
    public DateTimeOffset CompleteAt;

    public bool IsConfirmed;

    /// <summary>The number of the payer's login during which the goods were credited; null before that.</summary>
    public int? CreditedInLogin;
}
