using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// The window's OpenGL context and the surfaces that Skia draws on. What is drawn goes into a frame of its own, because a window doesn't keep its
/// picture: so the next frame can draw only what has changed.
/// </summary>
internal sealed unsafe class GlSurface : WindowSurface
{
    private const uint Rgba8 = 0x8058;
    private const uint RendererName = 0x1F01;
    private const int StencilBits = 8;

    /// <summary>
    /// Up to this much memory of the graphics card Skia keeps what nobody uses, for later. What is in use counts too: with 24 MB nothing would be
    /// left to keep, and moving screens would make their layers anew for each frame.
    /// </summary>
    private const long LargestCache = 64 << 20;

    private readonly SDL_Window* window;
    private SDL_GLContextState* context;
    private readonly SKPaint copying = new() { BlendMode = SKBlendMode.Src };
    private SKSurface? shown;
    private SKSurface? frame;
    private SKSizeI size;

    /// <param name="window">Opened for OpenGL, after <see cref="Prepare"/>.</param>
    /// <param name="takesEmulation">True also takes an OpenGL that works without a graphics card.</param>
    /// <exception cref="NoWindowException">OpenGL can't be used here, and the message says why.</exception>
    public GlSurface(SDL_Window* window, bool takesEmulation)
    {
        this.window = window;
        context = SDL_GL_CreateContext(window);
        if (context == null)
            throw new NoWindowException($"This machine's graphics driver does not offer OpenGL 3.3 ({SDL_GetError()}).");
        if (!takesEmulation && GraphicsCard.IsEmulation(Renderer))
        {
            var renderer = Renderer;
            Dispose();
            throw new NoWindowException($"OpenGL is only emulated here, by '{renderer}'.");
        }
        // Without this test the interface asks for EGL functions under GLX and crashes.
        using var gl = GRGlInterface.Create(static name => name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name));
        Gpu = gl == null ? null! : GRContext.CreateGl(gl);
        if (Gpu == null)
        {
            Dispose();
            throw new NoWindowException("The graphics driver offers an OpenGL that the game can't draw with.");
        }
        Gpu.SetResourceCacheLimit(LargestCache);
        // Some displays have no refresh to wait for; the host paces itself then.
        WaitsForDisplay = SDL_GL_SetSwapInterval(1);
    }

    /// <summary>The name of whatever does the drawing.</summary>
    private static string Renderer
    {
        get
        {
            var read = (delegate* unmanaged[Cdecl]<uint, nint>)SDL_GL_GetProcAddress("glGetString");
            return Marshal.PtrToStringUTF8(read(RendererName)) ?? "";
        }
    }

    /// <summary>Chooses what kind of OpenGL the next window opens for.</summary>
    public static void Prepare()
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, StencilBits);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
    }

    public override string Description =>
        $"OpenGL draws, by '{Renderer}'. {(WaitsForDisplay ? "Frames wait for the display." : "The display gives no beat; frames follow the clock.")}";

    public override GRContext Gpu { get; }

    public override bool WaitsForDisplay { get; }

    public override SKCanvas Begin(int width, int height, out bool isNew)
    {
        Sdl.Check(SDL_GL_MakeCurrent(window, context), "Using the OpenGL context");
        isNew = frame == null || size.Width != width || size.Height != height;
        if (isNew)
        {
            shown?.Dispose();
            frame?.Dispose();
            size = new(width, height);
            using var target = new GRBackendRenderTarget(width, height, 0, StencilBits, new GRGlFramebufferInfo(0, Rgba8));
            shown = SKSurface.Create(Gpu, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
            frame = SKSurface.Create(Gpu, false, new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
            if (shown == null || frame == null)
                throw new InvalidOperationException($"The graphics driver gives no surface of {width} × {height} pixels.");
        }
        return frame!.Canvas;
    }

    public override void End(IReadOnlyList<SKRectI> places)
    {
        frame!.Flush();
        Gpu.Flush();
    }

    public override void Show(IReadOnlyList<SKRectI> places)
    {
        shown!.Canvas.DrawSurface(frame!, 0, 0, copying);
        shown.Flush();
        Gpu.Flush();
        Sdl.Check(SDL_GL_SwapWindow(window), "Showing a frame");
    }

    public override void Dispose()
    {
        shown?.Dispose();
        frame?.Dispose();
        copying.Dispose();
        Gpu?.Dispose();
        if (context != null)
            SDL_GL_DestroyContext(context);
        context = null;
    }
}
