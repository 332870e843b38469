using Engine;
using rummy.controllers;

namespace rummy.views;

/// <summary>The HUD of Gin: it adds the deadwood panel and the pass and knock button.</summary>
public sealed class TableContentsViewGIN : BaseTableContentsView
{
    public Node sortButton = null!;
    public Group clientDeadwoodPanel = null!;

    /// <summary>How far below its place the deadwood panel waits for the first deal.</summary>
    public float startingOffsetPositionAmount = 100;

    private float deadwoodPanelPlayTimeY;
    private Tween? deadwoodPanelMotion;

    public PassKnockButtonView? PassKnockButtonView { get; set; }

    public override void StartListeningToTableEvents()
    {
        base.StartListeningToTableEvents();
        PassKnockButtonView?.StartListeningToTableEvents();
    }

    public override void StopListeningToTableEvents()
    {
        base.StopListeningToTableEvents();
        PassKnockButtonView?.StopListeningToTableEvents();
    }

    public override void SetUpTable(bool refreshMAvatar)
    {
        base.SetUpTable(refreshMAvatar);
        PassKnockButtonView?.Refresh();
    }

    public override void HideUIElements()
    {
        deadwoodPanelMotion?.Cancel();
        deadwoodPanelMotion = clientDeadwoodPanel.FadeTo(0, fadeDuration).Then(() =>
        {
            ShowHideDeadWoodPanel(false);
            // It comes back a moment before the next hand has been sorted and counted.
            userPlayerView.deadwoodValue!.Content = "";
        });
        base.HideUIElements();
    }

    public override void ResetSortButton() => SetSortButton(true, 0);

    public override Node GetSortButtonForTutorial() => sortButton;

    public override Group GetSortButtonCanvas() => sortButton.GetOrAdd<Group>();

    public override void SetSortButton(bool state) => sortButton.Active = state;

    public override void AutoSort() => GameController.Instance.ArrangeOptimalHand(null);

    public override void SetDeadwoodPanelInitialPosition()
    {
        deadwoodPanelPlayTimeY = clientDeadwoodPanel.Node.Y;
        clientDeadwoodPanel.Node.Y += startingOffsetPositionAmount;
        ShowHideDeadWoodPanel(false);
    }

    public override void RaiseDeadwoodPanel() => BringDeadwoodPanel(fadeDuration);

    public override void RefreshDeadWoodPanel() => BringDeadwoodPanel(seconds: 0);

    public override void ShowHideDeadWoodPanel(bool show) => clientDeadwoodPanel.Node.Active = show;

    private void BringDeadwoodPanel(float seconds)
    {
        // A fade that is still running would hide the panel at its end.
        deadwoodPanelMotion?.Cancel();
        ShowHideDeadWoodPanel(true);
        clientDeadwoodPanel.Opacity = 1;
        deadwoodPanelMotion = clientDeadwoodPanel.MoveYTo(deadwoodPanelPlayTimeY, seconds, Ease.Sine.InOut);
    }
}
