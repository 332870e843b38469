using System.Text.Json.Serialization;

namespace LocalServer;

/// <summary>A step that a client reported at its start.</summary>
/// <param name="DeviceId">Lets its reader log in, so it is not listed.</param>
public sealed record FunnelStep(int Number, int Version, bool IsNewDevice, [property: JsonIgnore] string DeviceId);

/// <summary>Collects how far clients come at their start.</summary>
public sealed class Funnel : Feature
{
    public const string Path = "/funnel";

    private const int Kept = 1000;

    private sealed record Report(
        [property: JsonPropertyName("eId")] int Number,
        [property: JsonPropertyName("ver")] int Version,
        [property: JsonPropertyName("iNu")] int NewDevice,
        [property: JsonPropertyName("dId")] string? DeviceId);

    private readonly List<FunnelStep> steps = [];

    /// <summary>Sorted by number, because reports can overtake each other on their way.</summary>
    public IReadOnlyList<FunnelStep> Steps => Backend.Run(() => steps.OrderBy(step => step.Number).ToList());

    public override void Map(WebRoutes web)
    {
        web.Post(Path, (Report report) => Add(report));
        web.Get(Path, () => Steps);
    }

    private void Add(Report report)
    {
        if (report.DeviceId?.Length > Accounts.LongestId)
            throw new BadRequest($"A device id has at most {Accounts.LongestId} characters.");
        steps.Add(new(report.Number, report.Version, report.NewDevice == 1, report.DeviceId ?? ""));
        if (steps.Count > Kept)
            steps.RemoveAt(0);
    }
}
