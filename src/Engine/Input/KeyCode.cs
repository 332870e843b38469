namespace Engine;

/// <summary>Keys that do something; what they write comes as text. Letters and digits have the value of their capital character.</summary>
public enum KeyCode
{
    Other,
    Enter, Escape, Tab, Space, Backspace, Delete, Insert,
    Left, Right, Up, Down, Home, End, PageUp, PageDown,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    D0 = '0', D1, D2, D3, D4, D5, D6, D7, D8, D9,
    A = 'A', B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
}

[Flags]
public enum Modifiers { None, Shift = 1, Control = 2, Alt = 4, Meta = 8 }

public readonly record struct KeyPress(KeyCode Key, Modifiers Modifiers = Modifiers.None, bool IsRepeat = false)
{
    /// <summary>With the key that makes commands such as copy and paste: Control, on a Mac the command key.</summary>
    public bool IsCommand => Modifiers.HasFlag(OperatingSystem.IsMacOS() ? Modifiers.Meta : Modifiers.Control);

    public bool HasShift => Modifiers.HasFlag(Modifiers.Shift);
}
