/*
 * Gets pictures from the disk or from the content host and keeps them for later. GetImage turns
 * the URL into a file path, answers at once if the disk has the picture, and otherwise runs
 * Download, which hands a good answer to Take for caching, saving and answering. Cancelling only
 * sets a flag on the entries in pictureLoads; the routines look at it when they wake and end
 * without an answer. Each download also starts a cleaning of the folder of expiring files.
 */
using System.Collections;
using Engine;

namespace common;

/// <param name="sprite">The name for <see cref="Picture.Art"/>; none if nothing came, or if the picture was not wanted for showing.</param>
public delegate void GraphicsLoadedDelegate(string? sprite, RemoteTexture? texture, object? userData);

public sealed partial class RemoteAssetManager
{
    /// <summary>
    /// Counts all tries, the first included; they follow each other without a pause.
    /// </summary>
    private const int MAX_LOAD_TRY_NUM = 3;
    private const int DAYS_TO_KEEP_CACHE = 6;

    private sealed class PictureLoad(string url)
    {
        public string Url => url;
        public bool IsCancelled { get; set; }
    }

    /// <summary>
    /// Holds the running downloads so that CancelGetImage can find them by URL. The same URL may be
    /// in it more than once, since requests aren't merged.
    /// </summary>
    private readonly List<PictureLoad> pictureLoads = [];
    /// <summary>
    /// Stays true until ReadSettings has the remote setting. When false, pictures are neither read
    /// from the disk nor saved there.
    /// </summary>
    private bool m_useCache = true;

    private PictureCache Cache => PictureCache.Of(Host);

    public string GetVersionedPersistentDataPath() => Cache.Root(LocalDataController.instance.GetSetting("files_cache_version", "v2"));

    /// <summary>The picture at <paramref name="imageUrl"/> below the base address. One that is on the disk is answered within this call.</summary>
    /// <param name="userData">Comes back with the answer.</param>
    /// <param name="image_callback">Isn't called if the load is cancelled.</param>
    public void GetImage(string cdnUrl, string imageUrl, object? userData, GraphicsLoadedDelegate image_callback, Action<float>? load_progress = null, bool createSprite = true)
    {
        // Comes before any disk or web access, because the same path is later used for writing.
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
        // The name is given only for a picture to show; isShown is true only together with a
        // texture, so loaded can't be null there.
        Run(Download(cdnUrl, imageUrl, file, (loaded, isShown) => image_callback(isShown && createSprite ? loaded!.Name : null, loaded, userData), load_progress));
        Run(CleanOldFiles(TimeSpan.FromDays(DAYS_TO_KEEP_CACHE)));
    }

    /// <summary>The same for one of several pictures, whose number the progress is told with.</summary>
    public void GetMultiImage(
        string cdnUrl, string imageUrl, object? userData, GraphicsLoadedDelegate image_callback,
        int assetIdx, Action<int, float>? load_progress, bool createSprite = true) =>
        GetImage(cdnUrl, imageUrl, userData, image_callback, load_progress == null ? null : progress => load_progress(assetIdx, progress), createSprite);

    /// <summary>
    /// A path that FileOf refuses gives null, for which File.Exists returns false.
    /// </summary>
    public bool IsImageCached(string image_url) => m_useCache && File.Exists(FileOf(image_url));

    /// <summary>Stops the present loads of a picture; they are not answered.</summary>
    public void CancelGetImage(string imageUrl)
    {
        LoggerController.Write("Canceling image load : " + imageUrl);
        pictureLoads.FindAll(load => load.Url == imageUrl).ForEach(load => load.IsCancelled = true);
    }

    private string? FileOf(string imageUrl) => PictureCache.FileOf(GetVersionedPersistentDataPath(), imageUrl);

    private RemoteTexture? ReadFromDisk(string imageUrl, string file) => Cache.Read(imageUrl, file,
        log: read => LoggerController.Write("Requesting image load from DISK: " + read), warn: reason => LoggerController.Warning(reason));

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
                var request = Host.Web.Send(new WebMessage(cdnUrl, imageUrl) { Limit = WebMessage.FileLimit }, PictureContent.Check).For(this);
                while (!request.IsDone && !load.IsCancelled)
                {
                    // Wakes early when the request ends or the load is cancelled, otherwise after
                    // 0.2 seconds. A request of half a second thus reports about twice, and Take
                    // reports the final 1.
                    var next = Host.Time.Real + ProgressInterval;
                    yield return Wait.Until(() => request.IsDone || load.IsCancelled || Host.Time.Real >= next);
                    if (!request.IsDone && !load.IsCancelled)
                        load_progress?.Invoke(request.Progress);
                }
                // Matters only when the load was cancelled while the request was still running.
                request.Cancel();
                if (load.IsCancelled || request.Answer is { Result: WebResult.Cancelled })
                    yield break;
                if (request.Answer!.Value is { } picture)
                {
                    yield return Take(load, file, picture, answer, load_progress);
                    yield break;
                }
                // No usable picture came: the loop sends a new request, and only after the third
                // failure does the caller get null.
                LoggerController.Error("Error loading remote image, request error: " + request.Answer.Error);
            }
            answer(null, false);
        }
        finally
        {
            pictureLoads.Remove(load);
        }
    }

    private IEnumerator Take(PictureLoad load, string file, PictureContent picture, Action<RemoteTexture?, bool> answer, Action<float>? load_progress)
    {
        var texture = Cache.Add(load.Url, file, picture);
        // A placeholder is answered as not for showing, so the caller gets the texture without a
        // name, and it isn't saved to the disk.
        if (picture.IsPlaceholder)
        {
            answer(texture, false);
            yield break;
        }
        // The answer waits for the save, but a failed save doesn't prevent it.
        if (m_useCache)
            yield return SaveImageToDisk(load.Url, file, picture);
        // The cancel may have come during the save; the picture then stays cached, and only the
        // answer is dropped.
        if (load.IsCancelled)
            yield break;
        load_progress?.Invoke(1);
        answer(texture, true);
    }

    private IEnumerator SaveImageToDisk(string imgUrl, string file, PictureContent content)
    {
        LoggerController.Write("Saving image to: " + imgUrl);
        var saving = Cache.Save(file, content);
        yield return Wait.For(saving);
        if (saving.Exception?.InnerException is not { } error)
            yield break;
        LoggerController.Warning($"Cannot save image {imgUrl} to disk. Exception: {error.Message}");
        // An age of zero spares no file for being recent. The save isn't tried again afterwards.
        yield return CleanOldFiles(TimeSpan.Zero);
    }

    /// <summary>Deletes what is older from the folder of things that change.</summary>
    private IEnumerator CleanOldFiles(TimeSpan age)
    {
        var cleaning = Cache.DeleteOlder(Path.Combine(GetVersionedPersistentDataPath(), PictureCache.ExpiringFolder), age);
        yield return Wait.For(cleaning);
        // The error is checked first because reading Result of a failed task would throw.
        if (cleaning.Exception?.InnerException is { } error)
            LoggerController.Error("cannot clean old data files: " + error.Message);
        else
            cleaning.Result.Each(file => LoggerController.Write("Deleting file from DISK: " + file));
    }
}
