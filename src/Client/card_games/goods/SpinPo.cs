namespace common.models;

/// <summary>A wheel of fortune.</summary>
/// <param name="Prizes">In their order on the wheel; none unless all places have one.</param>
public sealed record SpinPo(
    float FirstQuantity = 0, float Cost = 0, float ShownPrize = 0, string? Package = null, string? ExternalPackageId = null, List<float>? Prizes = null);
