using Engine;

namespace common.models;

/// <summary>The items that the player owns, by their ids on the server.</summary>
public sealed class ItemsInventory
{
    private readonly HashSet<string> m_itemIds = [];

    public event Action? OnInventoryUpdate;

    public IReadOnlySet<string> ItemIds => m_itemIds;

    public bool HasItem(string id) => m_itemIds.Contains(id);

    public void AddItem(string id)
    {
        if (!m_itemIds.Add(id))
            return;
        Host.Current.Raise(OnInventoryUpdate);
        LoggerController.Write($"Item {id} added to user inventory");
    }
}
