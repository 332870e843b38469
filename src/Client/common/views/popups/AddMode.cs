namespace common;

/// <summary>What becomes of the shown popup when another one is added.</summary>
public enum AddMode
{
    ShowAndRemove = 0,

    /// <summary>It comes back when the new one has closed.</summary>
    ShowAndKeep = 1,

    /// <summary>It stays, and the new one waits until everything before it has gone.</summary>
    DontShowIfPopupShown = 2,
}

/// <summary>How a popup of the shop or of a message was opened.</summary>
public enum OpenType { OTHER = 0, ACTION = 1, EVENT = 2 }

public delegate void PopupClosedDelegate();
