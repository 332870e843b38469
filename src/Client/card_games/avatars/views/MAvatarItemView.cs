using common.models;
using static common.models.MAvatarModel;

namespace cardGames.views;

/// <summary>The layer of an outfit, an accessory or a trophy.</summary>
public sealed class MAvatarItemView : MAvatarLayer
{
    /// <summary>The type of the layer's items. It decides about the default for an item that doesn't know its own.</summary>
    public ItemType Wears { get; set; } = ItemType.None;

    public void SetData(MavatarItem? avatarItem, GenderType gender, bool onlyDestroy)
    {
        Clear();
        if (!onlyDestroy)
            Load(avatarItem?.ID, avatarItem is { ItemType: > ItemType.Featured } ? avatarItem.ItemType : Wears, gender);
    }
}
