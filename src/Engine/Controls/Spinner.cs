namespace Engine;

/// <summary>Turns its first child in equal jerks while something is awaited. The node itself may be anchored to an edge, around which it would swing.</summary>
[Element]
public sealed class Spinner : Component
{
    private const int Places = 8;

    /// <summary>Seconds for one turn.</summary>
    public double Length { get; set; } = .8;

    protected internal override void OnUpdate() => Node.Children[0].Turn = 360f / Places * (int)(Host.Time.Real / Length % 1 * Places);
}
