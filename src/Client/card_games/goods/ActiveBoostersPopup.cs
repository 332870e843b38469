using common;
using Engine;

namespace cardGames.views.popups;

/// <summary>The list of the player's boosters. No feature gives boosters yet, so its rows are empty places.</summary>
public class ActiveBoostersPopup : PopupBase
{
    private const int Rows = 15;

    public Node m_content = null!;
    public Template m_boosterRow = null!;

    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        // It is shown again after its info popup.
        while (m_content.Children.Count < Rows)
            m_boosterRow.Open(m_content);
    }

    public void BUTTON_InfoClicked() => CardGamesPopupManager.Instance.ShowActiveBoostersInfoPopup(AddMode.ShowAndKeep, close_delegate: null);

    public override void CloseButtonClicked() => Leave();
}
