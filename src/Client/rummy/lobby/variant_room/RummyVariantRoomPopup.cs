/*
 * Fills the variant room's list with a row for each zone that offers a table, and opens the first.
 * Init builds the rows, pads the list and ends in SwitchTabs, which parks the offers and selects
 * the first row a frame later. That row then asks VariantRoomController for its offer, or has the
 * zone's action executed if there is none yet.
 */
using System.Numerics;
using cardGames.views;
using cardGames.views.popups;
using common.ims;
using common.ims.model;
using common.utils;
using Engine;
using rummy.comm;
using rummy.models;

namespace rummy.views.popups;

public sealed class RummyVariantRoomPopup : VariantRoomPopup
{
    private const int MIN_TABS = 5;

    /// <summary>
    /// Holds only rows with data. RowCount includes the fillers too, so it can't tell whether there
    /// are offers.
    /// </summary>
    private readonly List<VariantCategoryItem> rows = [];

    public Node m_noDataArrivedMessage = null!;
    public Node m_loader = null!;

    /// <summary>The frame around the offers.</summary>
    public Node m_panel = null!;

    private int RowCount => m_scrollRect.Content.Children.Count;

    /// <summary>Returns the first table of the zone's first child, or null if there is none.</summary>
    public static RummySitAndGoMatch? GetMatchFromiZone(IMSInteractionZone iZone) =>
        iZone.ChildIds is [var childId, ..] && IMSController.Instance.FindIZoneById(childId) is { } child
            ? RummyCommManager.Instance.GetRummyModelParser().ParseOfferedTables(child).FirstOrDefault()
            : null;

    public override void Init()
    {
        base.Init();
        var zones = IMSController.Instance.BannersByLocations.GetValueOrDefault(Location, []);
        // Zones with an order come first; both groups keep the order of the service.
        foreach (var (index, zone) in zones.Index().OrderBy(each => each.Item.Order == 0))
        {
            if (GetMatchFromiZone(zone) is not { } match)
                continue;
            var row = itemTemplate.Open<VariantCategoryItem>(m_scrollRect.Content);
            // The index dates from before the sorting: a zone at place 2 that is listed first
            // still passes 2, its place among the location's banners.
            row.SetData(zone, index, MatchLook.TitleOf(match));
            rows.Add(row);
        }
        while (RowCount < MIN_TABS)
            itemTemplate.Open(m_scrollRect.Content).Get<Button>()!.Reacts = false;
        // Must precede SwitchTabs, which parks the offers in this container.
        VariantRoomController.Instance.SetData(m_contentPlaceholder);
        SwitchTabs();
    }

    /// <summary>Starts anew from the first row.</summary>
    public void SwitchTabs()
    {
        m_arrowUp.Active = false;
        m_arrowDown.Active = RowCount > MAX_VISIBLE_ITEMS;
        VariantRoomController.Instance.ParkOffers();
        m_scrollRect.Node.Active = m_panel.Active = rows.Count > 0;
        m_noDataArrivedMessage.Active = rows.Count == 0;
        m_loader.Active = rows.Count > 0;
        if (rows is [var first, ..])
            InvokingUtils.InvokeNextFrame(first.Button_SelectItem, this);
    }

    public override void OnScroll(Vector2 position)
    {
        // Padding leaves at least five rows, so this means six or more. Five fit in view, and the
        // arrows stay hidden.
        if (RowCount != MIN_TABS)
            base.OnScroll(position);
    }
}
