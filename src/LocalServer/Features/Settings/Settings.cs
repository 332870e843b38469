using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;
using Microsoft.AspNetCore.Http;

namespace LocalServer;

/// <summary>
/// The client's remote settings: the features' defaults, over them the file settings.json, and over that the object in it that has the
/// brand's name. People edit the file while the server runs, so it is read anew each time. While it has a mistake, its last whole content holds.
/// </summary>
public sealed class Settings : Feature
{
    private const string Root = "/settings";

    private static readonly JsonSerializerOptions indented = new() { WriteIndented = true };
    private static readonly JsonDocumentOptions strict = new() { AllowDuplicateProperties = false };

    private JsonObject lastWhole = [];

    private string FilePath => Path.Combine(Backend.Folder, "state", "settings.json");

    /// <summary>Where a client of the brand with this name fetches its settings.</summary>
    public static string PathFor(string brand) => $"{Root}/{brand}";

    public override void Map(WebRoutes web) => web.Get(PathFor("{name}"), (string name) => Results.Json(Of(BrandNamed(name))));

    public override void DefaultSettings(Brand brand, JsonObject settings) => settings["ActivateLogFile"] = true;

    /// <summary>Returns what clients of the brand get; everything else has its default in the client.</summary>
    public JsonObject Of(Brand brand) => Backend.Run(() =>
    {
        var settings = new JsonObject();
        foreach (var feature in Backend.Features)
            feature.DefaultSettings(brand, settings);
        var file = ReadFile();
        var forAll = file.Where(entry => !Enum.GetValues<Brand>().Any(other => KeyOf(other) == entry.Key));
        foreach (var (key, value) in forAll.Concat(file[KeyOf(brand)] as JsonObject ?? []))
            settings[key] = value?.DeepClone();
        return settings;
    });

    /// <summary>Returns "" for a setting that the server doesn't have.</summary>
    public string Text(Brand brand, string key) => Of(brand)[key]?.ToString() ?? "";

    /// <param name="brand">Null for all brands.</param>
    public void Set(string key, JsonNode? value, Brand? brand = null) => Backend.Run(() =>
    {
        var file = ReadFile();
        var place = brand is { } one ? file.Part(KeyOf(one)) : file;
        place[key] = value?.DeepClone();
        WholeFile.WriteUnflushed(FilePath, JsonSerializer.SerializeToUtf8Bytes(file, indented));
    });

    private static string KeyOf(Brand brand) => brand.ToString().ToLowerInvariant();

    private static Brand BrandNamed(string name) => Enum.TryParse<Brand>(name, ignoreCase: true, out var brand) && Enum.IsDefined(brand)
        ? brand
        : throw new BadRequest($"There is no brand '{name}'.", StatusCodes.Status404NotFound);

    private JsonObject ReadFile()
    {
        try
        {
            var text = File.Exists(FilePath) ? File.ReadAllText(FilePath) : "{}";
            lastWhole = JsonNode.Parse(text, documentOptions: strict) as JsonObject ?? throw new JsonException("It is no object.");
        }
        catch (JsonException e)
        {
            Backend.Errors.Report("reading the settings", StateStore.Damaged(FilePath, e));
        }
        return lastWhole;
    }
}
