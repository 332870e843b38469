using System.Collections;
using Engine;
using SkiaSharp;

namespace common.controllers.social;

/// <summary>
/// Makes a picture of a part of the screen, as a photograph on a tall ground, and writes it to the player's folder. It runs on the
/// controller of friends, so the screen may close meanwhile.
/// </summary>
/// <param name="swipesUp">The picture is for a channel in which people swipe up to open a link.</param>
/// <param name="mayRotate">Without it the configuration's angle doesn't count.</param>
public sealed class PolaroidShare(SharingConfig parameters, bool swipesUp, bool mayRotate)
{
    private const int GroundWidth = 460;
    private const int GroundHeight = 819;

    private readonly Host host = parameters.Host;

    /// <summary>The composed picture; null after a failure.</summary>
    public PixelPicture? Result { get; private set; }

    public static string PathOf(Host host, string fileName) => Path.Combine(host.DataFolder.Data, fileName);

    /// <param name="onFinish">Gets whether the file has been written.</param>
    public void CreateImageFileMedia(Action<bool> onFinish) => CommonSocialController.Instance.Run(CreatePolaroid(onFinish));

    /// <returns>False after a failure, which is logged.</returns>
    public static bool SaveTextureAsPNG(Host host, string fileName, PixelPicture picture)
    {
        var path = PathOf(host, fileName);
        LoggerController.Write("SharedMediaHandler imgUrl = " + path);
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllBytes(path, picture.ToPng());
            LoggerController.Write("SharedMediaHandler successfuly saved after crop");
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            LoggerController.Error("ERROR - SharedMediaHandler = " + error.Message);
            return false;
        }
    }

    private IEnumerator CreatePolaroid(Action<bool> onFinish)
    {
        var path = PathOf(host, parameters.shareFileName);
        if (File.Exists(path))
            File.Delete(path);
        if (!parameters.useScreenshot)
        {
            onFinish(false);
            yield break;
        }
        yield return Wait.EndOfStep;
        var crop = CropScreenshot();
        List<Decoration> decorations = [];
        foreach (var folder in Folders())
        {
            var decoration = new Decoration(folder, FindRandomImage(folder));
            decorations.Add(decoration);
            yield return Wait.Until(() => decoration.HasArrived);
        }
        var pictures = decorations.ToDictionary(decoration => decoration.Folder, decoration => decoration.Take());
        var composing = host.Work.Run(() => Compose(crop, pictures));
        yield return Wait.For(composing);
        if (composing.IsCompletedSuccessfully)
            Result = composing.Result;
        else
            LoggerController.Error("The picture can't be composed: " + composing.Exception?.GetBaseException().Message);
        onFinish(Result != null && SaveTextureAsPNG(host, parameters.shareFileName, Result));
        LoggerController.Write("finished");
    }

    private PixelPicture CropScreenshot()
    {
        using var frame = host.ReadFrame();
        var screenshot = PixelPicture.From(frame);
        var area = parameters.croppingArea;
        var density = host.Density;
        var (width, height) = ((int)(area.Size.X * density), (int)(area.Size.Y * density));
        var centre = area.ToCanvas(area.Size / 2) * density;
        return screenshot.Crop(width, height, (int)centre.X - width / 2, (int)(screenshot.Height - centre.Y) - height / 2);
    }

    private IEnumerable<string> Folders()
    {
        if (parameters.useFrame)
        {
            yield return parameters.frameImagesFolder;
            yield return parameters.frameTextAssetsFolder;
        }
        if (!parameters.useBackground)
            yield break;
        yield return parameters.bgImagesFolder;
        yield return parameters.topAssetsFolder;
        yield return swipesUp ? parameters.bottomSwipeAssetsFolder : parameters.bottomAssetsFolder;
        yield return parameters.gameLogoFolder;
    }

    /// <summary>Prefers the pictures of the event to those for all. Returns null if there is none.</summary>
    private PictureHold? FindRandomImage(string folder)
    {
        foreach (var set in (string[])[parameters.eventName, parameters.generalFolder])
        {
            var start = $"{parameters.baseImagesFolder}/{set}/{folder}/";
            string[] names = [.. host.Pictures.Names.Where(name => name.StartsWith(start, StringComparison.OrdinalIgnoreCase)).Order()];
            if (names.Length > 0)
                return host.Pictures.Hold(names[host.Random.Next(names.Length)]);
        }
        return null;
    }

    /// <summary>Runs on another thread. A layer without a picture is left out.</summary>
    private PixelPicture Compose(PixelPicture picture, Dictionary<string, PixelPicture?> pictures)
    {
        PixelPicture? Layer(string folder) => pictures.GetValueOrDefault(folder);

        if (Layer(parameters.frameImagesFolder) is { } frame)
        {
            var width = frame.Width * 15 / 16;
            picture = frame.WithBelowTop(picture.ResizedTo(width, (int)((float)width / picture.Width * picture.Height)), top: (frame.Width - width) / 2);
        }
        if (Layer(parameters.frameTextAssetsFolder) is { } text)
            picture = picture.With(text, bottom: 0);
        if (mayRotate && parameters.rotateImage)
            picture = ImageRotator.SetRotate(picture, parameters.rotateAngle);
        if (Layer(parameters.bgImagesFolder) is not { } ground)
            return picture;
        picture = ground.ResizedTo(GroundWidth, GroundHeight).WithBelowTop(picture, top: (int)(GroundHeight / 4.8));
        if (Layer(parameters.topAssetsFolder) is { } top)
            picture = picture.WithBelowTop(top, GroundHeight / 11);
        if (Layer(swipesUp ? parameters.bottomSwipeAssetsFolder : parameters.bottomAssetsFolder) is { } foot)
            picture = picture.With(foot, bottom: swipesUp ? GroundHeight / 12 : (int)(GroundHeight / 14.2));
        if (Layer(parameters.gameLogoFolder) is { } logo)
            picture = picture.With(logo, bottom: (int)(GroundHeight / 6.6));
        return picture;
    }

    /// <param name="Hold">Null if the folder has no picture.</param>
    private sealed record Decoration(string Folder, PictureHold? Hold)
    {
        public bool HasArrived => Hold == null || Hold.IsMissing || Image != null;

        /// <summary>Until it is drawn in its own size, the store may lend one of another.</summary>
        private SKImage? Image => Hold?.At(1) is { } image && image.Width == (int)MathF.Round(Hold.Size.Width) ? image : null;

        public PixelPicture? Take()
        {
            var picture = Image is { } image ? PixelPicture.From(image) : null;
            Hold?.Dispose();
            return picture;
        }
    }
}
