using System.Numerics;
using Engine;

namespace rummy.views;

/// <summary>A flight of the tile on the same node: it rises over its shadow, sways, and comes down at its target. Flights decide nothing about the game.</summary>
[Element]
public abstract class TileFlight : Component
{
    /// <summary>Flights measure speeds and distances in the width of a cell.</summary>
    public const float Unit = 104;

    private const double ShadowTime = .1;

    public Ease CurveOfX = Ease.Sine.InOut;
    public Ease CurveOfY = Ease.Sine.InOut;

    /// <summary>How high the tile is at half time.</summary>
    public float height = 70;

    /// <summary>Its angles at half time.</summary>
    public Vector3 sway;

    private Node? target;
    private Vector2 endPosition;
    private Action? onComplete;

    protected TileView tile => Node.Get<TileView>()!;

    /// <summary>The player's own flights keep him from taking another tile.</summary>
    protected abstract bool IsPlayers { get; }

    protected virtual float EndScale => 1;

    /// <param name="holder">It becomes the tile's parent when the flight starts.</param>
    /// <param name="position">Within the holder.</param>
    /// <param name="completion">Runs once at the flight's end, also if another motion has taken the tile over.</param>
    public void Setup(Node holder, Vector2 position, Action? completion)
    {
        target = holder;
        endPosition = position;
        onComplete = completion;
    }

    /// <returns>It ends when the tile has landed.</returns>
    public Tween StartAnimation()
    {
        var holder = target ?? throw new InvalidOperationException($"{this} has no target: call Setup first.");
        var completion = onComplete;
        onComplete = null;
        tile.SelfDisplace(andRemoveHolder: true);
        holder.Attach(Node, keepPlace: true);
        var seconds = SecondsFor(endPosition - Node.Position);
        tile.Visual.Decolor(immediately: false);
        tile.Visual.ShowShadow(delay: 0, ShadowTime);
        var flight = tile.Travel(new(endPosition, seconds, CurveOfX, CurveOfY) { Height = height, Sway = sway, EndScale = EndScale, IsTransit = IsPlayers });
        OnFlying(flight);
        return flight.Then(() => completion?.Invoke());
    }

    protected abstract double SecondsFor(Vector2 way);

    protected virtual void OnFlying(Tween flight) { }
}
