using System.Text.Json.Serialization;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;

namespace LocalServer;

/// <summary>Hears how far clients come at their start: they post their steps, and whoever wants to know gets them by number.</summary>
public static class FunnelService
{
    public const string Path = "/funnel";

    public static void Map(WebApplication web, Backend backend)
    {
        web.MapPost(Path, (Report report) =>
        {
            backend.Funnel.Add(new(report.Number, report.Version, report.NewDevice == 1, report.DeviceId ?? ""));
            return Results.Ok();
        });
        web.MapGet(Path, () => backend.Funnel.All);
    }

    private sealed record Report(
        [property: JsonPropertyName("eId")] int Number,
        [property: JsonPropertyName("ver")] int Version,
        [property: JsonPropertyName("iNu")] int NewDevice,
        [property: JsonPropertyName("dId")] string? DeviceId);
}
