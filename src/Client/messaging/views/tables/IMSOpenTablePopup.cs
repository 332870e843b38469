using cardGames.views;
using common.ims.model;
using common.models;
using Engine;
using rummy.controllers;

namespace common.ims.views;

/// <summary>A message that offers tables. The game's subclass knows what a table is, and fills them in <see cref="FillTables"/>.</summary>
public abstract class IMSOpenTablePopup : IMSPopup
{
    /// <summary>The vouchers of each table that has some, in the order of <see cref="m_voucherGOs"/>.</summary>
    protected List<VouchersGroup> m_vouchers { get; } = [];

    protected List<VoucherView> m_voucherGOs { get; } = [];

    protected bool m_useSmallVoucher { get; set; }

    protected bool m_forQuestOpenTable { get; private set; }

    /// <summary>
    /// For a component that is added to another message popup whose content is built. It fills the tables only: the close button,
    /// the countdown and the impression stay with that popup.
    /// </summary>
    public void SetData(IMSInteractionZone iZone, CommonUser? user, bool forQuestOpenTable)
    {
        m_iZone = iZone;
        m_user = user;
        m_forQuestOpenTable = forQuestOpenTable;
        FillTables();
    }

    public virtual void UpdateVouchers()
    {
        foreach (var (view, group) in m_voucherGOs.Zip(m_vouchers).Where(shown => shown.First.IsAlive()))
        {
            view.SetData(group, fromLobby: false);
            view.Node.Active = group.Count > 0;
        }
    }

    /// <param name="index">The table's place in the zone's content.</param>
    public void ButtonClicked(int index)
    {
        if (m_forQuestOpenTable && Zone.QuestTableGraphic != "")
        {
            BaseAsyncSceneLoader.Instance.isComingFromTheNewGameScenario = true;
            TableGraphicsLoader.Instance.OverideTableGraphic = Zone.QuestTableGraphic;
        }
        IMSController.Instance.ExecuteAction(Zone, index);
    }

    protected override void InstantiateTemplate()
    {
        base.InstantiateTemplate();
        FillTables();
    }

    protected abstract void FillTables();
}
