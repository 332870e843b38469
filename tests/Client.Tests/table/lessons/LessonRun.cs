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

    protected void PlayUpTo(int index) => LessonRobot.PlayUpTo(Game, index);

    protected void AssertCanPlayOn()
    {
        Assert.False(Controller.IsInTutorial);
        Assert.True(View.HandView.allowMeldDetection);
        SampleLesson.PlayOn(Game);
    }
}
