using common.ims.model;
using common.views;

namespace common;

/// <summary>A question with the goods that it is about.</summary>
public sealed class QuestionWithGoodsPopup : YesNoPopup
{
    public GoodsListPanelsView m_goods = null!;

    /// <summary>Where the question stands when there are no goods above it.</summary>
    public float m_yLocation;
    public float m_heightGoodsLocation;
    public float m_heightNoGoodsLocation;

    public void SetGoods(IMSGoodsList goodsList, string? title, string question_text, string yes_text, string no_text)
    {
        m_goods.SetData(goodsList, showTooltip: true, fromClient: false, dontReduceSize: false);
        if (goodsList.IsEmpty)
            m_question.Node.Y = m_yLocation;
        Node.Height = goodsList.IsEmpty ? m_heightNoGoodsLocation : m_heightGoodsLocation;
        Ask(title, question_text, yes_text, no_text);
    }
}
