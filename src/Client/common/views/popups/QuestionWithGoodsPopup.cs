using common.ims.model;
using Engine;

namespace common;

/// <summary>A question with the goods that it is about.</summary>
public sealed class QuestionWithGoodsPopup : AnswerPopup
{
    public Node m_title_plate = null!;
    public Text m_title = null!;
    public Text m_question = null!;
    public Button m_yes = null!;
    public Button m_no = null!;
    public GoodsListPanelsView m_goods = null!;

    /// <summary>Where the question stands when there are no goods above it.</summary>
    public float m_yLocation;
    public float m_heightGoodsLocation;
    public float m_heightNoGoodsLocation;

    public Action? Yes_action { get; set; }
    public Action? No_action { get; set; }

    public void SetGoods(IMSGoodsList goodsList, string? title, string question_text, string yes_text, string no_text)
    {
        SetTitle(title);
        m_goods.SetData(goodsList, showTooltip: true, fromClient: false, dontReduceSize: false);
        if (goodsList.IsEmpty)
            m_question.Node.Y = m_yLocation;
        Node.Height = goodsList.IsEmpty ? m_heightNoGoodsLocation : m_heightGoodsLocation;
        m_question.Content = question_text;
        m_yes.Caption = yes_text;
        m_no.Caption = no_text;
    }

    public void SetTitle(string? title) => SetTitle(m_title, m_title_plate, title);

    public void YesButtonClicked() => Answer(Yes_action);

    public void NoButtonClicked() => Answer(No_action);

    public override void OnBackButtonClicked() => YesButtonClicked();
}
