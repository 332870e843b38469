namespace common.ims.model;

/// <summary>How a bundle of goods is laid out.</summary>
public enum PanelType
{
    Coins = 0,
    Coins_Goods_Large = 1,
    Coins_Goods_Small = 2,
    Goods_Large = 3,
    Goods_Small = 4,
}
