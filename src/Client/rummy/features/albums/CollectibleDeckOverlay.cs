using cardGames;
using cardGames.views;
using common;
using Engine;

namespace rummy.views.overlays;

/// <summary>Announces a pack that the match brings. The table can be used meanwhile.</summary>
public sealed class CollectibleDeckOverlay : OverlayBase
{
    /// <summary>The pack's rarity once it has been improved.</summary>
    private int m_rarity;

    public CollectibleCardView m_collectibleCardView = null!;
    public Text m_header = null!;

    public void SetData(int rarity, bool hasCardBoom, int rarityManiaBonus)
    {
        m_header.Content = rarity > CollectibleCardView.WildCardRarities ? "NEW WILD CARD" : "You got a new pack";
        m_rarity = rarity + rarityManiaBonus;
        m_collectibleCardView.Init(rarity, hasCardBoom, hasRarityMania: false);
        var sounds = CardGamesSoundsController.Instance;
        if (rarityManiaBonus < 1)
            sounds.PackInGame();
        else
            sounds.RarityManiaPackInGame();
        Node.Get<Animator>()!.SetNumber("PackType", rarityManiaBonus < 1 ? 1 : 2);
    }

    /// <summary>Called by the clip when the pack turns into a better one.</summary>
    public void InitCardViewForRarityMania() => m_collectibleCardView.Init(m_rarity, hasCardBoom: false, hasRarityMania: true);

    /// <summary>Called at the clip's end.</summary>
    public void AnimationDone() => RummyOverlaysManager.Instance.HideOverlay(this);
}
