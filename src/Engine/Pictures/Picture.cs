using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Shows a picture by its name, or one that the game made. A node without a size gets the picture's; a missing width or height keeps its shape.</summary>
[Element]
public class Picture : Visual
{
    private readonly PictureDraw draw = new();
    private string? art;
    private SKImage? image;
    private PictureHold? hold;
    private PictureHold? previous;

    public Picture() => AtEnd(Release);

    /// <summary>Name of a picture in <see cref="Host.Pictures"/>.</summary>
    [Names(ContentKind.Picture)]
    public string? Art
    {
        get => art;
        set
        {
            if (art == value)
                return;
            art = value;
            // The old picture stays until the new one has arrived, or a pressed button would blink.
            if (hold is { HasArrived: true })
                (previous, hold) = (hold, previous);
            hold?.Dispose();
            hold = null;
            if (IsCreated)
                TakeSize();
            Redraw();
        }
    }

    /// <summary>A picture that is there already; it goes before <see cref="Art"/> and stays the caller's to dispose.</summary>
    public SKImage? Image { get => image; set { image = value; if (IsCreated) TakeSize(); Redraw(); } }

    public PictureFit Fit { get => draw.Fit; set { draw.Fit = value; Redraw(); } }

    /// <summary>What keeps its width at the sides of a frame while the middle stretches; see <see cref="FrameParts"/>.</summary>
    public Margins Margins { get => draw.Parts.Margins; set { draw.Parts.Margins = value; Redraw(); } }

    /// <summary>Left and right end of a piece between the margins that keeps its width too.</summary>
    public Vector2 KeptMiddle { get => draw.Parts.KeptMiddle; set { draw.Parts.KeptMiddle = value; Redraw(); } }

    /// <summary>How large the sides of a frame are drawn; see <see cref="FrameParts.Scale"/>.</summary>
    public float FrameScale { get => draw.Parts.Scale; set { draw.Parts.Scale = value; Redraw(); } }

    public bool MirrorX { get => draw.MirrorX; set { draw.MirrorX = value; Redraw(); } }
    public bool MirrorY { get => draw.MirrorY; set { draw.MirrorY = value; Redraw(); } }

    public FillFrom FillFrom { get => draw.Fill.From; set { draw.Fill.From = value; Redraw(); } }

    /// <summary>How much of the picture is shown, from 0 to 1.</summary>
    public float FillAmount { get => draw.Fill.Amount; set { draw.Fill.Amount = Math.Clamp(value, 0, 1); Redraw(); } }

    /// <summary>0 shows the colours, 1 only grey.</summary>
    public float Grey { get; set { field = Math.Clamp(value, 0, 1); Redraw(); } }

    /// <summary>Where a band of light stands on its way over the picture, from 0 to 1; at both ends there is none.</summary>
    public float Shine { get => draw.Shine; set { draw.Shine = Math.Clamp(value, 0, 1); Redraw(); } }

    /// <summary>The picture's own size in canvas units; empty without one.</summary>
    public SKSize NativeSize => image != null ? new(image.Width, image.Height) : Held?.Size ?? SKSize.Empty;

    /// <summary>There is something to show.</summary>
    public bool HasArrived => image != null || hold is { HasArrived: true };

    /// <summary>It is still being drawn. Until then the picture that was here before serves, if there was one.</summary>
    internal bool IsAwaited => image == null && Held is { IsMissing: false, HasArrived: false };

    internal bool HasPrevious => previous != null;

    /// <summary>Over when the picture can be shown or turned out to be missing; also on a node that is not seen yet.</summary>
    public Wait Arrival => Wait.Until(() =>
    {
        Load();
        return HasArrived || Held is null or { IsMissing: true };
    });

    /// <summary>Begins to load the picture before it is seen.</summary>
    public void Load()
    {
        if (image == null && Held is { IsMissing: false } held)
            held.At(Host.Density * draw.ScaleIn(Area.Size, held.Size));
    }

    /// <summary>Gives the node the picture's own size.</summary>
    public void SetNativeSize() => Node.Size = new(NativeSize.Width, NativeSize.Height);

    protected internal override void OnCreated() => TakeSize();

    protected internal override void Draw(Painter painter)
    {
        var tint = Tint.WithAlpha(Tint.Alpha * painter.Opacity);
        draw.Grey = IsPale ? Math.Max(Grey, PaleGrey) : Grey;
        if (image != null)
        {
            draw.Draw(painter.Canvas, image, NativeSize, Area, tint);
            return;
        }
        if (Held is { IsMissing: false } held && !draw.Draw(painter, held, Area, tint) && previous != null)
        {
            draw.Draw(painter, previous, Area, tint);
            return;
        }
        previous?.Dispose();
        previous = null;
    }

    protected internal override float Overflow =>
        Fit == PictureFit.Native ? MathF.Max(0, MathF.Max(NativeSize.Width - Area.Width, NativeSize.Height - Area.Height) / 2) : 0;

    /// <summary>Changes without a call of Redraw, when the store has drawn the picture.</summary>
    internal SKImage? ArrivedImage => hold?.ArrivedImage;

    private SKRect Area => new(0, 0, Node.CurrentSize.X, Node.CurrentSize.Y);

    private PictureHold? Held => hold ??= art == null ? null : Host.Pictures.Hold(art, this);

    private void TakeSize()
    {
        var size = Node.CurrentSize;
        if (Node.AnchorMin != Node.AnchorMax || (size.X > 0 && size.Y > 0))
            return;
        var own = NativeSize;
        if (size == default || own.IsEmpty)
            SetNativeSize();
        else
            Node.Size = size.X > 0 ? new(size.X, size.X * own.Height / own.Width) : new(size.Y * own.Width / own.Height, size.Y);
    }

    private void Release()
    {
        hold?.Dispose();
        previous?.Dispose();
        draw.Dispose();
    }
}
