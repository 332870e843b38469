using System.Numerics;
using Engine;

namespace cardGames.views;

/// <summary>A bubble that takes a size for one message, and its former size again when it has closed.</summary>
[Element]
public sealed class TextBubbleView : Component
{
    public Text m_SpeechBubbleText = null!;
    public Node m_bubbleTransform = null!;

    private Action? m_onChatBubbleOpened;
    private Action? m_onChatBubbleClosed;
    private Vector2 m_lastBubbleSize;

    public void SetMessageData(string messageText, float width, float height)
    {
        m_lastBubbleSize = m_bubbleTransform.Size;
        m_bubbleTransform.Size = new(width, height);
        SetMessageText(messageText);
    }

    public void SetMessageText(string messageText) => m_SpeechBubbleText.Content = messageText;

    /// <summary>Replaces the listener before it.</summary>
    public void AddChatBubbleOpenListener(Action callback) => m_onChatBubbleOpened = callback;

    public void RemoveChatBubbleOpenListener() => m_onChatBubbleOpened = null;

    /// <summary>Replaces the listener before it.</summary>
    public void AddChatBubbleCloseListener(Action callback) => m_onChatBubbleClosed = callback;

    public void RemoveChatBubbleCloseListener() => m_onChatBubbleClosed = null;

    public void InvokeChatBubbleOpened() => Host.Raise(m_onChatBubbleOpened);

    public void InvokeChatBubbleClosed()
    {
        ResetBubbleSize();
        Host.Raise(m_onChatBubbleClosed);
    }

    public void ResetBubbleSize()
    {
        if (m_lastBubbleSize != Vector2.Zero)
            m_bubbleTransform.Size = m_lastBubbleSize;
    }
}
