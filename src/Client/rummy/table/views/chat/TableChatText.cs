using Engine;

namespace rummy.views;

/// <summary>The button of one phrase.</summary>
[Element]
public sealed class TableChatText : Component
{
    private const int LongPhrase = 18;

    public Text m_text = null!;

    private int m_id;
    private Action<int>? m_OnTextItemClick;

    public void Init(int id, string text, Action<int>? onTextItemClick)
    {
        m_id = id;
        m_OnTextItemClick = onTextItemClick;
        m_text.Content = text;
        m_text.FontSize = text.Length < LongPhrase ? 50 : 40;
        // Only a long phrase may fill two lines.
        m_text.Wrap = text.Length >= LongPhrase;
    }

    public void OnClick() => m_OnTextItemClick?.Invoke(m_id);
}
