using Engine;

namespace cardGames.views;

/// <summary>A message beside an avatar, with a tail that points at it.</summary>
[Element]
public sealed class ChatBubbleView : Component
{
    /// <summary>As a drawing order: the bubble is drawn with its avatar.</summary>
    public const int NoOverride = -1000;

    public Text m_message = null!;
    public Node m_bubbleImage = null!;

    public void SetData(string message, MAvatarView.MessageDirection messageDirection, int overrideOrder)
    {
        m_message.Content = message;
        m_bubbleImage.Scale = messageDirection switch
        {
            MAvatarView.MessageDirection.North => new(1, -1),
            MAvatarView.MessageDirection.East => new(-1, 1),
            _ => new(1, 1),
        };
        if (overrideOrder != NoOverride)
            Node.GetOrAdd<Canvas>().Order = overrideOrder;
    }
}
