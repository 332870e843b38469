/*
 * Turns the SDL events of one window into calls on the host's input, and carries that input's
 * wishes back to SDL. Prepare sets the hints before SDL starts; later Handle translates one event
 * at a time, and Follow, after a step, compares what the input asks for with what SDL was last
 * told. The fields shown, typing and caret hold that last state, so cursor, text input and caret
 * area are sent only when they change. The same object is the input's clipboard, and Dispose frees
 * the cursors made on the way.
 */
using System.Numerics;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>Tells the host's input what the window hears of mouse, fingers and keyboard, and shows cursor and input method as the input wants them.</summary>
internal sealed unsafe class WindowInput : IClipboard, IDisposable
{
    private readonly SDL_Window* window;
    private readonly WindowHost host;
    /// <summary>
    /// Native cursors by shape, made at first need and kept until Dispose. A shape that couldn't be
    /// made is kept as 0, so it isn't tried again.
    /// </summary>
    private readonly Dictionary<Cursor, nint> cursors = [];
    private Cursor shown;
    private ITextInput? typing;
    /// <summary>
    /// The area last sent, in the window's units. Follow adds one to width and height, so even a
    /// caret without width differs from the zeros this starts with, and the first one is sent.
    /// </summary>
    private SDL_Rect caret;

    public WindowInput(SDL_Window* window, WindowHost host)
    {
        this.window = window;
        this.host = host;
        host.Input.Clipboard = this;
    }

    /// <summary>To be called before SDL starts.</summary>
    public static void Prepare()
    {
        // Fingers report for themselves and need no made-up mouse.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        // The number pad follows its lock key.
        SDL_SetHint(SDL_HINT_KEYCODE_OPTIONS, "hide_numpad,french_numbers,latin_letters"u8);
        // With it, X11 reports each click on two ways, and a very short one, as by tapping a touchpad, arrives twice.
        SDL_SetHint("SDL_VIDEO_X11_XINPUT2"u8, "0"u8);
    }

    public string Text
    {
        get => SDL_GetClipboardText() ?? "";
        set => Sdl.Try(SDL_SetClipboardText(value), "Copying to the clipboard", host.Log);
    }

    /// <summary>
    /// Event types without a case are ignored. Mouse calls leave the finger argument at its
    /// default, while touch calls pass the finger's own number, which keeps several fingers apart.
    /// </summary>
    public void Handle(in SDL_Event e)
    {
        var input = host.Input;
        var time = host.TimeOf(e);
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                input.PointerMoved(OnCanvas(e.motion.x, e.motion.y), time: time);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN:
                input.PointerPressed(OnCanvas(e.button.x, e.button.y), ButtonOf(e.button.button), time: time);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                input.PointerReleased(OnCanvas(e.button.x, e.button.y), ButtonOf(e.button.button), time: time);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                // SDL counts turns away from the user as positive; the sign is turned, so one
                // notch up arrives as -1.
                input.WheelTurned(new(e.wheel.x, -e.wheel.y));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                input.PointerPressed(OnCanvas(e.tfinger), finger: NumberOf(e.tfinger), time: time);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                input.PointerMoved(OnCanvas(e.tfinger), NumberOf(e.tfinger), time);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP:
            // A finger that the system takes away ends like a lifted one, so that its press
            // doesn't stay open.
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                input.PointerReleased(OnCanvas(e.tfinger), finger: NumberOf(e.tfinger), time: time);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE:
                input.PointerLeft();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                input.FocusLost();
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
                input.KeyDown(KeyOf(e.key.key), ModifiersOf(e.key.mod), e.key.repeat);
                break;
            case SDL_EventType.SDL_EVENT_KEY_UP:
                input.KeyUp(KeyOf(e.key.key), ModifiersOf(e.key.mod));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                input.TextTyped(e.text.GetText() ?? "");
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                input.TextComposed(e.edit.GetText() ?? "", e.edit.start, e.edit.length);
                break;
        }
    }

    /// <summary>After a step: the cursor's shape, and the input method beside the place where text goes on.</summary>
    public void Follow()
    {
        var input = host.Input;
        if (input.Cursor != shown)
            Show(input.Cursor);
        // This comes before the check for null, which must see the new field and not the one just
        // left.
        if (input.TextInput != typing)
            TypeInto(input.TextInput);
        if (typing == null)
            return;
        // The way back from OnCanvas, from canvas to window units. With a Density of 3 and a pixel
        // density of 2 the scale is 1.5: a caret at 100 goes to SDL as 150, and a click at 150
        // comes back as 150 * 2 / 3 = 100.
        var scale = host.Density / SDL_GetWindowPixelDensity(window);
        var at = input.Caret;
        var area = new SDL_Rect { x = (int)(at.Left * scale), y = (int)(at.Top * scale), w = (int)(at.Width * scale) + 1, h = (int)(at.Height * scale) + 1 };
        if (area.x == caret.x && area.y == caret.y && area.w == caret.w && area.h == caret.h)
            return;
        caret = area;
        SDL_SetTextInputArea(window, &area, 0);
    }

    public void Dispose()
    {
        foreach (var cursor in cursors.Values)
            SDL_DestroyCursor((SDL_Cursor*)cursor);
        // Emptied so that a second Dispose finds nothing to destroy.
        cursors.Clear();
    }

    private void TypeInto(ITextInput? field)
    {
        // What an input method has begun belongs to the field before.
        if (typing != null)
            SDL_ClearComposition(window);
        // SDL's text input belongs to the window, not to a field. It starts when the first field
        // takes over and stops when none is left; going from field to field keeps it running, so
        // an on-screen keyboard needn't close and open again.
        if (typing == null || field == null)
            Sdl.Try(field != null ? SDL_StartTextInput(window) : SDL_StopTextInput(window), "Typing text", host.Log);
        typing = field;
    }

    private void Show(Cursor cursor)
    {
        // Noted before the cursor is made: if that fails, the old shape stays on screen and Follow
        // doesn't come back here at each step.
        shown = cursor;
        if (!cursors.TryGetValue(cursor, out var native))
            cursors.Add(cursor, native = (nint)SDL_CreateSystemCursor(ShapeOf(cursor)));
        if (native != 0)
            SDL_SetCursor((SDL_Cursor*)native);
    }

    /// <summary>Mouse positions come in the window's own units, which high-density screens divide into pixels.</summary>
    private Vector2 OnCanvas(float x, float y) => new Vector2(x, y) * SDL_GetWindowPixelDensity(window) / host.Density;

    /// <summary>Fingers come in parts of the window.</summary>
    private Vector2 OnCanvas(in SDL_TouchFingerEvent e) => new Vector2(e.x, e.y) * host.Root.Size;

    /// <summary>
    /// In unchecked arithmetic the cast keeps the bits, so different fingers keep different
    /// numbers, though very large ones turn negative.
    /// </summary>
    private static long NumberOf(in SDL_TouchFingerEvent e) => (long)(ulong)e.fingerID;

    private static SDL_SystemCursor ShapeOf(Cursor cursor) => cursor switch
    {
        Cursor.Hand => SDL_SystemCursor.SDL_SYSTEM_CURSOR_POINTER,
        Cursor.Text => SDL_SystemCursor.SDL_SYSTEM_CURSOR_TEXT,
        _ => SDL_SystemCursor.SDL_SYSTEM_CURSOR_DEFAULT,
    };

    /// <summary>
    /// Whatever is neither left nor middle counts as Second, the side buttons included.
    /// </summary>
    private static PointerButton ButtonOf(byte button) => button switch
    {
        SDL_BUTTON_LEFT => PointerButton.Main,
        SDL_BUTTON_MIDDLE => PointerButton.Middle,
        _ => PointerButton.Second,
    };

    /// <summary>
    /// Each SDL mask covers the left and the right key: left shift with right control gives Shift |
    /// Control. Locks such as caps lock are dropped.
    /// </summary>
    private static Modifiers ModifiersOf(SDL_Keymod held) =>
        ((held & SDL_Keymod.SDL_KMOD_SHIFT) != 0 ? Modifiers.Shift : 0)
        | ((held & SDL_Keymod.SDL_KMOD_CTRL) != 0 ? Modifiers.Control : 0)
        | ((held & SDL_Keymod.SDL_KMOD_ALT) != 0 ? Modifiers.Alt : 0)
        | ((held & SDL_Keymod.SDL_KMOD_GUI) != 0 ? Modifiers.Meta : 0);

    /// <summary>
    /// The ranges count from their first key, so KeyCode must list letters, digits and F1 to F12
    /// without gaps and in SDL's order. SDLK_C is 99 and SDLK_A 97, which gives KeyCode.A + 2. Keys
    /// without an arm become Other.
    /// </summary>
    private static KeyCode KeyOf(SDL_Keycode key) => key switch
    {
        >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z => KeyCode.A + (int)(key - SDL_Keycode.SDLK_A),
        >= SDL_Keycode.SDLK_0 and <= SDL_Keycode.SDLK_9 => KeyCode.D0 + (int)(key - SDL_Keycode.SDLK_0),
        >= SDL_Keycode.SDLK_F1 and <= SDL_Keycode.SDLK_F12 => KeyCode.F1 + (int)(key - SDL_Keycode.SDLK_F1),
        SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER => KeyCode.Enter,
        SDL_Keycode.SDLK_ESCAPE or SDL_Keycode.SDLK_AC_BACK => KeyCode.Escape,
        SDL_Keycode.SDLK_TAB => KeyCode.Tab,
        SDL_Keycode.SDLK_SPACE => KeyCode.Space,
        SDL_Keycode.SDLK_BACKSPACE => KeyCode.Backspace,
        SDL_Keycode.SDLK_DELETE => KeyCode.Delete,
        SDL_Keycode.SDLK_INSERT => KeyCode.Insert,
        SDL_Keycode.SDLK_LEFT => KeyCode.Left,
        SDL_Keycode.SDLK_RIGHT => KeyCode.Right,
        SDL_Keycode.SDLK_UP => KeyCode.Up,
        SDL_Keycode.SDLK_DOWN => KeyCode.Down,
        SDL_Keycode.SDLK_HOME => KeyCode.Home,
        SDL_Keycode.SDLK_END => KeyCode.End,
        SDL_Keycode.SDLK_PAGEUP => KeyCode.PageUp,
        SDL_Keycode.SDLK_PAGEDOWN => KeyCode.PageDown,
        _ => KeyCode.Other,
    };
}
