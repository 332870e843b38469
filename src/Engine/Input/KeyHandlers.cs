using SkiaSharp;

namespace Engine;

/// <summary>Takes keys that are pressed while its node or one below is selected.</summary>
public interface IKeys
{
    /// <summary>True uses the key up; else it goes to the next node above, and at last does what it does everywhere.</summary>
    bool OnKeyDown(KeyPress key);
}

/// <summary>Takes what is typed while its node is selected.</summary>
public interface ITextInput
{
    /// <summary>Where the text goes on, in the node's own coordinates: input methods show their choices beside it.</summary>
    SKRect Caret { get; }

    void OnTextTyped(string text);

    /// <summary>What an input method would write so far, and the part of it that is being chosen. It is not typed yet; an empty text takes it away.</summary>
    void OnTextComposed(string text, int start, int length);
}

/// <summary>A node with it is selected by a press and by Tab.</summary>
public interface ISelectable
{
    /// <summary>False for what only code selects, or while it can't be used.</summary>
    bool CanBeSelected => true;

    void OnSelected() { }

    /// <summary>Also called when the node is switched off or destroyed.</summary>
    void OnDeselected() { }
}

/// <summary>Enter and Space on the selected node.</summary>
public interface ISubmit
{
    void OnSubmit();
}
