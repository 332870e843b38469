using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine;

/// <summary>A host in a native window. <see cref="Run"/> makes 60 steps a second until the window is closed.</summary>
public sealed unsafe class WindowHost : Host
{
    private const double StepLength = 1.0 / 60;
    private const double StepLengthInBackground = 1.0 / 20;

    /// <summary>When nothing has changed for so many seconds, one more frame is drawn, should somebody have forgotten to call it changed. Then the window rests.</summary>
    private const double TimeToRest = 1.5;

    private readonly SDL_Window* window;
    private readonly WindowSurface surface;
    private readonly WindowInput input;
    private readonly long started = Stopwatch.GetTimestamp();
    private readonly GCHandle self;
    private readonly PosixSignalRegistration[] endings;

    /// <summary>Why OpenGL is not used, if it was tried.</summary>
    private readonly string? refusal;

    private double lastStep;
    private double lastDrawn;
    private bool isResting;
    private bool isMinimised;
    private bool isInStep;
    private bool isHidden;

    /// <param name="width">In pixels of a screen on which the system enlarges nothing.</param>
    /// <param name="hidden">True keeps the window off the screen until <see cref="Reveal"/>, so that it is never seen empty.</param>
    /// <param name="needsOpenGl">True uses OpenGL even where it is only emulated, which is slower than drawing without it.</param>
    public WindowHost(string title, int width = 1280, int height = 720, bool hidden = false, bool needsOpenGl = false)
    {
        isHidden = hidden;
        Task.Run(PictureReader.WarmUp);
        // Else the screen would stay awake as long as the program runs.
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1"u8);
        WindowInput.Prepare();
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
            throw new NoWindowException($"There is no screen to open a window on ({SDL_GetError()}). Start the game in a graphical session.");
        var flags = SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY | (hidden ? SDL_WindowFlags.SDL_WINDOW_HIDDEN : 0);
        if (needsOpenGl || GraphicsCard.IsLikely)
        {
            try
            {
                GlSurface.Prepare();
                window = OpenWindow(title, width, height, flags | SDL_WindowFlags.SDL_WINDOW_OPENGL);
                surface = new GlSurface(window, needsOpenGl);
            }
            catch (NoWindowException e) when (!needsOpenGl)
            {
                refusal = e.Message;
                SDL_DestroyWindow(window);
            }
        }
        if (surface == null)
        {
            window = OpenWindow(title, width, height, flags);
            surface = new MemorySurface(window);
        }
        Pictures.Gpu = surface.Gpu;
        DrawingThreads = surface.Threads;
        input = new WindowInput(window, this);
        SDL_SetWindowMinimumSize(window, 480, 320);
        self = GCHandle.Alloc(this);
        Sdl.Try(SDL_AddEventWatch(&Watch, GCHandle.ToIntPtr(self)), "Drawing while the window's border is dragged", Log);
        // The runtime ends a terminated program without a word to the window.
        endings = [PosixSignalRegistration.Create(PosixSignal.SIGTERM, End), PosixSignalRegistration.Create(PosixSignal.SIGINT, End)];
        FollowSize();

        void End(PosixSignalContext signal)
        {
            signal.Cancel = true;
            Quit();
        }
    }

    /// <summary>Steps until somebody calls <see cref="Host.Quit"/>.</summary>
    public void Run()
    {
        using var thread = Enter();
        // Nobody could listen to the log before.
        if (refusal != null)
            Log.Info(refusal);
        Log.Info(surface.Description);
        lastStep = Elapsed;
        while (!IsEnding)
        {
            Poll();
            StepNow();
            Pace();
        }
    }

    /// <summary>Puts a hidden window on the screen, with what the tree shows now.</summary>
    public void Reveal()
    {
        // On a graphics card the first frame compiles the shaders, which must not keep an empty window waiting.
        DrawFrame(isWhole: true);
        Sdl.Check(SDL_ShowWindow(window), "Showing the window");
        isHidden = false;
        DrawAnew();
    }

    /// <summary>Shows a picture of the store wherever the system shows the window's icon. It comes later, as it is drawn on a worker thread.</summary>
    public void SetIcon(string art)
    {
        if (Pictures.Find(art) is { } file)
            Task.Run(() => DrawIcon(file)).ContinueWith(TakeIcon, TaskScheduler.FromCurrentSynchronizationContext());
    }

    /// <summary>On a screen of fine pixels a window grows as everything else does there. On a small one it leaves room for its title and the system's bars.</summary>
    internal static (int Width, int Height) SizeFor(int width, int height, float enlargement, int screenWidth, int screenHeight)
    {
        const float MostOfHeight = .85f;
        var scale = Math.Min(enlargement, Math.Min((float)screenWidth / width, screenHeight * MostOfHeight / height));
        return ((int)(width * scale), (int)(height * scale));
    }

    /// <summary>
    /// When an event happened, in real time of this host's clock, which stands still between the steps. On X11 it is when the event was read, since SDL
    /// doesn't tell more there.
    /// </summary>
    internal double TimeOf(in SDL_Event e) => Time.Real + Elapsed - lastStep - (SDL_GetTicksNS() / 1e9 - e.common.timestamp / 1e9);

    private static SDL_Window* OpenWindow(string title, int width, int height, SDL_WindowFlags flags)
    {
        var screen = SDL_GetPrimaryDisplay();
        SDL_Rect area;
        if (SDL_GetDisplayContentScale(screen) is > 0 and var enlargement && SDL_GetDisplayBounds(screen, &area))
            (width, height) = SizeFor(width, height, enlargement, area.w, area.h);
        var window = SDL_CreateWindow(title, width, height, flags);
        return window != null ? window : throw new NoWindowException($"The window can't be opened ({SDL_GetError()}).");
    }

    private double Elapsed => Stopwatch.GetElapsedTime(started).TotalSeconds;

    private static SKBitmap DrawIcon(PictureFile file)
    {
        const int Side = 128;
        var size = PictureReader.Measure(file, out _);
        var scale = Side / Math.Max(size.Width, size.Height);
        using var image = PictureReader.Draw(file, new((int)(size.Width * scale), (int)(size.Height * scale)));
        var icon = new SKBitmap(Side, Side, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        icon.Erase(SKColors.Transparent);
        var corner = icon.GetAddress((Side - image.Width) / 2, (Side - image.Height) / 2);
        image.ReadPixels(icon.Info.WithSize(image.Width, image.Height), corner, icon.RowBytes, 0, 0);
        return icon;
    }

    private void TakeIcon(Task<SKBitmap> drawing)
    {
        if (drawing.Exception != null)
        {
            Log.Warning($"The window keeps the system's icon: {drawing.Exception.InnerException!.Message}");
            return;
        }
        using var icon = drawing.Result;
        if (IsEnding)
            return;
        var surface = SDL_CreateSurfaceFrom(icon.Width, icon.Height, SDL_PIXELFORMAT_RGBA32, icon.GetPixels(), icon.RowBytes);
        Sdl.Try(SDL_SetWindowIcon(window, surface), "Showing the window's icon", Log);
        SDL_DestroySurface(surface);
    }

    private void StepNow()
    {
        isInStep = true;
        var now = Elapsed;
        try { Step(now - lastStep); }
        finally { isInStep = false; }
        lastStep = now;
        input.Follow();
    }

    private void Pace()
    {
        var length = IsInBackground ? StepLengthInBackground : StepLength;
        // A display of the same beat has done the waiting; a little slack keeps the two from fighting.
        var slack = surface.WaitsForDisplay ? .0015 : 0;
        var left = lastStep + length - slack - Elapsed;
        if (left <= 0)
            return;
        // The precise delay keeps the processor busy for a part of the time, so it is left to steps that have drawn.
        if (lastDrawn < lastStep)
            SDL_DelayNS((ulong)(left * 1e9));
        else
            SDL_DelayPrecise((ulong)(left * 1e9));
    }

    private void Poll()
    {
        SDL_Event e;
        while (SDL_PollEvent(&e))
        {
            switch (e.Type)
            {
                case SDL_EventType.SDL_EVENT_QUIT:
                    Quit();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                case SDL_EventType.SDL_EVENT_WINDOW_RESIZED:
                    FollowSize();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED:
                    DrawAnew();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
                    isMinimised = true;
                    SetBackground(true);
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
                    // Also sent when a window stops being maximised, which is no return.
                    if (isMinimised)
                        SetBackground(false);
                    isMinimised = false;
                    break;
                case SDL_EventType.SDL_EVENT_LOW_MEMORY:
                    TellMemoryLow();
                    break;
                default:
                    input.Handle(e);
                    break;
            }
        }
    }

    private void FollowSize()
    {
        int width, height;
        Sdl.Check(SDL_GetWindowSizeInPixels(window, &width, &height), "Reading the window's size");
        if (width > 0 && height > 0)
            Resize(width, height);
    }

    /// <summary>While the border is dragged some systems keep the loop waiting and only report that the window wants to be drawn.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Watch(nint data, SDL_Event* e)
    {
        if (e->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && GCHandle.FromIntPtr(data).Target is WindowHost { isInStep: false, IsEnding: false } host
            && host.Elapsed - host.lastStep >= StepLength)
        {
            try
            {
                host.FollowSize();
                host.DrawAnew();
                host.StepNow();
            }
            catch (Exception error)
            {
                host.Log.Error($"Drawing while the window changes its size failed: {error.Message}", error);
            }
        }
        return true;
    }

    protected override DateTimeOffset ReadWallClock(double elapsed) => DateTimeOffset.Now;

    protected override ISoundDevice OpenSoundDevice() => new SdlSoundDevice(Log);

    protected override DataFolder FindDataFolder() => DataFolder.OfUser(AppDomain.CurrentDomain.FriendlyName);

    protected override ISystemPort OpenSystem() => new SdlSystem(Log);

    protected override void Present()
    {
        if (isHidden || (!HasChanged && (isResting || Elapsed - lastDrawn < TimeToRest)))
            return;
        var isStill = !HasChanged;
        // What changes out of sight, such as a clock on a hidden page, needs no new frame.
        var places = DrawFrame(isWhole: isStill || !double.IsFinite(lastDrawn));
        if (places.Count == 0)
            return;
        isResting = isStill;
        lastDrawn = Elapsed;
        Frames?.BeginPart("showing the frame");
        try
        {
            surface.Show(places);
        }
        catch
        {
            // The window still has the frame before.
            DrawAnew();
            throw;
        }
    }

    /// <summary>The window may have lost its picture, so the next step draws it in any case.</summary>
    private void DrawAnew()
    {
        isResting = false;
        lastDrawn = double.NegativeInfinity;
    }

    /// <param name="isWhole">Draws also what nobody has called changed.</param>
    /// <returns>Where it differs from the last one.</returns>
    private IReadOnlyList<SKRectI> DrawFrame(bool isWhole)
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        var canvas = surface.Begin(width, height, out var isNew);
        var places = DrawChanges(canvas, isNew || isWhole);
        surface.End(places);
        return places;
    }

    public override void Dispose()
    {
        if (!self.IsAllocated)
            return;
        // Files and sound can take a moment, which the player need not see.
        SDL_HideWindow(window);
        base.Dispose();
        Array.ForEach(endings, ending => ending.Dispose());
        SDL_RemoveEventWatch(&Watch, GCHandle.ToIntPtr(self));
        self.Free();
        input.Dispose();
        surface.Dispose();
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }
}
