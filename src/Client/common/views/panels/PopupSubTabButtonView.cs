using Engine;

namespace common;

/// <summary>A tab within a tab: only the chosen one shows its plate.</summary>
[Element]
public sealed class PopupSubTabButtonView : Component
{
    private const int Chosen = 101, Others = 100;

    private int index;

    public Canvas m_canvas = null!;
    public Visual m_tab_graphic = null!;
    public Text tabText = null!;

    protected override void OnStarted()
    {
        index = Node.Index;
        if (index == 0)
            OnClick();
    }

    public void OnClick()
    {
        Show(Chosen, 1);
        UnselectSiblings();
    }

    public void UnselectSiblings() => Node.Parent!.AllBelow<PopupSubTabButtonView>().Where((_, at) => at != index).Each(tab => tab.Unselect());

    public void Unselect() => Show(Others, 0);

    public void SetText(string text) => tabText.Content = text;

    private void Show(int order, float opacity) => (m_canvas.Order, m_tab_graphic.Opacity) = (order, opacity);
}
