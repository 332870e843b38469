using cardGames.models;
using common;
using common.models;
using common.views;
using Engine;

namespace cardGames.views;

/// <summary>A cell that also shows the goods whose pictures are downloaded: avatar items, decks and the items of timed events.</summary>
public sealed class CardGamesGoodsListItemView : GoodsListItemView
{
    public Node downloading = null!;

    /// <summary>The squares that an avatar item and a deck fill.</summary>
    public Node m_itemPlace = null!;
    public Node m_deckPlace = null!;
    public Picture m_topicalItemImage = null!;
    public Text m_topicalItemAmountText = null!;

    protected override void HandleItems()
    {
        // Each item gets a node of its own. One that arrives after the cell was filled anew finds that node destroyed and is dropped.
        Empty(m_itemPlace);
        var place = new Node(m_itemPlace, "Item", node => node.Fill());
        var id = ModelManager.Instance.AvatarData.GetClientIdFromItemId(m_imsGoodsList.InventoryItems[m_itemIndex]);
        downloading.Active = id != null;
        if (id == null)
            return;
        var gender = ModelManager.Instance.GetUser()?.GetMAvatar()?.Gender ?? MAvatarModel.GenderType.Male;
        MAvatarController.Instance.GetPrefabByIDAsync(id, place, gender, OnLoaded, m_shopDisplay);

        void OnLoaded(Node? item)
        {
            if (place.IsAlive())
                downloading.Active = false;
        }
    }

    protected override void HandleDecks()
    {
        Empty(m_deckPlace);
        if (DeckController.Instance.CreateDeckGoodObject(m_imsGoodsList.Decks[m_itemIndex], m_deckPlace) == null)
            LoggerController.Warning("Could not instantiate Deck Good item");
    }

    protected override void HandleTopicalItems()
    {
        m_topicalItemAmountText.Content = $"{m_imsGoodsList.TopicalItems[m_itemIndex].Amount}";
        if (NewTopicalsController.instance.GetLoadedTopicalSprite("LowResolutionIcon") is { } icon)
            m_topicalItemImage.Art = icon;
    }

    private static void Empty(Node place) => place.Children.ToArray().Each(child => child.DestroyNow());
}
