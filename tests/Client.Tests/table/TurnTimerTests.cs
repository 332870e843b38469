/*
 * Checks the clock of a turn, its alert sound and the time bank that runs when the turn is used
 * up. Open shows a table in a given state. The tests then change Model, restart the timer through
 * Hud where a turn passes, and let World run or stall before they read Timer and the sounds.
 */
using common;
using Engine;
using rummy.controllers;
using static rummy.models.RummyGameState;

namespace Client.Tests;

public sealed class TurnTimerTests : TableScreenRun
{
    private bool IsAlertHeard => Game.Host.Sound.Sounds.Any(sound => sound.Clip.Name.Contains("time-is-short"));

    /// <summary>
    /// The alert starts at a quarter of the turn but no earlier than ten seconds before its end: 30
    /// / 4 = 7.5, while 60 / 4 = 15 is cut to 10.
    /// </summary>
    [Theory]
    [InlineData(30, 7.5)]
    [InlineData(60, 10)]
    public void TheAlertSoundsInTheLastQuarterForAtMostTenSeconds(int turn, double alertAt)
    {
        Open(PlayerTurnDraw);
        Model.Total_time_on_timer = turn;
        Hud.RestartTurnTimer(isClient: true);
        // The sound is checked a tenth of a second before its moment and a tenth after it.
        World.Run(turn - alertAt - .1);
        Assert.False(IsAlertHeard);
        World.Run(.2);
        Assert.True(IsAlertHeard);
        Model.State = OppoTurnDraw;
        Hud.RestartTurnTimer(isClient: false);
        World.Run(.5);
        Assert.Equal((false, 0), (IsAlertHeard, Timer.Along));
    }

    [Fact]
    public void AnAlertEndsWithItsTableAndTheNextTableHasItsOwn()
    {
        Open(PlayerTurnDraw, secondsLeft: 5);
        Screen.Node.DestroyNow();
        World.Step();
        Assert.False(IsAlertHeard);
        Open(PlayerTurnDraw, secondsLeft: 5);
        Assert.True(IsAlertHeard);
    }

    [Fact]
    public void TheFirstTurnIsShorterByTheDeal()
    {
        Open(PlayerTurnDraw);
        Model.State = Deal;
        World.Run(3.2);
        GameController.Instance.HandlePassOwnershipAndStartGame();
        // The deal has used 3.2 of the 30 seconds. The full bar stands for the other 26.8, so it
        // is half empty after 13.4.
        World.Run(26.8 / 2);
        Assert.Equal(.5, Timer.filledImageTimer.Left, .005);
    }

    /// <summary>The server's clock runs on, for instance while the player drags the window.</summary>
    [Fact]
    public void AStallCountsForTheTurnAndForTheBank()
    {
        Open(PlayerTurnDraw, secondsLeft: 21, timeBank: 60);
        // One frame of six seconds leaves 15 of the 30 seconds, half the bar.
        World.Step(6);
        Assert.Equal(.5, Timer.filledImageTimer.Left, .01);
        // This passes the end of the turn by .1 seconds, which the bank pays. With the 20 below,
        // 60 - 20.1 leaves 39.9, shown as 39.
        World.Step(15.1);
        World.Step();
        World.Step(20);
        Assert.Equal("39", Timer.globalTimerCountdown.Content);
    }

    [Theory]
    [InlineData(60, "60 Time's running out! the game will end and you'll lose your bet, 30 Make your move to stay in the game, 15 Make your move or you'll lose the game")]
    [InlineData(40, "40 Time's running out! the game will end and you'll lose your bet, 12 Make your move or you'll lose the game")]
    public void TheTimeBankWarnsItsOwner(int bank, string expected)
    {
        var warnings = new List<string>();
        // The moment when the last second of the turn and then the bank are used up, so each
        // warning is listed with what the bank still holds. It is taken before Open starts the
        // clock.
        var end = Game.Host.Time.Game + 1 + bank;
        ToastManager.ToastOpen += () => warnings.Add($"{end - Game.Host.Time.Game:0} {ToastManager.Instance.Node.GetBelow<Text>()!.Content}");
        Open(PlayerTurnDraw, secondsLeft: 1, timeBank: bank);
        World.Run(bank + 3);
        Assert.Equal(expected, string.Join(", ", warnings));
    }

    [Fact]
    public void WhatIsLeftOfABankIsKeptForItsOwnersNextUse()
    {
        // With no time left in the turn the bank runs at once. After 4 + 6.5 seconds it shows 49,
        // so going from draw to discard doesn't refill it, and the player gets no warning about
        // the opponent's bank.
        Open(OppoTurnDraw, secondsLeft: 0, timeBank: 60);
        World.Run(4);
        Model.State = OppoTurnDiscard;
        World.Run(6.5);
        Assert.Equal(("49", false), (Timer.globalTimerCountdown.Content, ToastManager.Instance.IsToastShown));
        Model.State = PlayerTurnDraw;
        Hud.RestartTurnTimer(isClient: true);
        World.Run(1);
        // The opponent has seat 0 on the server.
        Assert.Equal([49, 60], Model.GlobalTimers.Select(seconds => (int)seconds));
        Assert.Equal((0, 0), (Timer.globalTimerPlate.Opacity, Timer.globalTimerBloodOrb.Opacity));
    }
}
