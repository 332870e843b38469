using System.Collections;
using System.Security.Cryptography;
using Engine;
using SkiaSharp;

namespace common;

/// <summary>A picture from the content host.</summary>
/// <param name="Name">For <see cref="Picture.Art"/>.</param>
public sealed record RemoteTexture(string Name, SKSize Size);

/// <param name="sprite">The name for <see cref="Picture.Art"/>; none if nothing came, or if the picture was not wanted for showing.</param>
public delegate void GraphicsLoadedDelegate(string? sprite, RemoteTexture? texture, object? userData);

public sealed partial class RemoteAssetManager
{
    private const int MAX_LOAD_TRY_NUM = 3;
    private const int DAYS_TO_KEEP_CACHE = 6;
    private const string ExpiringFolder = "dataFiles";

    // Content hosts answer with a picture of a few pixels where they have none.
    private const int LeastWidth = 6;

    private sealed class PictureLoad(string url)
    {
        public string Url => url;
        public bool IsCancelled { get; set; }
    }

    private readonly PictureSource downloads = new("the downloaded pictures");
    private readonly Dictionary<string, RemoteTexture> known = [];
    private readonly List<PictureLoad> pictureLoads = [];
    private readonly Lock disk = new();
    private bool m_useCache = true;

    public string GetVersionedPersistentDataPath() =>
        Path.Combine(Host.DataFolder.Cache, LocalDataController.instance.GetSetting("files_cache_version", "v2")) + Path.DirectorySeparatorChar;

    /// <summary>The picture at <paramref name="imageUrl"/> below the base address. One that is on the disk is answered within this call.</summary>
    /// <param name="userData">Comes back with the answer.</param>
    /// <param name="image_callback">Isn't called if the load is cancelled.</param>
    public void GetImage(string cdnUrl, string imageUrl, object? userData, GraphicsLoadedDelegate image_callback, Action<float>? load_progress = null, bool createSprite = true)
    {
        if (FileOf(imageUrl) is not { } file)
        {
            LoggerController.Error($"The picture path '{imageUrl}' leads out of the folder of pictures and isn't loaded.");
            image_callback(null, null, userData);
            return;
        }
        if (m_useCache && ReadFromDisk(imageUrl, file) is { } texture)
        {
            image_callback(texture.Name, texture, userData);
            return;
        }
        Run(Download(cdnUrl, imageUrl, file, (loaded, isShown) => image_callback(isShown && createSprite ? loaded!.Name : null, loaded, userData), load_progress));
        Run(CleanOldFiles(TimeSpan.FromDays(DAYS_TO_KEEP_CACHE)));
    }

    /// <summary>The same for one of several pictures, whose number the progress is told with.</summary>
    public void GetMultiImage(string cdnUrl, string imageUrl, object? userData, GraphicsLoadedDelegate image_callback, int assetIdx, Action<int, float>? load_progress, bool createSprite = true) =>
        GetImage(cdnUrl, imageUrl, userData, image_callback, load_progress == null ? null : progress => load_progress(assetIdx, progress), createSprite);

    public bool IsImageCached(string image_url) => m_useCache && File.Exists(FileOf(image_url));

    /// <summary>Stops the present loads of a picture; they are not answered.</summary>
    public void CancelGetImage(string imageUrl)
    {
        LoggerController.Write("Canceling image load : " + imageUrl);
        pictureLoads.FindAll(load => load.Url == imageUrl).ForEach(load => load.IsCancelled = true);
    }

    private string? FileOf(string imageUrl) => imageUrl.TrimStart('/') is var below && PathBelow.Leaves(below) ? null : Path.Combine(GetVersionedPersistentDataPath(), below);

    private RemoteTexture? ReadFromDisk(string imageUrl, string file)
    {
        if (!File.Exists(file))
            return null;
        if (known.TryGetValue(file, out var texture))
            return texture;
        LoggerController.Write("Requesting image load from DISK: " + file);
        try
        {
            var content = WithoutSeal(File.ReadAllBytes(file));
            return Add(imageUrl, file, content, PictureSource.Measure(content));
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            LoggerController.Warning($"The picture in {file} can't be used and is loaded again: {e.Message}");
            Host.Guard(() => File.Delete(file), this, "deleting it");
            return null;
        }
    }

    private RemoteTexture Add(string imageUrl, string file, byte[] content, SKSize size)
    {
        var name = "downloads/" + imageUrl.TrimStart('/');
        downloads.Add(name, content);
        return known[file] = new(name, size);
    }

    /// <param name="answer">Gets the picture, if any, and whether it is one to show.</param>
    private IEnumerator Download(string cdnUrl, string imageUrl, string file, Action<RemoteTexture?, bool> answer, Action<float>? load_progress)
    {
        var load = new PictureLoad(imageUrl);
        pictureLoads.Add(load);
        try
        {
            for (var number = 1; number <= MAX_LOAD_TRY_NUM; number++)
            {
                LoggerController.Write($"Requesting image load: {cdnUrl}{imageUrl}. Try num: {number}");
                var request = Host.Web.Send(new WebMessage(cdnUrl, imageUrl), content => new LoadedPicture(content, PictureSource.Check(content))).For(this);
                while (!request.IsDone && !load.IsCancelled)
                {
                    var next = Host.Time.Real + ProgressInterval;
                    yield return Wait.Until(() => request.IsDone || load.IsCancelled || Host.Time.Real >= next);
                    if (!request.IsDone && !load.IsCancelled)
                        load_progress?.Invoke(request.Progress);
                }
                request.Cancel();
                if (load.IsCancelled || request.Answer is { Result: WebResult.Cancelled })
                    yield break;
                if (request.Answer!.Value is { } picture)
                {
                    yield return Take(load, file, picture, answer, load_progress);
                    yield break;
                }
                LoggerController.Error("Error loading remote image, request error: " + request.Answer.Error);
            }
            answer(null, false);
        }
        finally
        {
            pictureLoads.Remove(load);
        }
    }

    private sealed record LoadedPicture(byte[] Content, SKSize Size);

    private IEnumerator Take(PictureLoad load, string file, LoadedPicture picture, Action<RemoteTexture?, bool> answer, Action<float>? load_progress)
    {
        var texture = Add(load.Url, file, picture.Content, picture.Size);
        if (picture.Size.Width < LeastWidth)
        {
            answer(texture, false);
            yield break;
        }
        if (m_useCache)
            yield return SaveImageToDisk(load.Url, file, picture.Content);
        if (load.IsCancelled)
            yield break;
        load_progress?.Invoke(1);
        answer(texture, true);
    }

    private IEnumerator SaveImageToDisk(string imgUrl, string file, byte[] content)
    {
        LoggerController.Write("Saving image to: " + imgUrl);
        var saving = Host.Work.Run(() =>
        {
            // The same picture may have been asked for twice.
            lock (disk)
                WholeFile.Write(file, content, SHA256.HashData(content));
        });
        yield return Wait.For(saving);
        if (saving.Exception?.InnerException is not { } error)
            yield break;
        LoggerController.Warning($"Cannot save image {imgUrl} to disk. Exception: {error.Message}");
        yield return CleanOldFiles(TimeSpan.Zero);
    }

    /// <summary>A cached picture ends with a hash of itself, so that a damaged one is found before it is shown. Decoders don't mind.</summary>
    private static byte[] WithoutSeal(byte[] content)
    {
        var length = content.Length - SHA256.HashSizeInBytes;
        return length > 0 && SHA256.HashData(content.AsSpan(0, length)).AsSpan().SequenceEqual(content.AsSpan(length))
            ? content[..length]
            : throw new InvalidDataException("The file is damaged.");
    }

    /// <summary>Deletes what is older from the folder of things that change.</summary>
    private IEnumerator CleanOldFiles(TimeSpan age)
    {
        var (folder, now) = (Path.Combine(GetVersionedPersistentDataPath(), ExpiringFolder), Host.Time.Now.UtcDateTime);
        var cleaning = Host.Work.Run(() => DeleteOlder(folder, now - age));
        yield return Wait.For(cleaning);
        if (cleaning.Exception?.InnerException is { } error)
            LoggerController.Error("cannot clean old data files: " + error.Message);
        else
            cleaning.Result.Each(file => LoggerController.Write("Deleting file from DISK: " + file));
    }

    private static List<string> DeleteOlder(string folder, DateTime time)
    {
        var old = new DirectoryInfo(folder).Exists ? new DirectoryInfo(folder).EnumerateFiles("*", SearchOption.AllDirectories).Where(file => file.LastWriteTimeUtc < time).ToList() : [];
        old.ForEach(file => file.Delete());
        return old.ConvertAll(file => file.FullName);
    }
}
