using common.models;
using Engine;
using static common.models.MAvatarModel;

namespace cardGames.views;

/// <summary>Shows one item on a dummy, or the sign for wearing nothing.</summary>
public sealed class ACManikinItem : ACItem
{
    private const float ArtSize = 256;

    /// <summary>In seconds: a picture that hasn't come by then is asked for again, because its request may have been lost. Further pauses are longer.</summary>
    private const double AsksAgainAfter = 5;

    private Engine.Timer? nextTry;
    private int triesAgain;

    public Node m_positionPlaceholder = null!;
    public Picture m_head = null!;
    public Picture m_body = null!;
    public Node m_noneIndication = null!;
    public MAvatarHairView m_hairView = null!;
    public MAvatarItemView m_accessoryView = null!;
    public MAvatarItemView m_outfitView = null!;
    public MAvatarItemView m_trophyView = null!;
    public MAvatarCostumeView m_costumeView = null!;

    public override void SetData(MavatarItem item)
    {
        base.SetData(item);
        triesAgain = 0;
        Show(item);
    }

    private void Show(MavatarItem item)
    {
        var gender = Avatars.TempAvatarModel.Gender;
        var type = item.ID == "" ? ItemType.None : item.ItemType;
        m_noneIndication.Active = type == ItemType.None;
        m_hairView.SetData(item, gender, onlyDestroy: type != ItemType.Hair);
        m_accessoryView.SetData(item, gender, onlyDestroy: type != ItemType.Accessory);
        m_outfitView.SetData(item, gender, onlyDestroy: type != ItemType.Outfit);
        m_trophyView.SetData(item, gender, onlyDestroy: type != ItemType.Trophy);
        m_costumeView.SetData(item, onlyDestroy: type != ItemType.Costume, gender);

        var dummy = gender == GenderType.Male ? "avatar/figure/male" : "avatar/figure/female";
        var look = IsLocked(item) ? "-locked" : "";
        m_head.Art = $"{dummy}-head{look}";
        m_body.Art = $"{dummy}-body{look}";
        m_head.Node.Active = m_body.Node.Active = type is ItemType.Hair or ItemType.Accessory or ItemType.Outfit;
        Crop(type);
        foreach (var animator in m_positionPlaceholder.AllBelow<Animator>())
            animator.Enabled = false;
        nextTry?.Cancel();
        nextTry = type == ItemType.None || ShowsItem() ? null : Delay(AsksAgainAfter + GrowingPause.After(triesAgain), AskAgain, Clock.Real);
    }

    private void AskAgain()
    {
        if (ShowsItem())
            return;
        triesAgain++;
        Show(Item!);
    }

    /// <summary>False also while a default stands in for the item.</summary>
    private bool ShowsItem() => Node.AllBelow<ItemView>().Any(shown => shown.Id == Item!.ID);

    /// <summary>Fills the cell with the rows of the art in which such an item lies.</summary>
    private void Crop(ItemType type)
    {
        var (top, rows) = type switch
        {
            ItemType.Outfit => (112, 144),
            ItemType.Trophy => (30, 185),
            ItemType.Costume => (0, 256),
            _ => (0, 196),
        };
        var scale = m_positionPlaceholder.Parent!.Height / rows;
        m_positionPlaceholder.Size = new(ArtSize * scale);
        m_positionPlaceholder.Y = -top * scale;
    }
}
