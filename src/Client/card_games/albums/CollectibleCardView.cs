using Engine;

namespace cardGames.views;

/// <summary>The picture of a pack outside the album.</summary>
[Element]
public sealed class CollectibleCardView : Component
{
    /// <summary>Rarities above this are those of wild cards.</summary>
    public const int WildCardRarities = 100;

    public Picture m_pack = null!;
    public Node m_cardBoom = null!;
    public Node m_rarityMania = null!;

    /// <summary>Art by rarity, from 1 and from 101.</summary>
    public string[] m_basePacks = [];
    public string[] m_jokerPacks = [];

    public void Init(int rarity, bool hasCardBoom, bool hasRarityMania)
    {
        Node.Active = true;
        var art = rarity > WildCardRarities ? m_jokerPacks.ElementAtOrDefault(rarity - WildCardRarities - 1) : m_basePacks.ElementAtOrDefault(rarity - 1);
        m_pack.Art = art ?? m_pack.Art;
        m_cardBoom.Active = hasCardBoom;
        m_rarityMania.Active = hasRarityMania;
    }
}
