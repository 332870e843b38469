/*
 * Fills the popup with the tables parsed from the zone and ties each to its place in the template
 * by its index in one list: index 0 belongs to "Item_1", "Button_1" and the first part of a given
 * name. FillTables chooses the container first, because the lookups search in it, then fills the
 * list, and only then the rows, vouchers and badges that read it. Vouchers can be drawn again
 * later, when new ones arrive.
 */
using common;
using common.ims.views;
using common.models;
using Engine;
using rummy.comm;
using rummy.controllers;
using rummy.ims;
using rummy.models;

namespace rummy.views.popups;

/// <summary>Offers the tables of a zone, each in an "Item_N" with its terms, vouchers, badges and a "Button_N" that sits down there.</summary>
public partial class RummyIMSOpenTablePopup : IMSOpenTablePopup
{
    private readonly List<RummySitAndGoMatch> m_rummySitAndGoMatch = [];
    private Node m_openTableContainer = null!;

    protected override void FillTables()
    {
        m_openTableContainer = Node.Find("OT_Rummy") ?? Node;
        m_openTableContainer.Active = true;
        Node.Find("OT_Other")?.Active = false;
        Parts("DummyVoucher").ForEach(dummy => dummy.Visual?.Enabled = false);
        ShowGameLogos();

        m_rummySitAndGoMatch.AddRange(RummyCommManager.Instance.GetRummyModelParser().ParseOfferedTables(Zone));
        var version = Node.ReadVersion(otherwise: 1);
        foreach (var (index, match) in m_rummySitAndGoMatch.Index())
            FillTable(index, match, version);
        // With three tables this starts at index 3, "Item_4", and stops at the first number that
        // is missing, so the template must number its items without gaps.
        for (var spare = m_rummySitAndGoMatch.Count; FindItem(spare) is { } item; spare++)
            item.Active = false;
        ShowVouchers();
        var vouchers = RummyVoucherController.Instance;
        vouchers.OnVouchersAdded += ShowVouchers;
        AtEnd(() => vouchers.OnVouchersAdded -= ShowVouchers);
        ShowAndFollowBadges();
    }

    private List<Node> Parts(string name) => m_openTableContainer.FindDeepChildren(name);

    private Node? FindItem(int index) => m_openTableContainer.Find($"Item_{index + 1}");

    private void ShowGameLogos()
    {
        // The difference of the two App values is the index, 0 for Kavrels, so the logos must
        // stand in the order of that enum.
        var logo = RummyIMSInjectorFactory.Instance.GameLogosOnVariantTables[MultiAppManager.GetApp() - MultiAppManager.App.Kavrels];
        Parts("GameTypeDummy").ForEach(part => part.Get<Picture>()?.Art = logo);
    }

    private void FillTable(int index, RummySitAndGoMatch match, float version)
    {
        var item = FindItem(index);
        // Below version 2 the bets and targets are matched by their position in the whole
        // container; from 2 on they are looked up within the item.
        if (version < 2)
        {
            TableTerms.ShowCoinsForPoints(item, match);
            Parts("BetAmount").ElementAtOrDefault(index).Write(TableTerms.BuyInOf(match));
            Parts("TargetPoints").ElementAtOrDefault(index).Write(TableTerms.TargetOf(match));
        }
        else if (item != null)
        {
            TableTerms.Show(item, match);
            ChooseBetBlock(item, match);
        }
        TableTerms.ShowVariantLogo(Parts("DummyVarient").ElementAtOrDefault(index), match);
        MessageClick.OnClick(m_openTableContainer.Find($"Button_{index + 1}"), () => ButtonClicked(index));
    }

    /// <summary>Only a quest's template has a block of its own for a table that pays for points.</summary>
    private void ChooseBetBlock(Node item, RummySitAndGoMatch match)
    {
        if (m_forQuestOpenTable)
        {
            item.Find("Bet_C4P")?.Active = match.PaysForPoints;
            item.Find("Bet")?.Active = !match.PaysForPoints;
        }
        else if (match is { IsKavrelsMatch: false, PaysForPoints: false })
        {
            // The block is only switched on here; for other matches it stays as the template has
            // it.
            item.Find("Bet")?.Active = true;
        }
    }

    /// <summary>It also runs when new vouchers have come, for the tables that had none.</summary>
    private void ShowVouchers()
    {
        var controller = RummyVoucherController.Instance;
        m_useSmallVoucher = Parts("VoucherPlaceholderSmall").Count > 0;
        var template = m_useSmallVoucher ? controller.SmallVoucherViewWithoutTimer : controller.VoucherViewWithoutTimer;
        foreach (var (holder, match) in Parts(m_useSmallVoucher ? "VoucherPlaceholderSmall" : "VoucherPlaceholder").Zip(m_rummySitAndGoMatch))
        {
            // A holder that got its view in an earlier run is skipped, so a repeated run opens no
            // second one.
            if (m_voucherGOs.Exists(view => view.Parent == holder))
                continue;
            var group = controller.GetVouchersByRummyMatch(match);
            holder.Active = group != null;
            if (group == null)
                continue;
            // Checked before the group is added below, so that a group shared by several tables
            // gets UpdateVouchers subscribed just once.
            if (!m_vouchers.Contains(group))
                Follow(group);
            m_voucherGOs.Add(template.Open(holder));
            m_vouchers.Add(group);
        }
        UpdateVouchers();

        void Follow(VouchersGroup group)
        {
            group.OnVoucherUpdate += UpdateVouchers;
            AtEnd(() => group.OnVoucherUpdate -= UpdateVouchers);
        }
    }
}
