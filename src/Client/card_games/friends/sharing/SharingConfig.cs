using Engine;

namespace common.controllers.social;

/// <summary>What a sharer makes of the screen. Its pictures lie in folders of the art, one set for each event and one for all.</summary>
[Element]
public sealed class SharingConfig : Component
{
    /// <summary>The folder of pictures that is looked in first.</summary>
    public string eventName = "";

    /// <summary>The part of the screen that is shared.</summary>
    public Node croppingArea = null!;

    public bool useScreenshot = true;
    public bool useFrame;
    public bool useBackground;

    public bool rotateImage;

    /// <summary>In degrees.</summary>
    public float rotateAngle;

    public string shareFileName = "screenshot.png";
    public string baseImagesFolder = "social/sharing";
    public string generalFolder = "general";
    public string gameLogoFolder = "game-logo";
    public string bgImagesFolder = "background";
    public string frameImagesFolder = "frame";
    public string frameTextAssetsFolder = "frame-text";
    public string topAssetsFolder = "top";
    public string bottomAssetsFolder = "bottom";
    public string bottomSwipeAssetsFolder = "bottom-swipe";
}
