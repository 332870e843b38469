using Engine;
using SkiaSharp;

namespace Gallery;

/// <summary>Shows a scene's host, lets its time pass, and hands on what pointer and keys do there.</summary>
[Element]
public sealed class StageView : HostView, IKeys, ISelectable
{
    private readonly Typing typing = new() { Enabled = false };
    private SKSizeI size;
    private StageHost? shown;

    public StageView() => AtEnd(() => Shown = null);

    /// <summary>An error in the scene.</summary>
    public event Action<string>? Failed;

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

    protected override HeadlessHost? Inner => shown;

    public void Show(GalleryScene scene, Look look)
    {
        size = Pixels.Size;
        var sized = look with { Width = size.Width, Height = size.Height };
        // The window has already said whether there is sound.
        Shown = new StageHost(scene, sized, Host is WindowHost ? new SdlSoundDevice(new Log()) : null);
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
