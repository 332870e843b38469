/*
 * Reads the id of an item from the text field and has the controller add or remove it; other text
 * leaves the panel open.
 */
using Engine;

namespace cardGames.views.popups;

/// <summary>Gives and takes items of the wardrobe.</summary>
public sealed class QAAdminPanelPopup_Avatar : QAAdminPanelTab
{
    public TextField itemID_input = null!;

    public void AddItem_Clicked() => CloseAnd(itemID_input, Admin.AddAvatarItem);

    public void RemoveItem_Clicked() => CloseAnd(itemID_input, Admin.RemoveAvatarItem);
}
