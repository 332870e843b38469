/*
 * Drives the end screen's sequence around the piggy: its clip, the announcement popup after it,
 * and the moment the player gets control back. The constructor logs in and puts a finished sample
 * match on an otherwise empty scene; each test then shows a win and steps the clock while it
 * watches the header's animator. The piggy comes from the simulated server's bank, so a test sets
 * the bank up before it shows the screen.
 */
using System.Numerics;
using cardGames;
using cardGames.models;
using cardGames.piggy.controllers;
using cardGames.piggy.views;
using cardGames.views.popups;
using common;
using common.utils;
using Engine;
using Gallery.rewards;
using Gallery.table;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>The piggy on the end screen, at a table that no server plays.</summary>
public sealed class PiggyPhaseTests : IDisposable
{
    private readonly TestWorld world = new();
    private readonly TestGame game;
    private readonly SampleTable table;

    public PiggyPhaseTests()
    {
        game = world.Join(SamplePlayer.Device);
        game.LogInWithPiggy();
        table = new(game.Host.Scenes.Open("Table", SceneContent.From(_ => { })).Root, SampleEnd.PlainMatch());
        // Puts the table into the finished state before a test shows the end screen on its model.
        table.Refresh(GameState.GameOver, RummyGameState.EndGame);
    }

    private static ModularEndGameOverlay Screen => SampleEnd.Screen;

    /// <summary>
    /// The sequence hands over by activating these controls, so this tells whether it has run to
    /// its end.
    /// </summary>
    private static bool HasControl => Screen.EndGameUserControls.Node.Active;

    private static string? Clip => Screen.m_piggyHeaderView.Animator.State;

    public void Dispose() => world.Dispose();

    // The announcement holds the sequence until it is closed, so one advance too many would give control back too early.
    [Theory]
    [InlineData("filling", "Deposit")]
    [InlineData("full", "Reject")]
    [InlineData("answer during the clip", "Deposit")]
    [InlineData("failed fetch", "Deposit")]
    [InlineData("fallen asleep", null)]
    [InlineData("dropped", null)]
    public void ThePhaseEndsOnceWithOrWithoutAClip(string piggy, string? clip)
    {
        var bank = world.Backend.Get<PiggyBank>();
        bank.Filling = piggy == "full" ? 100 : null;
        bank.FallsAsleep = piggy == "fallen asleep";
        bank.FetchFails = piggy == "failed fetch";
        // Makes the announcement due. It opens after the piggy's phase and so marks the end of
        // that phase for the loop below.
        CardGamesStateController.Instance.SetShouldShowPiggyUnlocked();
        new SampleEnd(EndAs.Win).Show(table.Model);
        world.Run(.5);
        // Clears what has opened with the screen, so that the loop does not stop at another popup.
        PopupManager.Instance.RemovePopups();
        if (piggy == "dropped")
            PiggyController.Instance.LockResetPiggyOnChangeUser();

        Playback? played = null;
        for (var step = 0; step < 300 && !PopupManager.Instance.IsPopupShown; step++)
        {
            world.Step(.1);
            // The first clip is kept. Its Playback is read again after the loop to see how far it
            // ran.
            if (played != null || Clip is not ("Deposit" or "Reject"))
                continue;
            played = Screen.m_piggyHeaderView.Animator.Current;
            Assert.True(Screen.m_headerBlocker.Active);
            // A full piggy arrives while the deposit clip plays; the running clip must go on to
            // its end and not be exchanged for "Reject".
            if (piggy == "answer during the clip")
                game.FetchPiggy(bank => bank.Filling = 100);
        }
        world.Run(2);
        // A clip that was played must have reached 1.5 seconds. Without one, null == 1.5 is false,
        // which matches clip != null.
        Assert.Equal((clip, clip != null), (played?.Clip.Name, played?.Time == 1.5));
        Assert.Equal(piggy == "dropped" ? 1 : 0, game.Host.TakeErrors().Count);
        // The announcement is still open, so control here would mean that the sequence had
        // advanced once too often.
        Assert.False(HasControl || Screen.m_headerBlocker.Active);

        Assert.IsType<PiggyUnlockedPopup>(PopupManager.Instance.GetOpenPopup).ButtonClicked();
        world.RunUntil(() => HasControl);
        Assert.False(CardGamesStateController.Instance.GetShouldShowPiggyUnlocked());
    }

    [Fact]
    public void TheFrameOfWhoeverUsesKeysStaysAroundThePiggy()
    {
        new SampleEnd(EndAs.Win).Show(table.Model);
        var piggy = Screen.m_piggyHeaderView.Node;
        // Tab moves the selection on until it reaches the piggy; 50 presses bound the search.
        for (var presses = 0; presses < 50 && game.Host.Input.Selected != piggy; presses++)
        {
            world.Step(.1);
            game.Host.PressKey(KeyCode.Tab);
        }
        world.RunUntil(() => Clip == "Deposit");
        // Measures in the middle of the clip, when the frame has to be around the pig as it is
        // drawn at that moment.
        world.Run(.7);
        var frame = piggy.AllBelow<Shape>().Single(shape => shape.Node.Name == "KeyFrameRound").Node;
        var pig = piggy.GetBelow<PiggyFigure>()!.Node;
        Assert.InRange(Vector2.Distance(frame.Middle, pig.Middle), 0, 10);
        // ToCanvas of the size gives the far corner, so the frame must reach further right than
        // the pig.
        Assert.True(frame.ToCanvas(frame.Size).X > pig.ToCanvas(pig.Size).X);
    }

    [Fact]
    public void AfterASkipTheClipAdvancesNothingAndThePiggyCanBeBought()
    {
        new SampleEnd(EndAs.Win).Show(table.Model);
        world.RunUntil(() => Clip == "Deposit");
        // An open popup holds the sequence at its unlock phase.
        var message = PopupManager.Instance.ShowMessagePopup("Wait", AddMode.ShowAndRemove);
        EndGameController.Instance.SkipAnimations();
        world.Run(2);
        // The skip has ended the deposit clip, but the popup still holds the unlock phase. If the
        // clip's end advanced the sequence as well, control would be back already.
        Assert.Equal(("Filling", false), (Clip, HasControl));
        PopupManager.Instance.HidePopup(message);
        world.RunUntil(() => HasControl);

        game.Press("Piggy");
        var popup = (PiggyPopup)PopupManager.Instance.GetOpenPopup!;
        game.Press("BreakButton");
        game.Press("Pay");
        world.RunUntil(() => popup.closeButton.Active);
        // Gives the displayed amounts time to reach the final balance before both are compared
        // with the user's coins.
        world.Run(1);
        var coins = ModelManager.Instance.GetUser()!.GetCoins();
        Assert.Equal((coins, FormatUtils.FormatBalance(coins)), (Screen.header.balanceCoinTextbox.Amount, popup.coinBox.m_amount.Content));
    }
}
