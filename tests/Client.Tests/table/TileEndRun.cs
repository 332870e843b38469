using LocalServer;
using rummy.controllers;
using rummy.views;

namespace Client.Tests;

/// <summary>What the tests of a tile round's end look at, and the moves that lead there in the prepared deals.</summary>
public abstract class TileEndRun : TileTableRun
{
    protected const string Hunt = "draw, go-out";
    protected const string Opening = "draw, meld KCKDKH, meld 6H7H8H, discard QC";

    protected static GameController Controller => GameController.Instance;

    protected static TessoraLoserCardView Reveal => (TessoraLoserCardView)TableView.Instance!.LoserCardView!;

    protected static TessoraHeaderView Header => (TessoraHeaderView)TableView.Instance!.HeaderView;

    protected static TessoraMultipleTimerView Timers => (TessoraMultipleTimerView)View.tableContentsView.timerView;

    protected static string? Clip => Reveal.animator.State;

    protected Tables Tables => World.Backend.Get<Tables>();

    protected static bool IsSeen(TessoraTimerView timer) => timer.timerHolder.IsActive && timer.canvasGroup.Opacity == 1;

    /// <summary>Nothing of the last round is left, header and timer are back, and the player can move.</summary>
    protected void AssertRoundPlays()
    {
        RunToOwnTurn();
        World.Run(.5);
        Assert.Equal(("", "Game State", 0, true), (Read(Reveal.Node), Clip, Header.panelTransform.Y, IsSeen(Timers.playerTimer)));
        Assert.InRange(Timers.playerTimer.filledImageTimer.Left, .5, .999);
        Assert.All(Tiles.AllTiles, tile => Assert.Equal(TableGraphicsLoader.Instance.CardModelToSprite(tile.CardModel!), tile.Visual.face.Art));
        AssertAgreesWithServer();
        Play("draw", seconds: 1);
        Assert.True(OnServer.HasDrawn);
    }

    protected void AssertNextRoundPlays()
    {
        Tables.Prepare("contract-hunt");
        World.RunUntil(() => Table.GetRoundNumber() == 2, gameSeconds: 60);
        World.Run(.4);
        var hud = View.tableContentsView;
        Assert.False(hud.userPlayerView.avatarGlow.Node.Active || hud.opponentPlayerView.avatarGlow.Node.Active, "Nobody's turn has begun.");
        AssertRoundPlays();
    }

    protected void Refresh(bool isFull = false)
    {
        Controller.ReconnectForRefresh(isFull);
        World.RunUntil(() => !Controller.IsInReconnect);
    }
}
