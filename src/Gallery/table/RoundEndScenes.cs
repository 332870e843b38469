/*
 * Shows what appears over a table when a round ends or a player wants to leave.
 * OverlayEndRoundScene has SampleRoundEnd record a knock and lay both hands open, then shows
 * several scores over the same cards. TableChatScene takes one SampleTable through chat, menu and
 * quit popups, while MenuViewScene opens the menu alone, without a table.
 */
using common;
using rummy;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Gallery.table;

/// <summary>Both hands are laid open, and the score is worked out.</summary>
public sealed class OverlayEndRoundScene : SampleTableScene
{
    public override void Build(Stage stage)
    {
        var table = new SampleTable(stage.Root);
        var isOpen = false;
        SampleRoundEnd.Begin(table);
        // Needs the record that Begin has just filled. The callback is the last event in the
        // queue, so the scene is complete only when both hands have been laid out.
        SampleRoundEnd.LayOpen(table, () => isOpen = true);
        stage.IsComplete = () => isOpen;
        // These numbers fit the cards on the table: after the lay-off the player is left with AC
        // and 3S, which make 4, and the knocker with AS, 2C and 5S, which make 8.
        stage.Step("Undercut", () => Score(wins: true, own: 4, other: 8, isUndercut: true));
        stage.Step("Knock", () => Score(wins: false, own: 23, other: 8));
        stage.Step("Gin", () => Score(wins: false, own: 98, other: 0, isGin: true));
        stage.Step("The opponent talks", () => table.Model.GetPlayer(1)!.Chat("", "Good game"));
        stage.Step("Fold", () => SampleRoundEnd.Manager.FoldCards());
    }

    /// <summary>
    /// Passes the numbers on as they are and works nothing out from the cards, so a step can show a
    /// result that the open hands don't give.
    /// </summary>
    private static void Score(bool wins, int own, int other, bool isGin = false, bool isUndercut = false) =>
        RummyPopupManager.Instance.ShowGinEndRound(wins, own, other, isGin, isUndercut, releaseQueue: false);
}

/// <summary>The chat, the menu, and the questions before a quit.</summary>
public sealed class TableChatScene : SampleTableScene
{
    public override void Build(Stage stage)
    {
        var table = new SampleTable(stage.Root);
        table.Refresh(GameState.Play, RummyGameState.PlayerTurnDraw);
        var popups = RummyPopupManager.Instance;
        var menu = table.Screen.HeaderView.menuView;
        stage.Click("ChatButton", "Chat");
        stage.Step("Menu", () => menu.OpenMenuPanel(false));
        stage.Step("A phrase", () =>
        {
            menu.CloseMenuPanel(false);
            ChatController.Instance!.SendTextOrAnimation(24, isAnimation: false);
        });
        stage.Step("Quit", () =>
        {
            menu.m_quitButton.Reacts = true;
            menu.Quit(immediateMenuClose: true);
        });
        // Both callbacks are StayInMatch, here and in the next step, so an answer that runs either
        // of them keeps the player at the table.
        stage.Step("Quit for points", () => popups.ShowC4P_QuitPopup(AddMode.ShowAndRemove, 2500, 1250, menu.StayInMatch, menu.StayInMatch));
        stage.Step("Quit with kavrels", () => popups.ShowKavrelsQuitPopup(AddMode.ShowAndRemove, 7500, menu.StayInMatch, menu.StayInMatch));
    }
}

public sealed class MenuViewScene : SampleTableScene
{
    public override string Ground => "table";

    public override void Build(Stage stage)
    {
        stage.Open(nameof(MenuView));
        stage.Click("MenuButton", "Open");
        stage.Click("CloseMenu", "Close");
    }
}
