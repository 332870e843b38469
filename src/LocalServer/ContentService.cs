/*
 * Serves an existing folder's files below one address, and maps nothing if there is none.
 */
using Microsoft.AspNetCore.Builder;
using Microsoft.Extensions.FileProviders;

namespace LocalServer;

/// <summary>The content host: pictures, bundles and documents as files.</summary>
public static class ContentService
{
    public const string Path = "/content";

    public static void Map(WebApplication web, string? folder)
    {
        if (folder == null || !Directory.Exists(folder))
            return;
        // PhysicalFileProvider accepts only absolute paths. Without ServeUnknownFileTypes, files
        // whose extension has no known content type would get 404.
        web.UseStaticFiles(new StaticFileOptions
        {
            FileProvider = new PhysicalFileProvider(System.IO.Path.GetFullPath(folder)),
            RequestPath = Path,
            ServeUnknownFileTypes = true,
        });
    }
}
