using Engine;

namespace common;

/// <summary>A bubble with an explanation, on one side of its button.</summary>
[Element]
public sealed class InfoBubble : Component
{
    public Text m_description = null!;

    public void SetData(string description) => m_description.Content = description;
}
