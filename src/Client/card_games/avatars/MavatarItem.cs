namespace common.models;

/// <summary>One thing to wear from the avatar catalogue.</summary>
public sealed record MavatarItem(string ID)
{
    /// <summary>Its place in the avatar store.</summary>
    public int StoreOrder { get; init; }

    public int MinLevel { get; init; }

    /// <summary>The server's id of an item that must be owned; free items have none.</summary>
    public string? InventoryID { get; init; } = "";

    public bool Featured { get; init; }

    public bool Animated { get; init; }

    /// <summary>How likely a bot wears this item if it must be owned. The list of chances can come later than the item.</summary>
    public float BotRandomPercentage { get; set; }

    public MAvatarModel.GenderType Gender { get; init; }

    public MAvatarModel.ItemType ItemType { get; init; }

    public string? TemplateName { get; init; }

    /// <summary>The bundle that has the template.</summary>
    public string? BundleName { get; init; }

    public override string ToString() => $"[MavatarItem: Id={ID},ItemType={ItemType},InventoryID={InventoryID},BundleName={BundleName}]";
}
