using common;
using Engine;

namespace rummy.views;

/// <summary>The deck's animations: the shuffle, the deal and the opponent's moves.</summary>
[Element]
public class ShuffleView : Component
{
    /// <summary>While it is set, the player can't take from the pile.</summary>
    public void ForceOpponentAnimationFlag(bool inAnim) => NotBuilt.Yet();

    public Animator Animator_ => Node.Get<Animator>()!;

    public void HideDeckGraphics() => NotBuilt.Yet();
}
