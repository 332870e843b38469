using Engine;
using rummy.models;
using rummy.views;

namespace Client.Tests;

public sealed class TableHintsTests : ContractTableRun
{
    [Fact]
    public void TheDeckBlinksUntilTheDrawAndThePilePulsesForACardThatFitsNowhere()
    {
        Sit("contract-51");
        var glows = View.deckIndicationsView;
        Assert.Equal(0, glows.blinkImage.Opacity);
        World.RunUntil(() => glows.blinkImage.Opacity > .9f, gameSeconds: 4);

        Play("draw, select 2D");
        Assert.Equal(0, glows.blinkImage.Opacity);
        Assert.True(glows.discardBlinkImage.Opacity > .5f);
        Play("select 2D");
        Assert.Equal(0, glows.discardBlinkImage.Opacity);
    }

    [Fact]
    public void TheDiscardHintComesOnceAfterAPauseThatEveryMoveStartsAnew()
    {
        Sit("contract-51");
        var hints = Host.Templates.Open("DiscardHint", Host.Root).Get<HintsView>()!;
        var pause = HintsView.GetTimerLength();
        hints.TableStateEnter(RummyGameState.PlayerTurnDiscard);
        World.Run(pause - 1);
        hints.RefreshDiscardHintTimer();
        World.Run(pause - 1);
        Assert.False(hints.discardHint.Active);

        World.Run(2);
        Assert.True(hints.discardHint.Active);
        World.Run(6);
        Assert.False(hints.discardHint.Active);

        // As when a lesson ends in the opponent's turn.
        hints.TableStateExit(RummyGameState.PlayerTurnDiscard);
        hints.RefreshDiscardHintTimer();
        World.Run(pause + 1);
        Assert.False(hints.discardHint.Active);
    }

    [Fact]
    public void TheLargeButtonSpinsBetweenSortHuntAndGoingOut()
    {
        Sit("contract-51");
        var buttons = View.tableContentsView.ButtonsView;
        // Otherwise the end of each spin would look at the hand, and offer what that allows.
        View.HandView.AllowMeldDetection(false);
        foreach (var (spin, label) in new (Action, string)[]
        {
            (() => buttons.SetHuntButton(true), "Hunt"),
            (() => buttons.SetHuntButton(false), "Sort"),
            (() => buttons.SetGoingOutButton(true), "Go out"),
            (buttons.ResetHuntSortButton, "Sort"),
        })
        {
            spin();
            World.Run(.5);
            Assert.Equal(label, Read(buttons.Node));
            Assert.True(buttons.Node.GetBelow<Button>(onlyActive: true)!.Reacts);
        }
    }
}
