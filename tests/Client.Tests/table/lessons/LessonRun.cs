using Engine;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>A lesson at the real table against the real server.</summary>
public abstract class LessonRun : IDisposable
{
    protected TestWorld World { get; } = new(seed: 5);
    protected TestGame Game { get; private set; } = null!;
    protected HeadlessHost Host => Game.Host;
    protected LocalServer.MatchView OnServer => Game.MatchOnServer()!;

    protected static GameController Controller => GameController.Instance;
    protected static TutorialController Lesson => Controller.ginTutorialController!;
    protected static BaseTableAnimationView View => BaseTableAnimationView.Instance!;
    protected static RummyTable Table => Controller.currentTable!;
    protected static string Hand => Rummy51SelectedCardController.GetCardViewListString(View.HandView.Pieces);

    public void Dispose()
    {
        World.Dispose();
        GC.SuppressFinalize(this);
    }

    protected void Begin(string name, HeadlessHost? host = null)
    {
        World.Backend.Get<Tables>().OpponentChats = false;
        Game = SampleLesson.Named(name).Begin(World, host: host);
    }

    /// <summary>Follows the lesson until the step with this index can be done.</summary>
    protected void PlayUpTo(int index)
    {
        var robot = TableRobot.Add<LessonRobot>();
        robot.ThinkingTime = 0;
        robot.StopsAt = _ => Lesson.TutorialTable.GetCurrentStep >= index;
        World.RunUntil(() => Lesson.PlayableStep != null && Lesson.TutorialTable.GetCurrentStep >= index && View.IsAtRest && Host.Input.Pointer.Pressed == null, gameSeconds: 60);
        robot.Node.DestroyNow();
        World.Run(.1);
    }

    /// <summary>Shows that the table is open: an ordinary robot gets to the end of the player's next turn.</summary>
    protected void AssertCanPlayOn()
    {
        Assert.False(Controller.IsInTutorial);
        TableRobot robot = View switch
        {
            TableAnimationsViewTessora => TableRobot.Add<TileRobot>(),
            TableAnimationsViewRummy51 => TableRobot.Add<ContractRobot>(),
            _ => TableRobot.Add<GinRobot>(),
        };
        World.RunUntil(() => Table.IsPlayerTurn && !Controller.IsInReconnect, gameSeconds: 30);
        Assert.True(View.HandView.allowMeldDetection);
        World.RunUntil(() => Table.IsOpponentTurn || Table.State >= RummyGameState.EndRound, gameSeconds: 30);
        robot.Node.DestroyNow();
    }
}
