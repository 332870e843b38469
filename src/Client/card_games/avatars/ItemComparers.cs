using common.models;
using static common.models.MAvatarModel;

namespace cardGames.views;

/// <summary>Orders the avatar items of a reward: what changes an avatar most comes first.</summary>
public sealed class CardGamesInventoryItemComparer : IComparer<MavatarItem?>
{
    public int Compare(MavatarItem? first, MavatarItem? second) => RankOf(first).CompareTo(RankOf(second));

    private static int RankOf(MavatarItem? item) => item?.ItemType switch
    {
        ItemType.Costume => 0,
        ItemType.Hair => 1,
        ItemType.Outfit => 2,
        ItemType.Accessory => 3,
        _ => 4,
    };
}

/// <summary>Orders the items of the avatar creator: those that were new when it was made come first, then by level and the store's order.</summary>
public sealed class NewAndLevelComparer : IComparer<MavatarItem?>
{
    private readonly HashSet<string> itemIds = CardGamesStateController.Instance.GetNewAvatarItemIdsWithPrefix();

    public int Compare(MavatarItem? a, MavatarItem? b)
    {
        if (a == null || b == null)
            return (a != null).CompareTo(b != null);
        var order = KeyOf(a).CompareTo(KeyOf(b));
        return Math.Sign(order != 0 ? order : string.CompareOrdinal(a.ID, b.ID));
    }

    private (bool IsKnown, int Level, int Order) KeyOf(MavatarItem item) =>
        (!MAvatarController.Instance.GetNewAvatarItemIdsForCategory(item.ItemType, itemIds).Contains(item.ID), item.MinLevel, item.StoreOrder);
}
