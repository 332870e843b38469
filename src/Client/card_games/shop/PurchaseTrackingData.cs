using common.ims.model;

namespace common.controllers;

/// <summary>Says where a purchase was started.</summary>
/// <param name="imsMetaData">The metadata of the message or the cashier that has offered the package.</param>
/// <param name="imsOriginMetaData">The metadata of the message that has led to the offer.</param>
/// <param name="popupIndex">The offer's place in a popup with several.</param>
/// <param name="clientMetaData">A code for the game's own screens.</param>
public readonly record struct PurchaseTrackingData(
    string? imsMetaData = null, string? imsOriginMetaData = null, IMSActionValue? imsActionValue = null, int popupIndex = 0, string? clientMetaData = null);
