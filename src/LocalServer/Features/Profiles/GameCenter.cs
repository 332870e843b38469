using System.Net;
using System.Security.Cryptography;
using System.Text;
using Microsoft.AspNetCore.Http;

namespace LocalServer;

/// <summary>Plays the platform's game center: each device has an account, with the progress of its achievements.</summary>
public sealed class GameCenter : Feature
{
    private const int LongestId = 200;

    private sealed record Report(string? Device, string? Id, double Percent);

    private sealed class Achievements
    {
        /// <summary>The percentages by account and achievement.</summary>
        public Dictionary<string, Dictionary<string, double>> Progress = [];
    }

    [Switch("The game center refuses every sign-in.")]
    public bool RefusesSignIn { get; set; }

    public override void Map(WebRoutes web)
    {
        web.Post("/game-center/sign-in", SignIn);
        web.Post("/game-center/progress", Record);
        web.Get("/game-center/achievements/{account}", Page);
    }

    /// <summary>The device's id is a credential, so the address of the page has only a digest of it.</summary>
    private static string AccountOf(string? device) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(device ?? "")), 0, 8);

    private IResult SignIn(Report report)
    {
        if (RefusesSignIn || string.IsNullOrEmpty(report.Device))
            return Results.Unauthorized();
        var account = AccountOf(report.Device);
        Shared<Achievements>().Progress.TryAdd(account, []);
        return Results.Json(new { account, name = "Player " + account[..4] });
    }

    private IResult Record(Report report)
    {
        if (report.Id == null || !Shared<Achievements>().Progress.TryGetValue(AccountOf(report.Device), out var progress))
            return Results.Unauthorized();
        if (report.Id.Length > LongestId)
            throw new BadRequest($"An achievement's id has at most {LongestId} characters.");
        progress[report.Id] = Math.Clamp(report.Percent, 0, 100);
        return Results.Ok();
    }

    private IResult Page(string account)
    {
        if (!Shared<Achievements>().Progress.TryGetValue(account, out var progress))
            return Results.NotFound();
        var rows = progress.Select(entry => $"<li>{WebUtility.HtmlEncode(entry.Key)}: {entry.Value:0}%</li>");
        var page = $"""<!DOCTYPE html><html lang="en"><title>Achievements</title><h1>Achievements</h1><ul>{string.Concat(rows)}</ul></html>""";
        return Results.Content(page, "text/html; charset=utf-8");
    }
}
