using Engine;

namespace common.collectibles;

/// <summary>Names the pictures that the bundle of an album holds.</summary>
[Element]
public sealed class SetOrCard : Component
{
    public string[] cards = [];
    public string[] sets = [];

    /// <param name="album">Not used: each album has its own list.</param>
    public string? SetData(int album, string setName) => Array.Find(sets, name => name == setName);

    public string? CardData(string cardName) => Array.Find(cards, name => name == cardName);
}
