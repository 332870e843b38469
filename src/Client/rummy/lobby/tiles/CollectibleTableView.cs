using cardGames.collectibles.controllers;
using cardGames.views;
using common.collectibles;
using common.models;
using Engine;
using rummy.models;

namespace rummy.views;

/// <summary>The badge of the packs that a table gives: one for each rarity, and how many are certain, or "?" for a chance.</summary>
[Element]
public sealed class CollectibleTableView : Component
{
    private const int MostRarities = 4;

    public Node m_cardsHolder = null!;
    public Template pack = null!;
    public Text m_packNumber = null!;
    public KavrelsBoostView m_kavrelsBoost = null!;
    public Node m_rarityMania = null!;

    /// <summary>-1 while the badge shows no packs.</summary>
    public int numberOfGuaranteedPacks { get; private set; } = -1;

    /// <summary>What the album gives at this table; null if nothing, or if the album has ended or is not open to the player.</summary>
    public static CollectiblesConfigModelDefliterEdition? GetDefilter(RummySitAndGoMatch match)
    {
        var albums = CardGamesCollectiblesController.Instance;
        var model = albums.Basecontroller.collectiblesModel;
        if (!albums.IsLiveAlbumOpenToUser || (model.albums is [var album, ..] && album.isAlbumEnded()))
            return null;
        return model.LobbyconfigFilter.Find(entry => LevelsUtils.IsMatchInFilter(match, entry.TableFilterData as RummyTableFilterData));
    }

    public bool ShouldShowPacks(RummySitAndGoMatch match) => GetDefilter(match) != null;

    /// <returns>True if the table gives packs.</returns>
    public bool UpdateDisplay(RummySitAndGoMatch match)
    {
        var entry = GetDefilter(match);
        if (entry == null)
            HideIndication();
        else
            SetPacksView(entry, match.IsLocked());
        return entry != null;
    }

    public void SetPacksView(CollectiblesConfigModelDefliterEdition config, bool isLocked)
    {
        HideIndication();
        foreach (var rarity in config.Rarity.Order().Take(MostRarities))
            pack.Open(m_cardsHolder).Get<Picture>()!.Art = ArtOf(rarity, config.HasCardsBonus);
        numberOfGuaranteedPacks = config.NumberOfGuaranteedPacks;
        m_packNumber.Content = numberOfGuaranteedPacks < 1 ? "?" : $"{numberOfGuaranteedPacks}";
        m_kavrelsBoost.SetActiveBoost(config.HasKavrelsBoost || config.HasWildBoost ? config.RarityBoostType : 0);
        m_rarityMania.Active = config.RarityMania > 0;
        Node.GetOrAdd<Group>().Grey = isLocked ? 1 : 0;
    }

    public void HideIndication()
    {
        while (m_cardsHolder.Children.Count > 0)
            m_cardsHolder.Children[^1].DestroyNow();
        numberOfGuaranteedPacks = -1;
        m_packNumber.Content = "";
        m_kavrelsBoost.Node.Active = m_rarityMania.Active = false;
    }

    public void SetVisualToHideOnTablePopup() => Node.Destroy();

    private static string ArtOf(int rarity, bool hasBonus)
    {
        if (rarity > CollectibleCardView.WildCardRarities)
            return WildHeaderDisplayData.ArtOf(Math.Min(rarity - CollectibleCardView.WildCardRarities, WildHeaderDisplayData.Count) - 1);
        // A pack of the lowest rarity has no picture of its own with bonus cards.
        return $"album-pack-{Math.Clamp(rarity, 1, 6)}{(hasBonus && rarity > 1 ? "-boom" : "")}";
    }
}
