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
    private const int MostThreads = 8;

    private readonly SDL_Window* window;
    private readonly DrawingThreads threads;
    private SharedFrame? frame;
    private SDL_Surface* pixels;
    private SDL_Surface* shown;

    /// <exception cref="NoWindowException">The window takes no such frames.</exception>
    public MemorySurface(SDL_Window* window)
    {
        this.window = window;
        SystemMemory.KeepLayers();
        // SDL would show the frames by OpenGL, although X takes them as they are.
        if (SDL_GetCurrentVideoDriver() == "x11")
            SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"u8);
        if (SDL_GetWindowSurface(window) == null)
            throw new NoWindowException($"The game can draw neither with a graphics card nor without one here ({SDL_GetError()}). Install a graphics driver with OpenGL 3.3.");
        threads = new(Math.Clamp(Environment.ProcessorCount, 1, MostThreads));
    }

    public override string Description => $"The CPU draws, with {threads.Count} threads.";

    public override DrawingThreads Threads => threads;

    public override SKCanvas Begin(int width, int height, out bool isNew)
    {
        isNew = frame?.Size != new SKSizeI(width, height);
        if (isNew)
        {
            Free();
            pixels = SDL_CreateSurface(width, height, SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888);
            if (pixels == null)
                throw new InvalidOperationException($"There is no memory for a frame of {width} × {height} pixels ({SDL_GetError()}).");
            frame = new(threads, new(width, height), pixels->pixels, pixels->pitch);
        }
        return frame!.Begin();
    }

    public override void End(IReadOnlyList<SKRectI> places) => frame!.End(places);

    public override void Show(IReadOnlyList<SKRectI> places)
    {
        // The system may give another one at any time, such as after a change of size. That one is empty.
        var target = SDL_GetWindowSurface(window);
        if (target == null)
            throw new InvalidOperationException($"The window takes no frame: {SDL_GetError()}");
        if (target != shown)
            places = [new(0, 0, pixels->w, pixels->h)];
        Span<SDL_Rect> areas = stackalloc SDL_Rect[places.Count];
        for (var i = 0; i < areas.Length; i++)
        {
            var area = new SDL_Rect { x = places[i].Left, y = places[i].Top, w = places[i].Width, h = places[i].Height };
            areas[i] = area;
            Sdl.Check(SDL_BlitSurface(pixels, &area, target, &area), "Copying a frame");
        }
        fixed (SDL_Rect* first = areas)
            Sdl.Check(SDL_UpdateWindowSurfaceRects(window, first, areas.Length), "Showing a frame");
        shown = target;
    }

    public override void Dispose()
    {
        threads.Dispose();
        Free();
    }

    private void Free()
    {
        frame?.Dispose();
        frame = null;
        SDL_DestroySurface(pixels);
        pixels = null;
    }
}
