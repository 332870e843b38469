using cardGames.models;
using common.utils;
using static common.models.MAvatarModel;

namespace common.models;

/// <summary>The avatar catalogue: what there is to wear, and picks by chance for new players and bots.</summary>
public sealed class MAvatarData
{
    private readonly Dictionary<(ItemType, GenderType), List<MavatarItem>> categories = [];
    private readonly Random random = Engine.Host.Current.Random;

    public Dictionary<string, MavatarItem> AllAvatarData { get; } = [];

    /// <summary>The items that come with each inventory id.</summary>
    public Dictionary<string, List<MavatarItem>> InventoryItems { get; } = [];

    /// <summary>The lists with such items, one for each gender that fits. Costumes fit everybody.</summary>
    public List<List<MavatarItem>> GetItemCategories(ItemType type, GenderType gender) => (type, gender) switch
    {
        (ItemType.Costume, _) => [Category(type, GenderType.Unisex)],
        (ItemType.None or ItemType.Featured, _) => [],
        (_, GenderType.Male or GenderType.Female) => [Category(type, gender)],
        _ => [Category(type, GenderType.Male), Category(type, GenderType.Female)],
    };

    /// <summary>An id that is there already stays as it is.</summary>
    public void AddItemToModel(MavatarItem item)
    {
        if (!AllAvatarData.TryAdd(item.ID, item))
            return;
        GetItemCategories(item.ItemType, item.Gender).Each(category => category.Add(item));
        if (item.InventoryID.IsNullOrEmpty())
            return;
        if (!InventoryItems.TryGetValue(item.InventoryID, out var owned))
            InventoryItems[item.InventoryID] = owned = [];
        owned.Add(item);
    }

    public void RemoveItemFromModel(MavatarItem item)
    {
        AllAvatarData.Remove(item.ID);
        GetItemCategories(item.ItemType, item.Gender).Each(category => category.RemoveAll(other => other.ID == item.ID));
        if (item.InventoryID.IsNullOrEmpty() || !InventoryItems.TryGetValue(item.InventoryID, out var owned))
            return;
        owned.RemoveAll(other => other.ID == item.ID);
        if (owned.Count == 0)
            InventoryItems.Remove(item.InventoryID);
    }

    /// <returns>Null for a type that nobody wears.</returns>
    public MavatarItem? GetRandomItem(GenderType gender, ItemType type, bool isBot, int botLevel) =>
        GetItemCategories(type, gender) is { Count: > 0 } fitting ? GetRandomItemFromList(fitting[random.Next(fitting.Count)], isBot, botLevel) : null;

    /// <summary>For a player, something that is free or owned and open at the player's level.</summary>
    public MavatarItem GetRandomItemFromList(List<MavatarItem> list, bool isBot, int botLevel)
    {
        if (list.Count == 0)
            return new("");
        if (isBot)
            return GetRandomBotItemFromList(list, botLevel);
        var start = random.Next(list.Count);
        var store = ModelManager.Instance;
        var level = store.GetUser()?.GetLevel() ?? 1;
        if (list.Skip(start).Concat(list.Take(start)).FirstOrDefault(item => level >= item.MinLevel
            && (item.InventoryID.IsNullOrEmpty() || store.Inventory.HasItem(item.InventoryID))) is { } found)
            return found;
        LoggerController.Write("Could not find random item!. Using first in the list");
        return list[0];
    }

    /// <summary>One throw of the dice decides about all items that must be owned; then come the free ones.</summary>
    public MavatarItem GetRandomBotItemFromList(List<MavatarItem> list, int botLevel)
    {
        var items = list.Where(item => botLevel >= item.MinLevel).ToList();
        random.Shuffle(items);
        var chance = random.Next(100);
        return items.Find(item => item.InventoryID != "" && chance < item.BotRandomPercentage)
            ?? items.Find(item => item.InventoryID == "")
            ?? new("");
    }

    public MavatarItem? GetItemByID(string? id) => id == null ? null : AllAvatarData.GetValueOrDefault(id);

    /// <summary>The catalogue's id of the first item with this inventory id.</summary>
    public string? GetClientIdFromItemId(int inventoryId) => InventoryItems.GetValueOrDefault(inventoryId.ToString())?[0].ID;

    private List<MavatarItem> Category(ItemType type, GenderType gender)
    {
        if (!categories.TryGetValue((type, gender), out var items))
            categories[(type, gender)] = items = [];
        return items;
    }
}
