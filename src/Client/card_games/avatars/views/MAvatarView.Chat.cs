using Engine;

namespace cardGames.views;

// What an avatar says.
public partial class MAvatarView
{
    public const float SHOW_MESSAGE_TIME = 3;
    public const int NUM_CHARACTERS_LONG_MESSAGE = 19;

    /// <summary>The side of the avatar on which its bubbles appear.</summary>
    public enum MessageDirection { North = 0, South = 1, West = 2, East = 3 }

    public MessageDirection m_messageDirection;
    public Template m_bubbleBigPrefab = null!;
    public Template m_bubbleSmallPrefab = null!;
    public Node m_northBubblePlaceholder = null!;
    public Node m_southBubblePlaceholder = null!;
    public Node m_westBubblePlaceholder = null!;
    public Node m_eastBubblePlaceholder = null!;

    private ChatBubbleView? m_bubble;

    private Node BubblePlaceholder => m_messageDirection switch
    {
        MessageDirection.North => m_northBubblePlaceholder,
        MessageDirection.South => m_southBubblePlaceholder,
        MessageDirection.West => m_westBubblePlaceholder,
        _ => m_eastBubblePlaceholder,
    };

    /// <summary>Shows the message for three seconds, in the place of the one before.</summary>
    /// <param name="overrideOrder">The bubble's drawing order.</param>
    public void ShowChat(string message, int overrideOrder = ChatBubbleView.NoOverride)
    {
        HideChat();
        var template = message.Length > NUM_CHARACTERS_LONG_MESSAGE ? m_bubbleBigPrefab : m_bubbleSmallPrefab;
        var bubble = m_bubble = template.Open<ChatBubbleView>(BubblePlaceholder);
        bubble.Node.Pivot = BubblePlaceholder.Pivot;
        CardGamesSoundsController.Instance.ChatBubble();
        bubble.SetData(message, m_messageDirection, overrideOrder);
        bubble.Delay(SHOW_MESSAGE_TIME, bubble.Node.Destroy);
    }

    public void HideChat()
    {
        if (m_bubble.IsAlive())
            m_bubble.Node.DestroyNow();
        m_bubble = null;
    }
}
