using Engine;

namespace cardGames.views;

/// <summary>The two pages of rules in the contests popup.</summary>
[Element]
public sealed class ContestInfoPopup : Component
{
    public Button m_button = null!;
    public Node group1 = null!;
    public Node group2 = null!;

    public void Button_Clicked()
    {
        group2.Active = group1.Active;
        group1.Active = !group2.Active;
        m_button.Caption = group1.Active ? "Next" : "Previous";
    }
}
