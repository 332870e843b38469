using System.Text.Json.Nodes;
using cardGames.models;
using common.controllers;
using common.controllers.purchase;
using common.ims.model;

namespace common.comm;

/// <summary>A payment as the server is shown it.</summary>
/// <param name="PackageId">Empty if the device has no record of the purchase; the server then goes by the receipt.</param>
public sealed record PaidPurchase(string Receipt, string TransactionId, string PackageId, string? InvoiceId, PurchaseTrackingData TrackingData);

/// <summary>What the server says to a receipt.</summary>
public abstract record CreditAnswer
{
    /// <param name="PriceUsd">Empty if the server names none.</param>
    /// <param name="Missions">Null unless the purchase has moved a mission on.</param>
    public sealed record Credited(string PackageId, string PriceUsd, PurchaseResult Result, JsonObject? Messages, MissionEndGameExtraData? Missions) : CreditAnswer;

    /// <summary>It was credited before this login, which has brought its goods.</summary>
    /// <param name="Goods">What it was; empty if the server doesn't say.</param>
    public sealed record CreditedEarlier(IMSGoodsList Goods) : CreditAnswer;

    public sealed record Refused : CreditAnswer;

    /// <summary>No usable answer has come, so the payment may or may not be credited.</summary>
    public sealed record Unknown : CreditAnswer;
}
