using common.ims.model;
using common.views;
using Engine;

namespace rummy.views;

/// <summary>A small card with a quest's factor and prize, which turns over when the next momentum is reached.</summary>
[Element]
public sealed class GameQuestMiniView : Component
{
    private const double TurnSeconds = .15;

    public Text m_multi = null!;
    public GoodsListItemView m_prize = null!;
    public Node m_tweenScale = null!;
    public Node m_tweenRotate = null!;

    /// <summary>The angle from which the card turns to the front.</summary>
    public float PanelOutAngle { get; private set; }

    public void SetData(string multi, IMSGoodsList goods, float outAngle)
    {
        PanelOutAngle = outAngle;
        m_multi.Content = multi;
        m_prize.Init(goods, GoodsListType.Items, itemIndex: 0, shopdisplay: true);
    }

    public void ResetToIntro()
    {
        m_tweenRotate.Angles = default;
        m_tweenScale.Scale = new(1);
    }

    public void PlayOutroAnimation(int momentumStage)
    {
        m_multi.Content = $"{momentumStage}";
        Node.Active = true;
        m_tweenRotate.TiltTo(default, TurnSeconds, Ease.Linear);
    }

    /// <summary>Called by the template's clip.</summary>
    public void IntroAnimDone() => Node.Active = false;
}
