/*
 * Opens the template of the message below a parent, fills in the text and schedules the
 * destruction of its node.
 */
using Engine;

namespace common;

/// <summary>A short message that goes by itself.</summary>
[Element]
public sealed class AutoMessage : Component
{
    public Text m_message = null!;

    public static void Show(Node parent, string message, float seconds)
    {
        var shown = parent.Host.Templates.Open<AutoMessage>(parent);
        shown.m_message.Content = message;
        shown.Delay(seconds, shown.Node.Destroy, Clock.Real);
    }
}
