using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.StaticFiles;

namespace LocalServer;

/// <summary>The content host: pictures, bundles and documents by their paths. A query changes nothing.</summary>
public static class ContentService
{
    public const string Path = "/content";

    private static readonly FileExtensionContentTypeProvider Types = new();

    public static void Map(WebApplication web, HostedFiles files) =>
        web.MapGet(Path + "/{**path}", (string? path) => path != null && files.Read(path) is { } content
            ? Results.Bytes(content, Types.TryGetContentType(path, out var type) ? type : null)
            : Results.NotFound());
}
