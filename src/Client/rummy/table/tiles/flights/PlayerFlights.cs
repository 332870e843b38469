using System.Numerics;
using Engine;

namespace rummy.views;

/// <summary>A flight of the player's tile. It takes its time from the distance across.</summary>
public abstract class PlayerTileFlight : TileFlight
{
    /// <summary>Units in a second.</summary>
    public float speed = 24;

    /// <summary>Without it, a tile straight below its target would jump.</summary>
    public double leastDuration = .3;

    protected override bool IsPlayers => true;

    protected override double SecondsFor(Vector2 way) => Math.Max(leastDuration, Math.Abs(way.X) / Unit / SpeedFor(way));

    protected virtual float SpeedFor(Vector2 way) => speed;
}

/// <summary>From the stock to the rack. The tile turns over on the way.</summary>
public sealed class TileDrawAnimation : PlayerTileFlight
{
    /// <summary>The share of the flight before the tile turns over.</summary>
    public float rotatePause = .15f;

    /// <summary>The share of the flight in which it turns over.</summary>
    public float RotateDuration = .5f;

    protected override float EndScale => 1.1f;

    protected override void OnFlying(Tween flight) => tile.TurnOver(flight.Length * RotateDuration, delay: flight.Length * rotatePause);
}

/// <summary>From the pile to the rack.</summary>
public sealed class TilePickUpAnimation : PlayerTileFlight;

/// <summary>From the rack or the pointer to the pile.</summary>
public sealed class TileDiscardAnimation : PlayerTileFlight
{
    /// <summary>A pile that is fewer units to the right than this, or to the left, is approached slowly.</summary>
    private const float ShortWay = 5;

    public float slowerspeed = 12;

    protected override float SpeedFor(Vector2 way) => way.X < ShortWay * Unit ? slowerspeed : speed;
}
