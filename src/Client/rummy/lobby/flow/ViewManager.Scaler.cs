namespace rummy.controllers;

/// <summary>The shape and scale of the window. They are read again whenever its size changes, before any view hears of that.</summary>
public sealed partial class ViewManager
{
    public enum ScreenAspectRatio { _4_3 = 0, _16_9 = 1, Wide = 2 }

    private const float SixteenByNine = 1.7777778f;
    private const float WidestFourByThree = 1.3533334f;

    /// <summary>The size for which the screens are made, in canvas units.</summary>
    public float Scaler_x => 1920;
    public float Scaler_y => 1080;

    /// <summary>The size of the window, in pixels.</summary>
    public float Scaler_width { get; private set; }
    public float Scaler_height { get; private set; }

    /// <summary>The size of the canvas, in its own units.</summary>
    public float Actual_width { get; private set; }
    public float Actual_height { get; private set; }

    /// <summary>Pixels for one canvas unit.</summary>
    public float Local_scale_X => Host.Density;
    public float Local_scale_Y => Host.Density;

    public ScreenAspectRatio AspectRatio { get; private set; } = ScreenAspectRatio._16_9;

    public bool Aspect43() => AspectRatio == ScreenAspectRatio._4_3;

    public void ReadAndSetScalerInfo()
    {
        Scaler_width = MathF.Round(Host.Root.Width * Host.Density);
        Scaler_height = MathF.Round(Host.Root.Height * Host.Density);
        Actual_width = Host.Root.Width;
        Actual_height = Host.Root.Height;
        AspectRatio = (Scaler_width / Scaler_height) switch
        {
            > SixteenByNine => ScreenAspectRatio.Wide,
            >= 1 and <= WidestFourByThree => ScreenAspectRatio._4_3,
            _ => ScreenAspectRatio._16_9,
        };
    }
}
