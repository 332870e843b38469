using Engine;

namespace rummy.views;

/// <summary>The button of one mood.</summary>
[Element]
public sealed class TableChatEmoji : Component
{
    public int m_id;

    private Action<int>? m_OnEmojiItemClick;

    public void Init(Action<int>? onEmojiItemClick) => m_OnEmojiItemClick = onEmojiItemClick;

    public void OnClick() => m_OnEmojiItemClick?.Invoke(m_id);
}
