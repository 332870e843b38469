using cardGames.ims;
using cardGames.models.contests;
using cardGames.views;
using common.ims.model;
using common.models;
using Engine;

namespace common.ims.views;

/// <summary>The base of the messages that offer tables to play. A subclass fills the tables in, and calls <see cref="ButtonClicked"/> from their buttons.</summary>
public class IMSOpenTablePopup : IMSPopup
{
    private const int LongestHat = 3;

    /// <summary>The vouchers of each table that has some, in the tables' order.</summary>
    protected List<VouchersGroup> m_vouchers { get; } = [];

    /// <summary>The view of each of <see cref="m_vouchers"/>.</summary>
    protected List<Node> m_voucherGOs { get; } = [];

    protected bool m_useSmallVoucher { get; set; }

    protected bool m_forQuestOpenTable { get; set; }

    /// <summary>
    /// For a component that is added to another message popup whose content is built. It fills the tables only: the close button,
    /// the countdown and the impression stay with that popup.
    /// </summary>
    public void SetData(IMSInteractionZone zone, CommonUser? user, bool forQuestOpenTable)
    {
        m_iZone = zone;
        m_user = user;
        m_forQuestOpenTable = forQuestOpenTable;
        FillTables();
    }

    public virtual void UpdateVouchers()
    {
        if (!this.IsAlive())
            return;
        foreach (var (view, group) in m_voucherGOs.Zip(m_vouchers).Where(pair => pair.First.IsAlive()))
        {
            view.Get<VoucherView>()?.SetData(group, fromLobby: false);
            view.Active = group.Count > 0;
        }
    }

    /// <param name="index">The table's place among those offered.</param>
    public void ButtonClicked(int index)
    {
        // The quest's own screen may have been closed without a choice.
        if (!m_forQuestOpenTable)
            Zone.QuestTableGraphic = "";
        IMSController.Instance.ExecuteAction(Zone, index);
    }

    /// <summary>Puts a contest's hat over one to three neighbouring tables, in the part named after them: "2", or "1-3".</summary>
    /// <param name="index">The first of these tables, counted from 0.</param>
    public void PutCorrectHat(int index, int contestLength, Contest contest)
    {
        if (contestLength is >= 1 and <= LongestHat && CardGamesIMSInjectorFactory.Instance.ContestHat(contestLength) is { } hat)
            PutHat(hat, contestLength == 1 ? $"{index + 1}" : $"{index + 1}-{index + contestLength}", contest);
    }

    public void PutHat(Template template, string range, Contest contest)
    {
        if (Node.Find(range) is not { } place)
            return;
        place.Active = true;
        foreach (var child in place.Children)
            child.Active = false;
        var hat = template.Open(place);
        hat.Position = default;
        hat.GetBelow<ContestHatView>()?.InitAndLink(contest);
    }

    protected override void InstantiateTemplate()
    {
        base.InstantiateTemplate();
        FillTables();
    }

    protected virtual void FillTables() { }
}
