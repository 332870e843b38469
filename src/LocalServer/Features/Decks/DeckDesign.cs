using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>A deck of cards that must be owned. Its files lie in the content host's folder "Decks".</summary>
public sealed record DeckDesign(string Id, string Name)
{
    public static DeckDesign Orchard { get; } = new("21", "Orchard");

    public static DeckDesign Seaside { get; } = new("22", "Seaside");

    public static DeckDesign Midnight { get; } = new("23", "Midnight");

    public static IReadOnlyList<DeckDesign> All { get; } = [Orchard, Seaside, Midnight];

    public string Bundle => Stem + ".bundle";

    public string View => Stem + "-view.svg";

    public string Back => Stem + "-back.svg";

    private string Stem => "Decks/" + Name.ToLowerInvariant();

    /// <summary>Returns null for a built-in or unknown deck.</summary>
    public static DeckDesign? Find(string id) => All.FirstOrDefault(design => design.Id == id);

    /// <summary>Returns the record of a deck as goods lists, the inventory and the login have it. A built-in deck has only its id.</summary>
    public static JsonObject Describe(string id)
    {
        var record = new JsonObject { ["gTe"] = "CD", ["id"] = id };
        if (Find(id) is not { } design)
            return record;
        record["cDNe"] = design.Name;
        record["cDASs"] = new JsonObject
        {
            ["bue"] = design.Bundle,
            ["iny"] = design.View,
            ["gVw"] = design.View,
            ["tie"] = design.Stem + "-title.svg",
            ["cDOBSe"] = design.Back,
        };
        return record;
    }
}
