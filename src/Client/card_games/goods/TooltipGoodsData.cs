using common.ims.model;

namespace common.models;

/// <summary>The texts of one goods tooltip, for one piece and for several.</summary>
/// <param name="Type">The kind's name as the content host writes it.</param>
public sealed record TooltipGoodsData(
    GoodsListType GoodsType, string? Id, string? Header, string? HeaderMulti, string? Body, string? BodyMulti, string? BodySpecial, string? Type);
