using cardGames.models;
using static common.models.MAvatarModel;

namespace cardGames;

// Items that the player has won or unlocked and not looked at yet.
public sealed partial class MAvatarController
{
    private static CardGamesStateController State => CardGamesStateController.Instance;

    public void NewInventoryItemsArrived(IEnumerable<int> inventoryIds)
    {
        foreach (var inventoryId in inventoryIds.Select(id => id.ToString()))
        {
            ModelManager.Instance.Inventory.AddItem(inventoryId);
            if (!Catalogue.InventoryItems.TryGetValue(inventoryId, out var items) || PlayersAvatar is not { } avatar)
                continue;
            foreach (var item in items)
            {
                if (State.AddNewAvatarItemId(item.ID, item.ItemType))
                    avatar.NewItemCount++;
            }
            avatar.FireOnModelChangedEvent(false);
        }
    }

    /// <summary>Puts a trophy on the player. Other items are only worn by the player's own choice.</summary>
    /// <param name="itemId">An inventory id.</param>
    public void WearItem(int itemId)
    {
        var item = Catalogue.GetItemByID(Catalogue.GetClientIdFromItemId(itemId));
        if (item?.ItemType != ItemType.Trophy || PlayersAvatar is not { } avatar)
            return;
        avatar.Trophy = item;
        SavePlayersAvatar(avatar);
    }

    /// <summary>Marks the unlocked items of the player's own gender as new; unisex ones are not marked.</summary>
    public void UserLeveledUp(int oldLevel, int newLevel)
    {
        if (PlayersAvatar is not { } avatar)
            return;
        var unlocked = Catalogue.AllAvatarData.Values.Where(item => item.MinLevel > oldLevel && item.MinLevel <= newLevel);
        foreach (var item in unlocked.Where(item => item.ID != "" && item.Gender == avatar.Gender).ToArray())
        {
            if (!State.AddNewAvatarItemId(item.ID, item.ItemType))
                continue;
            avatar.NewItemCount++;
            avatar.FireOnModelChangedEvent(false);
        }
    }

    /// <summary>Returns the stored entries, each a type letter and an item id, and sets the player's count of new items.</summary>
    public HashSet<string> GetNewAvatarItemIds()
    {
        var entries = State.GetNewAvatarItemIdsWithPrefix();
        PlayersAvatar?.NewItemCount = entries.Count;
        return entries;
    }

    /// <param name="entries">What <see cref="GetNewAvatarItemIds"/> returned; null reads the stored ones.</param>
    /// <returns>Item ids without their letter.</returns>
    public HashSet<string> GetNewAvatarItemIdsForCategory(ItemType category, IEnumerable<string>? entries = null) =>
    [
        .. (entries ?? State.GetNewAvatarItemIdsWithPrefix())
            .Where(entry => entry != "" && AvatarCatalogueParser.TypeOf(entry[..1]) == category)
            .Select(entry => entry[1..]),
    ];
}
