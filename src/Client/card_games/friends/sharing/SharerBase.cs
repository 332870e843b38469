using Engine;
using SkiaSharp;

namespace common.controllers.social;

/// <summary>A button that makes a picture of the screen for one channel. It can be used only if the channel's program is installed.</summary>
[Element]
public abstract class SharerBase : Component
{
    public SharingConfig sharingConfig = null!;

    /// <summary>Raised when the picture is there, or can't be had.</summary>
    public event Action? OnEndHandler;

    protected virtual bool IsAppInstalled => false;

    /// <summary>The channel's people swipe up to open a link.</summary>
    protected virtual bool SwipesUp => false;

    /// <summary>Lets the player use the button, or not.</summary>
    public void Config()
    {
        Node.GetBelow<Button>()!.Reacts = IsAppInstalled;
        LoggerController.Write($"{GetType().Name} initialization {(IsAppInstalled ? "success" : "failed")}");
    }

    public void OnClick()
    {
        var share = new PolaroidShare(sharingConfig, SwipesUp, mayRotate: false);
        share.CreateImageFileMedia(success =>
        {
            if (!this.IsAlive())
                return;
            if (success)
                OnComposed(share.Result!);
            Host.Raise(OnEndHandler);
        });
    }

    /// <summary>The picture's file is in the player's folder, where the channel's program would take it.</summary>
    protected virtual void OnComposed(PixelPicture picture) { }
}

public sealed class InstagramSharer : SharerBase;

public sealed class SnapchatSharer : SharerBase
{
    protected override bool SwipesUp => true;
}

/// <summary>Shows the picture on the screen, for people who work on it.</summary>
public sealed class CropTestSharer : SharerBase
{
    public Picture croppedImageHolder = null!;

    protected override bool IsAppInstalled => true;

    protected override bool SwipesUp => true;

    protected override void OnComposed(PixelPicture picture) => Show(picture, croppedImageHolder);

    public static void Show(PixelPicture picture, Picture view)
    {
        using var file = SKData.CreateCopy(picture.ToPng());
        view.Image = SKImage.FromEncodedData(file);
        view.Node.Size = new(picture.Width, picture.Height);
    }
}
