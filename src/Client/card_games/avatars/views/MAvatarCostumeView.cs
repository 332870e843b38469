using common.models;
using Engine;
using static common.models.MAvatarModel;

namespace cardGames.views;

/// <summary>The layer of a costume, which takes the place of the whole person.</summary>
public sealed class MAvatarCostumeView : MAvatarLayer
{
    /// <summary>Where the costume's bust is drawn. Without it the bust stays in this layer.</summary>
    public Node? m_costumeBust;

    /// <param name="onMissing">Is called if the costume can't be had, within this call or later.</param>
    public void SetData(MavatarItem? avatarItem, bool onlyDestroy, GenderType gender, Action? onMissing = null)
    {
        Clear();
        if (!onlyDestroy && avatarItem is { ID: not "" })
            Load(avatarItem.ID, ItemType.Costume, gender, PlaceBust, onMissing);
    }

    private void PlaceBust(Node costume)
    {
        if (m_costumeBust != null && costume.Find("BustHolder") is { } bust)
            MoveTo(m_costumeBust, bust);
    }
}
