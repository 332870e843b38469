using System.Numerics;
using Engine;
using SkiaSharp;

namespace Gallery;

/// <summary>Shows a scene's host in the rectangle of its node, lets its time pass, and hands on what pointer and keys do there.</summary>
[Element]
public sealed class StageView : Visual, IPointerMove, IHover, IPress, IDrag, IWheel, IKeys, ISelectable, IHasCursor
{
    private readonly Typing typing = new() { Enabled = false };
    private SKSurface? surface;
    private SKSizeI size;
    private StageHost? shown;

    public StageView() => AtEnd(Clear);

    /// <summary>An error in the scene.</summary>
    public event Action<string>? Failed;

    public bool IsHovered { get; private set; }

    /// <summary>How fast the scene's game time runs.</summary>
    public double Speed { get; set; } = 1;

    public IReadOnlyList<SceneStep> Steps => shown?.Stage.Steps ?? [];

    /// <summary>The host that is shown. It ends when another takes its place.</summary>
    public StageHost? Shown
    {
        get => shown;
        private set
        {
            Report();
            shown?.Dispose();
            shown = value;
            Redraw();
        }
    }

    Cursor IHasCursor.Cursor => shown?.Input.Cursor ?? Cursor.Arrow;

    private SKRectI Pixels
    {
        get
        {
            var bounds = Node.CanvasBounds;
            return SKRectI.Round(new(bounds.Left * Host.Density, bounds.Top * Host.Density, bounds.Right * Host.Density, bounds.Bottom * Host.Density));
        }
    }

    public void Show(GalleryScene scene, Look look)
    {
        size = Pixels.Size;
        var sized = look with { Width = size.Width, Height = size.Height };
        // The window has already said whether there is sound.
        StageHost.Apart(() => Shown = new StageHost(scene, sized, Host is WindowHost ? new SdlSoundDevice(new Log()) : null));
        shown!.Pictures.Gpu = Host.Pictures.Gpu;
        shown.Input.Clipboard = Host.Input.Clipboard;
        // Not in the scene's own step: the key may end it.
        shown.Input.KeyPressed += key => Host.MainThread.Post(() => Host.Input.PassOn(key));
    }

    public void Play(SceneStep step) => shown?.Play(step);

    protected override void OnCreated() => Node.Add(typing);

    protected override void OnUpdate()
    {
        if (shown == null)
            return;
        shown.Time.Scale = Speed;
        shown.SetMinimised(Host.IsInBackground);
        if (shown.Input.Modifiers != Host.Input.Modifiers)
            shown.Input.KeyUp(KeyCode.Other, Host.Input.Modifiers);
        shown.Step(Host.Time.RealStep);
        Report();
        typing.Enabled = shown.Input.TextInput != null;
        if (shown.WantsDrawing)
            Redraw();
    }

    protected override void OnLateUpdate()
    {
        if (shown == null || size == Pixels.Size || Pixels.Width <= 0 || Pixels.Height <= 0)
            return;
        size = Pixels.Size;
        shown.SetSize(size.Width, size.Height);
    }

    protected override void Draw(Painter painter)
    {
        var place = Pixels;
        if (shown == null || place.Width <= 0 || place.Height <= 0)
            return;
        if (surface == null || surface.Canvas.DeviceClipBounds.Size != place.Size)
        {
            surface?.Dispose();
            var form = new SKImageInfo(place.Width, place.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
            surface = painter.Gpu == null ? SKSurface.Create(form) : SKSurface.Create(painter.Gpu, true, form);
        }
        surface.Canvas.Clear(SKColors.Black);
        shown.Draw(surface.Canvas);
        painter.Canvas.SetMatrix(SKMatrix.Identity);
        painter.Canvas.DrawSurface(surface, place.Left, place.Top);
    }

    void IPointerMove.OnPointerMove(PointerEvent e) => shown?.Input.PointerMoved(OnStage(e));

    void IDrag.OnDrag(PointerEvent e) => shown?.Input.PointerMoved(OnStage(e));

    void IPress.OnPointerDown(PointerEvent e) => shown?.Input.PointerPressed(OnStage(e));

    void IPress.OnPointerUp(PointerEvent e) => shown?.Input.PointerReleased(OnStage(e));

    void IHover.OnPointerEnter(PointerEvent e) => IsHovered = true;

    void IHover.OnPointerExit(PointerEvent e)
    {
        IsHovered = false;
        shown?.Input.PointerLeft();
    }

    void IWheel.OnWheel(PointerEvent e) => shown?.Input.WheelTurned(e.Wheel);

    bool IKeys.OnKeyDown(KeyPress key)
    {
        // What the scene doesn't use is passed on when it says so.
        shown?.Input.KeyDown(key.Key, key.Modifiers, key.IsRepeat);
        return true;
    }

    private void Report()
    {
        foreach (var line in shown?.TakeErrors() ?? [])
        {
            Host.Log.Error(line.Text, line.Exception);
            Host.Raise(Failed, line.Text);
        }
    }

    private Vector2 OnStage(PointerEvent e) => Node.FromCanvas(e.Position) / Node.Size * shown!.Root.Size;

    private void Clear()
    {
        Shown = null;
        surface?.Dispose();
    }

    /// <summary>Switched on while the scene takes text, so that input methods work there.</summary>
    private sealed class Typing : Component, ITextInput
    {
        private StageHost? Shown => Node.Get<StageView>()!.shown;

        SKRect ITextInput.Caret
        {
            get
            {
                if (Shown is not { } shown)
                    return default;
                var scale = Node.Width / shown.Root.Width;
                var caret = shown.Input.Caret;
                return new(caret.Left * scale, caret.Top * scale, caret.Right * scale, caret.Bottom * scale);
            }
        }

        void ITextInput.OnTextTyped(string text) => Shown?.Input.TextTyped(text);

        void ITextInput.OnTextComposed(string text, int start, int length) => Shown?.Input.TextComposed(text, start, length);
    }
}
