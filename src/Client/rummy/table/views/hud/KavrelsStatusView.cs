/*
 * Shows a multiplier badge at kavrels tables and, on a click, a tooltip with the details.
 * UpdateMultiplier decides visibility through Show and then fills the badge, while
 * KavrelsButtonClicked fetches the data anew for the tooltip. The tooltip remembers whose turn it
 * opened in and hides itself once the current player differs.
 */
using cardGames.models;
using cardGames.views;
using common;
using Engine;
using rummy.controllers;
using rummy.models;

namespace rummy.views;

/// <summary>The badge at a kavrels table: the multiplier that the match would have if it ended now.</summary>
[Element]
public sealed class KavrelsStatusView : Component
{
    public Node m_kavrels_status_button = null!;
    public GoldKavrelView m_kavrels_multiplier_view = null!;
    public IngameKavrelsTooltip m_kavrels_status_tool_tip = null!;

    private static RummyModelManager Store => RummyModelManager.Instance;

    /// <summary>At other tables the badge stays hidden. Either way the tooltip closes.</summary>
    public void Show(bool flag)
    {
        m_kavrels_status_tool_tip.Hide();
        m_kavrels_status_button.Active = flag && Store.GetActiveMatch()?.Match is SingleMatch { IsKavrelsMatch: true };
    }

    public void UpdateMultiplier()
    {
        Show(true);
        // Show has just decided whether this is a kavrels match, so the node's state serves as the
        // answer.
        if (!m_kavrels_status_button.Active)
            return;
        var data = Store.GetKavrelsDataInGame();
        // A tie counts as gold: 40 points against 40 passes the comparison.
        m_kavrels_multiplier_view.Init(data.MultiplierForGap, gold: data.PlayersPoints >= data.OpponentsPoints, useSmallFont: false);
    }

    public void KavrelsButtonClicked() => m_kavrels_status_tool_tip.Show(Store.GetKavrelsDataInGame());
}

/// <summary>Lies over the table, so it leaves when the turn passes on.</summary>
public sealed class IngameKavrelsTooltip : TapAwayNote
{
    private int? turnOf;

    public Node noKavrels = null!;
    public KavrelsAwardingSummaryTooltipView kavrelsTooltipView = null!;
    public Text cost = null!;

    public void Show(KavrelsDataContainer? kavrelsData)
    {
        Open();
        // Must be taken at each opening, or OnUpdate would compare with an older turn and close
        // the tooltip at once.
        turnOf = CurrentPlayer;
        // Missing data and a match without multiplier both lead to the noKavrels node.
        var hasData = kavrelsData is { IsMultiplierMatch: true };
        noKavrels.Active = !hasData;
        kavrelsTooltipView.Node.Active = hasData;
        if (!hasData)
            return;
        kavrelsTooltipView.Setup(kavrelsData!, avatarsData: null);
        // For another kind of match the cost text keeps its earlier content.
        if (RummyModelManager.Instance.GetActiveMatch()?.Match is RummySitAndGoMatch match)
            cost.Content = MatchCost.Write(match, GameController.Instance.UsedVoucher);
    }

    public void ResetData() => kavrelsTooltipView.ResetData();

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (turnOf != CurrentPlayer)
            Hide();
    }

    private static int? CurrentPlayer => RummyModelManager.Instance.GetTable()?.CurrentPlayer;
}
