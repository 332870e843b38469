using System.Numerics;
using Engine;

namespace Velmora.Bits.Minigame.View;

/// <summary>Stands on the best stage that the player has reached.</summary>
[Element]
public sealed class MiniGameFlagView : Component
{
    public const string ANIM_STATE_GROW = "grow";

    private Vector2 _pos;

    /// <summary>Its size on the last stage.</summary>
    public float _scaleLarge = 1.2f;

    public void SetPosition(Vector2 position, bool animate, bool enlarge)
    {
        Node.Scale = new(enlarge ? _scaleLarge : 1);
        Node.CanvasPosition = position;
        if (animate && position != _pos)
            Node.GetBelow<Animator>()?.Play(ANIM_STATE_GROW);
        _pos = position;
    }
}
