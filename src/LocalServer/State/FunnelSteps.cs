using System.Text.Json.Serialization;

namespace LocalServer;

/// <summary>A step that a client reported at its start.</summary>
/// <param name="DeviceId">Lets its reader log in, so it is not listed.</param>
public sealed record FunnelStep(int Number, int Version, bool IsNewDevice, [property: JsonIgnore] string DeviceId);

public sealed class FunnelSteps
{
    private const int Kept = 1000;

    private readonly List<FunnelStep> steps = [];

    /// <summary>By number: reports can overtake each other on their way.</summary>
    public IReadOnlyList<FunnelStep> All
    {
        get
        {
            lock (steps)
                return [.. steps.OrderBy(step => step.Number)];
        }
    }

    public void Add(FunnelStep step)
    {
        lock (steps)
        {
            steps.Add(step);
            if (steps.Count > Kept)
                steps.RemoveAt(0);
        }
    }
}
