using Engine;

namespace common.controllers.social;

/// <summary>A button that makes a picture of the screen for one channel. It can be used only if the channel's program is installed.</summary>
[Element]
public abstract class SharerBase : Component
{
    public enum ChannelOptions { TestCropping = -1, Instagram = 256, Snapchat = 512 }

    private const double SecondsBeforeStart = .01;

    public SharingConfig sharingConfig = null!;

    public event Action? OnClickHandler;

    /// <summary>Raised when the picture is there.</summary>
    public event Action? OnEndHandler;

    public abstract ChannelOptions channel { get; }

    protected virtual bool IsAppInstalled => false;

    /// <summary>The channel's people swipe up to open a link.</summary>
    protected virtual bool SwipesUp => false;

    private Button Button => Node.GetBelow<Button>()!;

    /// <summary>Each callback is registered once, however often this is called.</summary>
    public void Config(Action? onStartClick, Action? onEndClick)
    {
        Button.Reacts = IsAppInstalled;
        if (!IsAppInstalled)
        {
            LoggerController.Write($"sharer {channel} initialization failed");
            return;
        }
        LoggerController.Write($"sharer {channel} initialization success");
        OnClickHandler -= onStartClick;
        OnClickHandler += onStartClick;
        OnEndHandler -= onEndClick;
        OnEndHandler += onEndClick;
    }

    public void OnClick()
    {
        Delay(SecondsBeforeStart, () => Host.Raise(OnClickHandler));
        sharingConfig.croppedImageHolderForTests?.Node.Active = false;
        var share = new PolaroidShare(sharingConfig, SwipesUp, mayRotate: false);
        share.CreateImageFileMedia(success =>
        {
            if (this.IsAlive())
                OnComposed(success ? share.Result : null);
        });
    }

    /// <param name="picture">Null after a failure.</param>
    protected virtual void OnComposed(PixelPicture? picture)
    {
        if (picture == null)
            return;
        sharingConfig.croppedImageHolderForTests?.Node.Active = true;
        End();
    }

    protected void End() => Host.Raise(OnEndHandler);
}

public sealed class InstagramSharer : SharerBase
{
    public override ChannelOptions channel => ChannelOptions.Instagram;
}

public sealed class SnapchatSharer : SharerBase
{
    public override ChannelOptions channel => ChannelOptions.Snapchat;

    protected override bool SwipesUp => true;
}

/// <summary>Shows the picture on the screen, for people who work on it.</summary>
public sealed class CropTestSharer : SharerBase
{
    public override ChannelOptions channel => ChannelOptions.TestCropping;

    protected override bool IsAppInstalled => true;

    protected override bool SwipesUp => true;

    protected override void OnComposed(PixelPicture? picture)
    {
        End();
        if (picture != null && sharingConfig.croppedImageHolderForTests is { } view)
            Show(picture, view);
    }

    internal static void Show(PixelPicture picture, Picture view)
    {
        using var data = SkiaSharp.SKData.CreateCopy(picture.ToPng());
        view.Image = SkiaSharp.SKImage.FromEncodedData(data);
        view.Node.Size = new(picture.Width, picture.Height);
        view.Node.Active = true;
    }
}
