namespace Engine;

/// <summary>Turns its node in equal jerks while something is awaited.</summary>
[Element]
public sealed class Spinner : Component
{
    private const int Places = 8;

    /// <summary>Seconds for one turn.</summary>
    public double Length { get; set; } = .8;

    protected internal override void OnUpdate() => Node.Turn = 360f / Places * (int)(Host.Time.Real / Length % 1 * Places);
}
