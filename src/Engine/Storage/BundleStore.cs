using System.Security.Cryptography;

namespace Engine;

/// <summary>Finds a bundle in the program's own folder, on the device or on the content host. For worker threads.</summary>
internal sealed class BundleStore(string ownFolder, DataFolder folder, WebRequests web, Log log)
{
    private readonly string cache = Path.Combine(folder.Cache, "bundles");

    public bool Has(string name, string version) => Path.Exists(OwnFile(name, version)) || File.Exists(CachedFile(name, version));

    /// <summary>Deletes all versions from the device's cache, also those whose name went on with a query.</summary>
    public void Forget(string name)
    {
        if (!Directory.Exists(cache))
            return;
        string[] beginnings = [AllVersions(name), Uri.EscapeDataString(name + "?")];
        foreach (string file in beginnings.SelectMany(beginning => Directory.GetFiles(cache, beginning + "*")))
            File.Delete(file);
    }

    public async Task<WebAnswer<BundleArchive>> Find(string name, string version, string? host, Action<float> report, CancellationToken cancelled)
    {
        try
        {
            if (OwnFile(name, version) is { } ownPath && Directory.Exists(ownPath))
                return Found(BundleArchive.FromFolder(ownPath));
            if (Open(OwnFile(name, version), bytes => bytes) is { } own)
                return Found(own);
            string cached = CachedFile(name, version);
            if (Open(cached, WithoutSeal) is { } known)
                return Found(known);
            return host == null
                ? Failed(WebResult.ConnectionError, $"The bundle {name}, version '{version}', is not here, and no content host is set.")
                : await Download(name, host, cached, report, cancelled);
        }
        // Whatever went wrong, whoever waits must be told.
        catch (Exception e)
        {
            return Failed(WebResult.DataError, e.Message);
        }
    }

    /// <summary>Downloads the bundle without looking at the device or leaving a copy there.</summary>
    public async Task<WebAnswer<BundleArchive>> Fetch(string path, string host, Action<float> report, CancellationToken cancelled)
    {
        try
        {
            return await Download(path, host, file: null, report, cancelled);
        }
        catch (Exception e)
        {
            return Failed(WebResult.DataError, e.Message);
        }
    }

    private async Task<WebAnswer<BundleArchive>> Download(string path, string host, string? file, Action<float> report, CancellationToken cancelled)
    {
        // Somebody may wait for both tries, and a minute is long enough.
        var silence = TimeSpan.FromSeconds(30);
        var message = new WebMessage(host, path) { Headers = { ["Cache-Control"] = "no-cache" }, Limit = WebMessage.FileLimit, LongestSilence = silence };
        for (bool again = false; ; again = true)
        {
            var answer = await web.Exchange(message, report, cancelled);
            if (!answer.Succeeded)
            {
                // A single loss must not leave a hole in the screen until the next start.
                if (again || answer.Result != WebResult.ConnectionError)
                    return new(answer, null);
                log.Warning($"The download of the bundle {path} was lost and is tried once more: {answer.Error}");
                continue;
            }
            try
            {
                var archive = new BundleArchive(answer.Bytes);
                archive.Check();
                if (file != null)
                    Keep(file, answer.Bytes);
                return Found(archive);
            }
            catch (InvalidDataException e)
            {
                if (again)
                    return Failed(WebResult.DataError, e.Message);
                log.Warning($"A downloaded bundle can't be used and is fetched once more: {e.Message}");
            }
        }
    }

    private BundleArchive? Open(string? file, Func<byte[], byte[]> unseal)
    {
        if (!File.Exists(file))
            return null;
        try
        {
            return new(unseal(File.ReadAllBytes(file)));
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            log.Warning($"The bundle in {file} can't be used and is fetched from the content host: {e.Message}");
            return null;
        }
    }

    /// <summary>A cached bundle ends with a hash of itself: a damaged picture in it would be found far too late.</summary>
    private static byte[] WithoutSeal(byte[] sealedBytes)
    {
        int length = sealedBytes.Length - SHA256.HashSizeInBytes;
        if (length < 0 || !SHA256.HashData(sealedBytes.AsSpan(0, length)).AsSpan().SequenceEqual(sealedBytes.AsSpan(length)))
            throw new InvalidDataException("The file is damaged.");
        return sealedBytes[..length];
    }

    private void Keep(string file, byte[] bytes)
    {
        try
        {
            WholeFile.Write(file, bytes, SHA256.HashData(bytes));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            log.Warning($"The bundle can't be kept in {file} and will be fetched again next time: {e.Message}");
        }
    }

    private string? OwnFile(string name, string version)
    {
        string path = version.Length == 0 ? name : $"{name}@{version}";
        return PathBelow.Leaves(path) ? null : Path.Combine(ownFolder, path);
    }

    private string CachedFile(string name, string version) => Path.Combine(cache, AllVersions(name) + Uri.EscapeDataString(version));

    // Escaped, a name is one file name on every system, and can't hold the "@".
    private static string AllVersions(string name) => Uri.EscapeDataString(name) + "@";

    private static WebAnswer<BundleArchive> Found(BundleArchive archive) => new(new(WebResult.Success), archive);

    private static WebAnswer<BundleArchive> Failed(WebResult result, string error) => new(new(result, error), null);
}
