using common.ims.model;
using Engine;

namespace common.views;

/// <summary>A row of the goods tooltip: one good with its title and what it is for.</summary>
[Element]
public sealed class TooltipGoodsItem : Component
{
    private IMSGoodsList good = new();
    private GoodsListType m_goodsListType;
    private Node? m_imsLoader;

    public Text m_title = null!;
    public Text m_subtitle = null!;
    public GoodsListView m_grid = null!;

    /// <summary>Shows a loading sign while the catalogue of texts is not there.</summary>
    public void SetData(IMSGoodsList iMSGoodsList, GoodsListType goodsListType, string[]? sprites, int itemIndex)
    {
        good = iMSGoodsList.Only(goodsListType, itemIndex);
        m_goodsListType = goodsListType;
        if (sprites is { Length: > 0 })
            m_subtitle.Sprites = sprites;
        if (LocalDataController.instance.TooltipGoodsData.Count > 0)
            SetCorrectGoodsData();
        else
            m_imsLoader ??= PopupManager.Instance.Loader.Open(Node);
    }

    public void SetCorrectGoodsData()
    {
        m_imsLoader?.Active = false;
        m_grid.InitGoodsListView(good, m_grid.Node.Size, col: 1, row: 1, centerMode: true, activeTooltip: false, GoodsListType.AdditionalCoins);
        (m_title.Content, m_subtitle.Content) = GoodsTexts.Describe(good, m_goodsListType, LocalDataController.instance.TooltipGoodsData);
    }
}
