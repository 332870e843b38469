using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// Frames that the CPU draws, for machines without a graphics card. OpenGL would work there too, but only as a program that compiles each kind of drawing
/// when it first comes, and that copies the whole window for each frame.
/// </summary>
internal sealed unsafe class MemorySurface : WindowSurface
{
    /// <summary>For fewer pixels it would take longer to wake the other threads.</summary>
    private const int LeastPixelsToShare = 60_000;

    private const int MostThreads = 8;

    private readonly SDL_Window* window;
    private readonly SKPictureRecorder recorder = new();
    private readonly DrawingThreads threads;

    /// <summary>One for each thread, all on the same pixels.</summary>
    private readonly SKSurface[] frames;

    private SDL_Surface* pixels;
    private SKPicture? drawing;
    private SKRectI changed;

    public MemorySurface(SDL_Window* window, Log log)
    {
        this.window = window;
        SystemMemory.KeepLayers();
        // SDL would show the frames by OpenGL, although X takes them as they are.
        if (SDL_GetCurrentVideoDriver() == "x11")
            SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"u8);
        threads = new(Math.Clamp(Environment.ProcessorCount, 1, MostThreads), DrawPart);
        frames = new SKSurface[threads.Count];
        log.Info("There is no graphics card to draw with, so the CPU draws.");
    }

    public override SKCanvas Begin(int width, int height, out bool isNew)
    {
        isNew = pixels == null || pixels->w != width || pixels->h != height;
        if (isNew)
            Allocate(width, height);
        return recorder.BeginRecording(SKRect.Create(width, height));
    }

    public override void End(IReadOnlyList<SKRectI> places)
    {
        using (drawing = recorder.EndRecording())
        {
            if (places.Count == 0)
                return;
            changed = places.Aggregate(SKRectI.Union);
            if (places.Sum(place => place.Width * place.Height) < LeastPixelsToShare)
                frames[0].Canvas.DrawPicture(drawing);
            else
                threads.Draw();
        }
    }

    public override void Show(IReadOnlyList<SKRectI> places)
    {
        // The system may give another one at any time, such as after a change of size.
        var shown = SDL_GetWindowSurface(window);
        if (shown == null)
            throw new InvalidOperationException($"The window takes no frame: {SDL_GetError()}");
        Span<SDL_Rect> areas = stackalloc SDL_Rect[places.Count];
        for (var i = 0; i < areas.Length; i++)
        {
            var area = new SDL_Rect { x = places[i].Left, y = places[i].Top, w = places[i].Width, h = places[i].Height };
            areas[i] = area;
            Sdl.Check(SDL_BlitSurface(pixels, &area, shown, &area), "Copying a frame");
        }
        fixed (SDL_Rect* first = areas)
            Sdl.Check(SDL_UpdateWindowSurfaceRects(window, first, areas.Length), "Showing a frame");
    }

    public override void Dispose()
    {
        threads.Dispose();
        Free();
        recorder.Dispose();
    }

    /// <summary>A part is some rows of what has changed, with a piece of each item that reaches into them.</summary>
    private void DrawPart(int thread, int part)
    {
        var canvas = frames[thread].Canvas;
        canvas.Save();
        canvas.ClipRect(new SKRectI(changed.Left, TopOf(part), changed.Right, TopOf(part + 1)), antialias: false);
        canvas.DrawPicture(drawing);
        canvas.Restore();
    }

    private int TopOf(int part) => changed.Top + (changed.Height * part / threads.Parts);

    private void Allocate(int width, int height)
    {
        Free();
        pixels = SDL_CreateSurface(width, height, SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888);
        if (pixels == null)
            throw new InvalidOperationException($"There is no memory for a frame of {width} × {height} pixels ({SDL_GetError()}).");
        var form = new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Premul);
        for (var i = 0; i < frames.Length; i++)
            frames[i] = SKSurface.Create(form, pixels->pixels, pixels->pitch);
    }

    private void Free()
    {
        foreach (var frame in frames)
            frame?.Dispose();
        SDL_DestroySurface(pixels);
        pixels = null;
    }
}
