namespace Velmora.Bits.SharedAssets;

/// <summary>What a framework feature may know of the player.</summary>
public readonly record struct VelmoraFeatureUserData(int ID, int Level, string? Nickname = null, bool AllowedToPurchase = false);
