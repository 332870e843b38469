using Engine;

namespace common;

/// <summary>One of the tabs of a popup. The first of a row is chosen at the start, later the one that was tapped last.</summary>
[Element]
public sealed class PopupTabButtonView : Component
{
    private const int Chosen = 101, Others = 100;

    private int index;

    public Canvas m_canvas = null!;
    public Picture m_tab_graphic = null!;
    public Text tabText = null!;

    [Names(ContentKind.Picture)]
    public string selectedSprite = "tab-chosen";

    [Names(ContentKind.Picture)]
    public string unselectedSprite = "tab";

    public float selectedTopOffset;
    public float selectedBottomOffset;
    public float unselectedTopOffset;
    public float unselectedBottomOffset;

    protected override void OnStarted()
    {
        index = Node.Index;
        if (index == 0)
            OnClick();
    }

    public void OnClick()
    {
        Show(Chosen, selectedSprite, selectedTopOffset, selectedBottomOffset);
        UnselectSiblings();
    }

    public void UnselectSiblings() => Node.Parent!.AllBelow<PopupTabButtonView>().Where((_, at) => at != index).Each(tab => tab.Unselect());

    public void Unselect() => Show(Others, unselectedSprite, unselectedTopOffset, unselectedBottomOffset);

    public void SetText(string text) => tabText.Content = text;

    private void Show(int order, string sprite, float top, float bottom)
    {
        m_canvas.Order = order;
        m_tab_graphic.Art = sprite;
        tabText.Node.SetTop(top);
        tabText.Node.SetBottom(bottom);
    }
}
