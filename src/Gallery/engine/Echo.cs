/*
 * Puts a text into Words and switches its node off while that text is empty.
 */
using Engine;

namespace Gallery;

/// <summary>Repeats what is written.</summary>
[Element]
public sealed class Echo : Component
{
    public Text Words { get; set; } = null!;

    public void Say(string text)
    {
        Words.Content = text;
        Node.Active = text != "";
    }
}
