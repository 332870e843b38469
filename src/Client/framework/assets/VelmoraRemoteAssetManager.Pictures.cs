using common;
using Engine;
using Velmora.Bits.SharedAssets;

namespace Velmora.Bits.RemoteAssetManager;

public partial class VelmoraRemoteAssetManager
{
    private const int LeastSpriteWidth = 5;

    // Only the latest download of each path can be cancelled.
    private readonly Dictionary<string, Request<WebAnswer<PictureContent>>> pictureDownloads = [];

    /// <returns>A name for <see cref="Picture.Art"/>; null if the download was cancelled or the picture is only a few pixels wide.</returns>
    /// <inheritdoc cref="LoadTexture2D" path="/exception"/>
    public virtual async Task<string?> LoadSprite(string imagePath, Action<float>? onProgress = null, string? customHost = null, bool antiCache = false) =>
        await LoadTexture2D(imagePath, onProgress, customHost, antiCache) is { Size.Width: >= LeastSpriteWidth } texture ? texture.Name : null;

    /// <summary>The picture from the device's cache, or else from the content host.</summary>
    /// <returns>Null if the download was cancelled.</returns>
    /// <exception cref="HttpRequestException">The download failed, or what came is no picture.</exception>
    /// <exception cref="ArgumentException">The path leads out of the cache.</exception>
    public virtual async Task<RemoteTexture?> LoadTexture2D(string imagePath, Action<float>? onProgress = null, string? customHost = null, bool antiCache = false)
    {
        var file = LocalDataUtilities.FileOf(imagePath);
        if (!antiCache && LocalDataUtilities.LoadTexture2DFromDisk(file) is { } cached)
            return cached;
        if (ImageFetchAttemptsCap < 1 || await Download(imagePath, AddressOf(imagePath, antiCache, customHost), onProgress) is not { } picture)
            return null;
        var texture = PictureCache.Of(host).Add(imagePath, file, picture);
        if (!picture.IsPlaceholder)
            await LocalDataUtilities.SaveImageToDisk(imagePath, picture);
        host.Raise(onProgress, 1f);
        return texture;
    }

    public void CancelGetImage(string imageUrl)
    {
        Log.Info("Cancelling image load : " + imageUrl);
        pictureDownloads.GetValueOrDefault(imageUrl)?.Cancel();
    }

    private async Task<PictureContent?> Download(string imagePath, Address address, Action<float>? onProgress)
    {
        Log.Info($"Requesting image load: {address}. Try num: 1");
        var request = pictureDownloads[imagePath] = host.Web.Send(address.ToMessage(WebMessage.FileLimit), PictureContent.Check);
        var answer = await Watch(request, onProgress);
        if (pictureDownloads.GetValueOrDefault(imagePath) == request)
            pictureDownloads.Remove(imagePath);
        if (answer.Result != WebResult.Cancelled)
            return answer.Value ?? throw new HttpRequestException($"The picture {address} can't be loaded: {answer.Error}");
        Log.Info($"The image loading operation of {address} was cancelled.");
        return null;
    }
}
