namespace common;

/// <summary>The drawing orders of what lies above the screens. They count in the whole window: what has the higher one is seen and takes the pointer.</summary>
public static class Depths
{
    /// <summary>The usual overlay, such as the welcome or the end of a match. Popups open above it.</summary>
    public const int Overlay = 20000;

    public const int Popup = 29000;

    /// <summary>An overlay that pays coins: the box into which they fly is lifted above it.</summary>
    public const int Prize = LiftedBox - 1;

    /// <summary>The boxes of coins and gems while something flies into them, unless their template names another order.</summary>
    public const int LiftedBox = OverlayOverPopups - 1;

    /// <summary>An overlay that is opened from a popup and covers it, such as coins in flight.</summary>
    public const int OverlayOverPopups = 32000;

    /// <summary>A popup that no overlay may cover, such as the report of a lost connection.</summary>
    public const int Notice = 32001;

    public const int Waiting = 32500;
}
