using Engine;

namespace common.collectibles;

/// <summary>Shows the gifts of the next level.</summary>
[Element]
public sealed class CollectiblesGiftLevelUpOverlay : Component
{
    private CollectiblesGiftView myParent = null!;
    private bool m_playedAnimation;

    public Picture topImage = null!;
    public Picture boxImage = null!;
    public Text giftLevelText = null!;

    private Group Group => Node.GetOrAdd<Group>();

    private Animator Animator => Node.Get<Animator>()!;

    public void InitAndPlay(string topSprite, string boxSprite, int giftLevel, CollectiblesGiftView parent)
    {
        myParent = parent;
        (topImage.Art, boxImage.Art) = (topSprite, boxSprite);
        giftLevelText.Content = $"gift level {giftLevel}";
        Group.Blocks = m_playedAnimation = true;
        Animator.Play("giftLevelUp");
    }

    public void Close()
    {
        if (!m_playedAnimation)
            return;
        m_playedAnimation = false;
        Animator.SetTrigger("close");
        Group.Blocks = false;
        myParent.MakVisible();
    }

    protected override void OnCreated()
    {
        Group.Opacity = 0;
        Group.Blocks = false;
        var background = BackgroundController.Instance;
        background.OnGoingToBackground += Close;
        AtEnd(() => background.OnGoingToBackground -= Close);
    }
}
