using cardGames;
using common;
using LocalServer;
using rummy;
using rummy.comm;
using rummy.controllers;
using rummy.views;

namespace Client.Tests;

/// <summary>The testers' popups change the table on both sides of the wire.</summary>
public sealed class TableCheatTests : ContractEndRun
{
    [Fact]
    public void EveryPresetAndEverySceneIsAcceptedAndShown()
    {
        Sit("contract-51");
        Assert.Equal(44, CheatPresets.All.Count);
        foreach (var preset in CheatPresets.All)
        {
            Controller.SendContractSetUserCardsCommand(preset.cheatData);
            World.Run(.1);
            Assert.Equal((preset.name, GameController.ReplaceTilesChars(preset.cheatData.Split('\n')[0]), null), (preset.name, Hand, LiveMatch.Message));
            Assert.Null(Game.DifferenceFromServer());
        }
        for (var scene = 1; scene <= GameController.HitTheWallScene; scene++)
        {
            Controller.SendContractSetRoundCommand(scene);
            World.Run(.1);
            Assert.Equal((null, null), (LiveMatch.Message, Game.DifferenceFromServer()));
        }
    }

    [Fact]
    public void ATypedPositionCanBeSortedAndPlayedToItsEnd()
    {
        Sit("contract-51");
        Type(@"KR\nKRKR");
        Assert.Equal("Illegal card KC", LiveMatch.Message);
        PopupManager.Instance.RemoveAllPopups();
        World.Run(.5);

        Type(@"2Y9R3Y9B4Y9Y\nAR*J\nKRKBKGKY 6G7G8G\n\n40\nQR");
        Play("draw, sort, go-out");

        World.RunUntil(() => Countdown != "");
        Assert.Equal(("36 | Cards | +25 | Going out | 61", 61), (Read(Reveal.overlay.Node)[..33], OnServer.Score));
    }

    [Theory]
    [InlineData("Win the round", EndAs.Win)]
    [InlineData("Lose the round", EndAs.Lose)]
    [InlineData("Lose by this gap", EndAs.Lose)]
    public void AMatchEndsAsTheTesterWants(string button, EndAs expected)
    {
        Sit("contract-51", TestTables.ClassicSingleRound);
        Press(RummyPopupManager.Instance.ShowCheatPopup, button);
        AssertMatchEndsAs(expected);
    }

    [Theory]
    [InlineData("Win the round", "X4")]
    [InlineData("Hit the wall", "X5")]
    public void ACheatThatWasShownAndThenRefusedIsTakenBack(string button, string code)
    {
        Sit("contract-51");
        World.Faults.Add(Fault.Damage(Target.FromClient(code)));
        Press(RummyPopupManager.Instance.ShowCheatPopup_ModeC, button);
        World.Run(1);
        Assert.Null(Game.DifferenceFromServer());
    }

    [Fact]
    public void NothingIsSentOutOfTurnOrWithAWrongGap()
    {
        Sit("contract-51");
        Controller.SendDebugEndRoundWithGapCommand(win: true, scoreGap: 201);
        World.Run(.5);
        Assert.Equal("point gap can be between 1 and 200 points only", LiveMatch.Message);
        World.Run(2);
        Play("draw-discard", seconds: .3);
        Controller.SendDebugRummy51Command(win: true);
        Assert.Equal(("you can only cheat during your normal play turn", 26), (LiveMatch.Message, Hand.Length));
    }

    [Fact]
    public void TheQAPanelChangesTheFacesOnTheTable()
    {
        Sit("contract-51");
        Press(RummyPopupManager.Instance.ShowTableQA, "AltFaces");
        Game.Press("CloseButton");
        World.Run(1);
        Assert.All(View.HandView.Pieces, piece => Assert.StartsWith("card-four-", piece.GetSpriteForShine()));
    }

    [Fact]
    public void TheQAPanelSetsTheGamesPlayedAndLeadsBackToTheTable()
    {
        Sit("contract-51");
        var table = View;
        RummyPopupManager.Instance.ShowTableQA();
        var panel = (RummyQA)PopupManager.Instance.GetOpenPopup!;
        panel.gamePlayed.Text = "7";

        panel.SetGamesPlayed();

        World.RunUntil(() => TableAnimationsViewRummy51.Instance is { } again && again != table && Hand != "", gameSeconds: 60);
        Assert.InRange(((rummy.models.RummyUser)rummy.models.RummyModelManager.Instance.GetUser()!).GetGamesPlayedInThisApp(), 7, 8);
    }

    [Fact]
    public void AGinCheatBringsTheCardsThatWinTheMatch()
    {
        using var match = new LiveMatch("pickup-discard", TestTables.Regular) { Plays = false };
        match.RunToOwnTurn();
        match.Plays = true;
        match.World.RunUntil(() => LiveMatch.Model!.State is rummy.models.RummyGameState.PlayerTurnDraw, gameSeconds: 60);

        // The cheat also gives him the points that this round must add to.
        match.MustAgree = false;
        Controller.SendDebugEndRoundCommand((int)BaseCheatCommand.EndRoundResult.WinGameGin);

        match.World.RunUntil(() => Controller.EndedAs == EndAs.Win, gameSeconds: 60);
        Assert.Equal(1, match.OnServer.Round);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void OnlyATesterFindsTheCheatsInTheDeveloperPanel(bool isTester)
    {
        var host = World.Join(configure: platform => platform with { IsTester = isTester }).Host;
        var panel = host.Templates.Open<DevModePanel>(host.Root);
        panel.Toggle();
        World.Step();
        Assert.Equal(isTester, Read(panel.Node).Contains("cheats"));
    }

    private void Press(Action showPopup, string button)
    {
        showPopup();
        World.Run(.7);
        Game.Press(button);
    }

    private void Type(string position)
    {
        Press(() =>
        {
            RummyPopupManager.Instance.ShowCheatPopup_ModeC();
            ((Rummy51CheatMenuPopup)PopupManager.Instance.GetOpenPopup!).setCardsData.Text = position;
        }, "Deal");
        World.Run(1);
    }
}
