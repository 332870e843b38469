namespace common.models;

/// <summary>The texts of one goods tooltip.</summary>
public sealed record TooltipGoodsData(
    GoodsListType GoodsType, string Id, string Header, string HeaderMulti, string Body, string BodyMulti, string BodySpecial, string Type);
