namespace rummy.views;

/// <summary>The HUD of the tile table. It marks the turn on the players' panels, and reminds the player to discard.</summary>
public sealed class TableContentsViewTessora : TableContentsViewRummy51
{
    public HintsView hintsView = null!;

    public override HintsView GetHintsView() => hintsView;

    public override void RefreshViews(bool refreshEverything)
    {
        hintsView.RefreshViews();
        base.RefreshViews(refreshEverything);
    }

    /// <summary>The timers ask the table whose turn it is, so they need that of the new match.</summary>
    public override void RematchRefresh()
    {
        base.RematchRefresh();
        timerView.Init(table);
    }

    public override void ShowTurnIndicator(bool isClient, bool animateFromOtherState)
    {
        userPlayerView.ShowTurnIndicator(isClient, animateFromOtherState);
        opponentPlayerView.ShowTurnIndicator(!isClient, animateFromOtherState);
    }

    public override void ResetIndicators()
    {
        userPlayerView.IndicatorReset();
        opponentPlayerView.IndicatorReset();
    }

    // Tiles have one look, and the header decides whether the kavrels badge is shown.
    public override void UpdateFullDeckAndShakenObject() { }

    public override void ShowOrHideKavrelsStatus(bool flag) { }
}
