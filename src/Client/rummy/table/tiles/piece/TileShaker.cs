using Engine;

namespace rummy.views;

/// <summary>The short shake with which a tile on the board refuses a tap.</summary>
[Element]
public sealed class TileShaker : Component
{
    public Node body = null!;
    public float duration = .15f;

    /// <summary>In degrees.</summary>
    public float shakeStrength = 15;

    /// <summary>Swings in a second.</summary>
    public float vibrato = 10;

    private Tween? shake;

    public bool canShake => shake is not { IsRunning: true };

    public void Shake()
    {
        if (canShake)
            shake = body.PunchTurn(shakeStrength, duration, vibrato * duration);
    }
}
