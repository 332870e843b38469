using System.Numerics;
using System.Text.Json.Nodes;
using cardGames.comm;
using common.ims.model;
using common.utils;
using Engine;
using static common.ims.model.GoodsListType;

namespace common.views;

/// <summary>Explains every good of a bundle, in the middle of the screen. A click beside it or the back key closes it.</summary>
/// <remarks>It also takes presses and drags, so that they don't reach a button or a list on which its grid lies.</remarks>
[Element]
public class GoodsTooltipView : Component, IPress, IDrag, IClick
{
    private const int MostGoodsWithoutScrolling = 6;
    private const float RoomForArrows = 100;

    private static readonly GoodsListType[] UsualOrder =
        [Packs, Vouchers, Items, Decks, FakeGoods, AdditionalCoins, RemoveAds, TopicalPoints, LootBoxes, TopicalHearts, MiniGameGems, MiniGameTickets];

    private bool isLoadingTexts;

    public Node m_bg = null!;
    public Grid m_container = null!;
    public Template m_row = null!;
    public ScrollView m_scrollRect = null!;
    public Node m_arrowUp = null!;
    public Node m_arrowDown = null!;

    /// <param name="sprites">The pictures that the texts can name; with none they keep those of their template.</param>
    /// <param name="goodsListTypeList">The order of the kinds. Coins never get a row.</param>
    public void Init(IMSGoodsList iMSGoodsList, string[]? sprites, IEnumerable<GoodsListType>? goodsListTypeList)
    {
        Node.Active = true;
        Resize(iMSGoodsList.CountOfGoods);
        MoveToMiddleOfScreen();
        m_container.Node.Children.ToArray().Each(row => row.DestroyNow());
        foreach (var kind in (goodsListTypeList ?? UsualOrder).Where(kind => kind != CoinsGood))
        {
            for (var index = 0; index < iMSGoodsList.CountOf(kind); index++)
                m_row.Open<TooltipGoodsItem>(m_container.Node).SetData(iMSGoodsList, kind, sprites, index);
        }
        m_scrollRect.Position = default;
        m_arrowUp.Active = false;
        m_arrowDown.Active = m_scrollRect.Vertical;
        if (iMSGoodsList.HasNonCoinsItems && LocalDataController.instance.TooltipGoodsData.Count == 0)
            LoadTexts();
    }

    public void HideToolTip() => Node.Active = false;

    /// <param name="position">From 0 at the top to 1 at the bottom.</param>
    public virtual void OnScroll(Vector2 position)
    {
        if (!m_scrollRect.Vertical)
            return;
        m_arrowDown.Active = position.Y < .7f;
        if (m_arrowDown.Active)
            m_arrowUp.Active = position.Y > .4f;
    }

    protected override void OnCreated()
    {
        m_scrollRect.Scrolled += OnScroll;
        this.CloseWithBackKey(() => Node.Active, HideToolTip);
    }

    void IClick.OnPointerClick(PointerEvent e)
    {
        if (!m_bg.CanvasBounds.Contains(e.Position.X, e.Position.Y))
            HideToolTip();
    }

    private void Resize(int goods)
    {
        m_bg.Size = goods switch
        {
            0 => m_bg.Size,
            1 => new(578, 263),
            2 => new(1073, 273),
            <= 4 => new(1073, 408),
            _ => new(1073, 603),
        };
        m_container.Columns = goods == 1 ? 1 : 2;
        m_scrollRect.Vertical = goods > MostGoodsWithoutScrolling;
        var rows = (goods + 1) / 2;
        m_scrollRect.Node.Height = m_scrollRect.Vertical ? m_bg.Height - 2 * RoomForArrows : rows * m_container.Cell.Y;
    }

    /// <summary>Also undoes the scale of what it hangs on, such as a small banner.</summary>
    private void MoveToMiddleOfScreen()
    {
        var scale = Vector2.Distance(Node.Parent!.ToCanvas(Vector2.UnitX), Node.Parent.ToCanvas(Vector2.Zero));
        if (scale > 0)
            Node.Scale = new(1 / scale);
        Node.CanvasPosition = Host.Root.Size / 2;
    }

    /// <summary>One download serves all rows. After a failure they keep their loading signs, and the next opening tries again.</summary>
    private void LoadTexts()
    {
        if (isLoadingTexts)
            return;
        isLoadingTexts = true;
        RemoteAssetManager.instance.LoadJSON("GoodsData.json", OnTextsLoaded, CahceRefreshInterval.EveryDay, owner: this);
    }

    private void OnTextsLoaded(bool success, JsonNode? json)
    {
        isLoadingTexts = false;
        if (!success)
            return;
        LocalDataController.instance.UpdateTooltipGoodData(CardGamesCommManager.Parser.ParseGoodsData(json));
        m_container.Node.AllBelow<TooltipGoodsItem>().ToArray().Each(row => row.SetCorrectGoodsData());
    }
}
