using common.utils;
using Engine;
using rummy.models;

namespace rummy.views;

/// <summary>The header of the tile table. Its plate makes way for the title of a round's end.</summary>
public sealed class TessoraHeaderView : HeaderView
{
    private const double SlideTime = .2;

    /// <summary>What slides away; the menu stays in reach.</summary>
    public Node panelTransform = null!;

    /// <summary>The multiplier's badge with its divider.</summary>
    public Node KavrelsTooltip = null!;

    private Tween? slide;

    public override void ShowPanel(bool show)
    {
        slide?.Cancel();
        slide = panelTransform.MoveYTo(show ? 0 : -panelTransform.Height, SlideTime);
    }

    public override void UpdateRoundTargetText(RummySitAndGoMatch rummyMatch)
    {
        targetPanel.Active = rummyMatch.WinType is WinType.Points or WinType.Both;
        roundTargetText.Content = $"{rummyMatch.Target}<size=90%>Pt.</size>";
        KavrelsTooltip.Active = rummyMatch.IsKavrelsMatch;
    }

    public override void UpdateRoundNumber(RummySitAndGoMatch rummyMatch)
    {
        if (Store.GetTable()?.GetRoundNumber() is not { } round)
            return;
        var hasLastRound = rummyMatch.WinType != WinType.Points;
        roundNumberText.Content = hasLastRound ? $"{Math.Min(round, rummyMatch.NumOfRounds)}/{rummyMatch.NumOfRounds}" : $"{round}";
        roundNumberText.Color = rummyMatch.IsFinalRound(round) ? lastRoundColor : roundColor;
    }

    public override void SetEntry(RummySitAndGoMatch rummyMatch) => roundBetText.Content = FormatUtils.FormatBuyIn(rummyMatch.Buy_in);
}
