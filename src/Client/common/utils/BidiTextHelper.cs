using Engine;

namespace common;

/// <summary>Lets names in Hebrew run from right to left. One such character alone is no name.</summary>
public static class BidiTextHelper
{
    /// <summary>Shows a person's name. All names are written here, so that each runs the same way on every screen.</summary>
    public static void WriteName(this Text text, string? name)
    {
        text.Content = name ?? "";
        MakeRTL(text);
    }

    public static void MakeRTL(TextVisual textComponent)
    {
        var text = textComponent is Text label ? label.Content : ((TextEntry)textComponent).Content;
        if (!text.IsNullOrEmpty())
            textComponent.RightToLeft = IsHebrew(text);
    }

    public static void MakeRTL(TextField inputField) => MakeRTL(inputField.Entry);

    /// <summary>For places that can only show characters in the order in which they come.</summary>
    public static string MakeRTL(string? text) => text.IsNullOrEmpty() ? "" : IsHebrew(text) ? string.Concat(text.Reverse()) : text;

    private static bool IsHebrew(string text) => text.Count(ch => ch.IsHebrew()) > 1;
}
