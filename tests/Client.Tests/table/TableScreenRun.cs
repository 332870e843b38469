using System.Text.RegularExpressions;
using Engine;
using Gallery.table;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>The real Gin screen at a table whose model the test changes.</summary>
public abstract class TableScreenRun : IDisposable
{
    protected TableScreenRun()
    {
        Game = World.Join(SamplePlayer.Device);
        Game.LogIn();
        Game.LoadWardrobe();
    }

    protected TestWorld World { get; } = new();
    protected TestGame Game { get; }
    protected SampleTable Table { get; private set; } = null!;
    protected RummyTable Model => Table.Model;
    protected TableView Screen => Table.Screen;
    protected BaseTableContentsView Hud => Screen.TableContentsView;
    protected TimerView Timer => (TimerView)Hud.timerView;

    public void Dispose()
    {
        World.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>The texts that can be seen below a node, without their tags.</summary>
    protected static string Read(Node node) =>
        string.Join(" | ", node.AllBelow<Text>(onlyActive: true).Where(text => text.Node.IsActive).Select(text => Regex.Replace(text.Content, "<.*?>", "")));

    protected void Open(RummyGameState state, float secondsLeft = 21, RummySitAndGoMatch? match = null, int timeBank = -1)
    {
        Table = new(Game.Host.Root, match, timeBank);
        World.Step();
        Table.Refresh(state is RummyGameState.PlayerPass or RummyGameState.OppoPass ? GameState.Pass : GameState.Play, state, secondsLeft);
    }
}
