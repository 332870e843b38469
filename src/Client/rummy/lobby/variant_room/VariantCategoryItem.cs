using common.ims;
using common.ims.model;
using common.ims.views;
using Engine;

namespace cardGames.views;

/// <summary>One row of the variant room's list. Without data it only fills the list up.</summary>
[Element]
public sealed class VariantCategoryItem : Component
{
    private IMSInteractionZone? m_iZone;

    public Node m_selectedItem = null!;
    public IMSBannerView_v2 Banner = null!;

    /// <summary>Is seen until the banner covers it.</summary>
    public Text caption = null!;

    /// <param name="index">The zone's place among the banners of its location.</param>
    public void SetData(IMSInteractionZone iZone, int index, string title)
    {
        var room = VariantRoomController.Instance;
        room.OnSelectedItem += DisableItem;
        AtEnd(() => room.OnSelectedItem -= DisableItem);
        m_iZone = iZone;
        Node.Name = iZone.Id;
        caption.Content = title;
        Banner.Location = iZone.Location;
        Banner.Index = index;
        Banner.Node.Active = true;
    }

    public void Button_SelectItem()
    {
        if (m_iZone == null || Banner.Model == null)
            return;
        if (!VariantRoomController.Instance.FireInvokeForItem(m_iZone.ChildIds[0]))
            IMSController.Instance.ExecuteAction(m_iZone);
        m_selectedItem.Active = true;
    }

    public void DisableItem() => m_selectedItem.Active = false;
}
