/*
 * Turns the JSON entries of a catalogue into MavatarItem records for MAvatarController. ReadItem
 * fills the fields that every item has, and for wearable ones adds the looks, through TypeOf and
 * GenderOf, and the chance for bots. Letters that aren't listed fall back to a default instead of
 * failing.
 */
using System.Text.Json.Nodes;
using common.models;
using common.utils;
using static common.models.MAvatarModel;

namespace cardGames;

/// <summary>Reads the entries of an avatar bundle's catalogue.</summary>
internal static class AvatarCatalogueParser
{
    /// <param name="botChances">Percentages by inventory id.</param>
    public static MavatarItem ReadItem(JsonObject entry, string bundleId, IReadOnlyDictionary<string, int> botChances)
    {
        var item = new MavatarItem(entry.Text("ID"))
        {
            StoreOrder = entry.Int("StoreOrder"),
            MinLevel = entry.Int("MinLevel"),
            InventoryID = entry.Text("InventoryID"),
            TemplateName = entry.Text("Prefab"),
            BundleName = bundleId,
        };
        // Such an item is owned but never worn. It keeps the type Featured, which no category lists.
        if (entry.Text("Type") == "I")
            return item;
        // An item without a listed chance gets 0. If the chances arrive later, TakeBotChances sets
        // them on the items already in the catalogue.
        return item with
        {
            ItemType = TypeOf(entry.Text("Type")),
            Gender = GenderOf(entry.Text("Gender")),
            Animated = entry.Bool("Animated"),
            Featured = entry.Bool("Featured"),
            BotRandomPercentage = botChances.GetValueOrDefault(entry.Text("InventoryID")),
        };
    }

    /// <summary>
    /// The letters aren't all initials: "B" is a trophy and "D" a body. Case counts, so "h" gives
    /// Accessory, not Hair.
    /// </summary>
    public static ItemType TypeOf(string letter) => letter switch
    {
        "H" => ItemType.Hair,
        "O" => ItemType.Outfit,
        "F" => ItemType.Face,
        "B" => ItemType.Trophy,
        "D" => ItemType.Body,
        "C" => ItemType.Costume,
        _ => ItemType.Accessory,
    };

    private static GenderType GenderOf(string letter) => letter switch
    {
        "M" => GenderType.Male,
        "F" => GenderType.Female,
        _ => GenderType.Unisex,
    };
}
