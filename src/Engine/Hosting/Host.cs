using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>
/// One running program: its tree, clocks, input and services. Nothing of the engine lives outside a host, so several can
/// run side by side. Whoever owns the host calls <see cref="Step"/>; time passes nowhere else.
/// </summary>
public abstract partial class Host : IDisposable
{
    /// <summary>The canvas is this wide, or in wide windows <see cref="CanvasHeight"/> high.</summary>
    public const float CanvasWidth = 1920;
    public const float CanvasHeight = 1080;

    // The host whose step is running. It flows into the threads and tasks that the host's own code starts.
    private static readonly AsyncLocal<Host?> current = new();

    // The hosts that the running code has made, for code outside of any step.
    private static readonly AsyncLocal<Host[]?> made = new();

    private (int Width, int Height) pixels;
    private bool isStepping;
    private volatile bool isEnding;

    protected Host()
    {
        made.Value = [.. LivingHosts(), this];
        // A host that is alone stays current between its steps, because changing the value in each step makes garbage.
        if (SynchronizationContext.Current is not Engine.MainThread)
            current.Value = made.Value.Length == 1 ? this : null;
        MainThread = new MainThread(this);
        Life = new Life(this);
        Routines = new Routines(this);
        Timers = new Timers(this);
        Layout = new LayoutQueue(this);
        Display = new Display(this);
        Pictures = new PictureStore(this);
        Root = new Node(this, "Window") { IsRoot = true, Size = new(CanvasWidth, CanvasHeight), Pivot = Vector2.Zero };
        Root.IsActive = true;
        Scenes = new Scenes(this);
    }

    /// <summary>
    /// The host that the running code belongs to: for the game's single instances. Outside of a step it is the host that
    /// this code has made, if that is only one.
    /// </summary>
    public static Host Current => CurrentIfAny ?? throw new InvalidOperationException(
        $"This code runs outside of a step, and has made {LivingHosts().Length} hosts. Say which one is meant, by HeadlessHost.Do.");

    /// <summary>For code that also runs without a host.</summary>
    public static Host? CurrentIfAny => current.Value ?? (LivingHosts() is [var only] ? only : null);

    public Log Log { get; } = new();
    public Time Time { get; } = new();
    public MainThread MainThread { get; }
    public Services Services { get; } = new();
    public Scenes Scenes { get; }
    public PictureStore Pictures { get; }

    /// <summary>All chance of the game comes from here, so that a seed repeats a run. Main thread only.</summary>
    public Random Random { get; set; } = new();

    /// <summary>Runs the host's work on other threads. To replace it, set it before the first request.</summary>
    public BackgroundWork Work { get; set; } = new();

    /// <summary>For testers; null unless long frames are to be logged. Set it between two steps.</summary>
    public FrameLog? Frames { get; set; }

    /// <summary>Holds the scenes; as large as the canvas.</summary>
    public Node Root { get; }

    /// <summary>Device pixels per canvas unit.</summary>
    public float Density { get; private set; } = 1;

    public bool IsInBackground { get; private set; }

    /// <summary>Somebody wants the program to end; whoever steps it does so after this step.</summary>
    public bool IsEnding => isEnding;

    /// <summary>The language is written from right to left: rows and grids begin on the right. For screens opened from now on.</summary>
    public bool RightToLeft { get; set; }

    internal Life Life { get; }
    internal Routines Routines { get; }
    internal Timers Timers { get; }
    internal LayoutQueue Layout { get; }
    internal Display Display { get; }

    /// <summary>The window has a new size, and everything that hangs on it is laid out.</summary>
    public event Action? Resized;

    /// <summary>The program was minimised (true) or came back (false), always in turn.</summary>
    public event Action<bool>? BackgroundChanged;

    /// <summary>The system asks all programs to free what memory they can.</summary>
    public event Action? MemoryLow;

    /// <summary>The program is about to end.</summary>
    public event Action? Quitting;

    /// <summary>Raised before a step, with its length: for what runs on the same clock as this host.</summary>
    public event Action<double>? Stepping;

    /// <summary>Any thread may call.</summary>
    public void Quit() => isEnding = true;

    /// <summary>Lets time pass. <paramref name="elapsed"/> is in seconds of real time.</summary>
    public void Step(double elapsed)
    {
        if (isStepping)
            throw new InvalidOperationException("A step can't begin within a step.");
        Stepping?.Invoke(elapsed);
        isStepping = true;
        Frames?.BeginFrame();
        try
        {
            using (Enter())
                RunStep(elapsed);
        }
        finally
        {
            isStepping = false;
            Frames?.EndFrame(Time.Step);
        }
    }

    private void RunStep(double elapsed)
    {
        Time.Now = ReadWallClock(elapsed);
        Time.Advance(elapsed);
        Frames?.BeginPart("input");
        HandleInput();
        Frames?.BeginPart("scenes and pictures");
        Scenes.Step();
        Pictures.Step();
        Frames?.BeginPart("updates");
        Life.Start();
        Life.Update();
        Frames?.BeginPart("routines and posted calls");
        MainThread.Drain();
        Routines.Step();
        Timers.Step();
        Frames?.BeginPart("animations");
        Animate();
        Sound.Step();
        Frames?.BeginPart("late updates");
        // What was made in this step takes its place and its state before it is drawn.
        Life.Start();
        Animators.ShowStarts();
        Life.LateUpdate();
        Sound.Send();
        Frames?.BeginPart("layout");
        Layout.Settle();
        // Whoever follows a new size may have made something.
        Life.LateUpdate();
        Frames?.BeginPart("drawing");
        if (!IsInBackground)
            TryPresent();
        Frames?.BeginPart("the end of the step");
        Routines.EndStep();
        MainThread.Drain();
        Life.EndStep();
    }

    /// <summary>A frame that can't be drawn must not end the match.</summary>
    private void TryPresent()
    {
        try { Present(); }
        catch (Exception e) { Report(e, null, "drawing the frame"); }
    }

    /// <summary>Lets what runs until the answer is disposed belong to this host, also within a step of another one.</summary>
    internal Scope Enter()
    {
        var before = new Scope(current.Value, SynchronizationContext.Current);
        Set(this, MainThread);
        return before;
    }

    private static Host[] LivingHosts() => Array.FindAll(made.Value ?? [], static host => host.Root.IsAlive());

    private static void Set(Host? host, SynchronizationContext? context)
    {
        // The runtime copies the thread's whole context for it, so not without need.
        if (current.Value != host)
            current.Value = host;
        SynchronizationContext.SetSynchronizationContext(context);
    }

    internal readonly struct Scope(Host? host, SynchronizationContext? context) : IDisposable
    {
        public void Dispose() => Set(host, context);
    }

    /// <summary>Hands on window, pointer and key events in the order in which they happened.</summary>
    partial void HandleInput();

    /// <summary>Carries on tweens and clips.</summary>
    partial void Animate();

    protected abstract DateTimeOffset ReadWallClock(double elapsed);

    /// <summary>Brings the frame to where it is seen.</summary>
    protected abstract void Present();

    public void Draw(SKCanvas canvas) => Display.Draw(canvas, Density);

    /// <summary>The frame as it looks now, in the window's pixels. Finished at <see cref="Wait.EndOfStep"/>.</summary>
    public SKImage ReadFrame()
    {
        var form = new SKImageInfo(pixels.Width, pixels.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        // Pictures that lie on the GPU can only be drawn there.
        using var surface = Pictures.Gpu is { } gpu ? SKSurface.Create(gpu, false, form) : SKSurface.Create(form);
        surface.Canvas.Clear(SKColors.Black);
        Draw(surface.Canvas);
        // The window has not seen what was drawn here.
        Display.Moved();
        using var frame = new SKBitmap(form);
        if (!surface.ReadPixels(form, frame.GetPixels(), frame.RowBytes, 0, 0))
            throw new InvalidOperationException($"The graphics driver doesn't give back the frame of {form.Width} × {form.Height} pixels.");
        frame.SetImmutable();
        return SKImage.FromBitmap(frame);
    }

    /// <summary>Draw large images together; null where a graphics card or the host's own thread draws.</summary>
    internal DrawingThreads? DrawingThreads { get; set; }

    /// <inheritdoc cref="Display.DrawChanges"/>
    internal IReadOnlyList<SKRectI> DrawChanges(SKCanvas canvas, bool isNew) => Display.DrawChanges(canvas, Density, isNew);

    /// <summary>True when the next frame can differ from the last one drawn.</summary>
    protected bool HasChanged => Display.HasChanged;

    /// <summary>Sets the size of the picture in device pixels.</summary>
    protected void Resize(int width, int height)
    {
        Display.Renew();
        if ((width, height) == pixels)
            return;
        pixels = (width, height);
        var wide = width * CanvasHeight > height * CanvasWidth;
        Density = wide ? height / CanvasHeight : width / CanvasWidth;
        using (Enter())
        {
            Root.Size = new Vector2(width, height) / Density;
            Layout.Settle();
            Raise(Resized);
        }
    }

    protected void TellMemoryLow()
    {
        using (Enter())
            Raise(MemoryLow);
    }

    protected void SetBackground(bool value)
    {
        if (IsInBackground == value)
            return;
        IsInBackground = value;
        Display.Renew();
        using (Enter())
            Raise(BackgroundChanged, value);
    }

    public virtual void Dispose()
    {
        if (!Root.IsAlive())
            return;
        isEnding = true;
        using (Enter())
        {
            Raise(Quitting);
            Root.DestroyNow();
            Services.Dispose();
            Pictures.Dispose();
        }
        GC.SuppressFinalize(this);
    }
}
