using System.Numerics;
using common;
using Engine;
using rummy.controllers;
using rummy.utils;
using rummy.views;
using static common.BaseAsyncSceneLoader;

namespace Gallery;

/// <summary>
/// Plays as somebody does who wants to see everything: with the pointer alone, he presses what the screen offers, and first what he has
/// pressed least. At a table a robot makes his moves.
/// </summary>
public sealed class Wanderer
{
    /// <summary>The longest step in which a robot's double tap still counts.</summary>
    public const double Step = .05;

    /// <summary>In seconds of game time, on average.</summary>
    private const double Pause = .8;

    /// <summary>Seconds of game time on one screen after which he looks for the way out, and after which he gives up.</summary>
    private const double Curiosity = 60;
    private const double Patience = 300;

    private const double LongestMatch = 1800;

    /// <summary>What would end the player or his program is left to whoever runs the robot.</summary>
    private static readonly string[] avoided = ["DeleteAccount"];

    /// <summary>Parts of the names of the buttons by which a player leaves a screen.</summary>
    private static readonly string[] waysOut = ["Close", "Back", "Continue", "Lobby", "OK", "No", "Collect"];

    private readonly Dictionary<string, int> presses = [];
    private readonly Queue<string> latest = [];
    private readonly TestWorld world;
    private readonly string brand;
    private readonly Random random;
    private TableRobot? robot;
    private object? place;
    private double placeSince;

    public Wanderer(TestWorld world, string device, string brand, Random random)
    {
        this.world = world;
        this.brand = brand;
        this.random = random;
        Device = device;
        Game = world.Launch(device, brand);
    }

    public string Device { get; }

    public TestGame Game { get; private set; }

    /// <summary>The matches that have come to an end screen.</summary>
    public int Matches { get; private set; }

    /// <summary>How often each button was pressed, by its place on the screen.</summary>
    public IReadOnlyDictionary<string, int> Presses => presses;

    public bool IsInLobby => Game.Do(() => Scene == ActiveScene.Lobby && IsFree && !PopupManager.Instance.IsPopupShown && !OverlaysManager.Instance.IsOverlayShown);

    private static ActiveScene Scene => AsyncSceneLoader.Instance.CurrentScene;

    private static bool IsFree => !AsyncSceneLoader.Instance.IsLoading && LobbyController.Instance is { IsLoggingIn: false };

    private static ModularEndGameOverlay? EndScreen => OverlaysManager.Instance.GetActiveOverlay<ModularEndGameOverlay>();

    private double Now => Game.Host.Time.Game;

    /// <summary>Ends the program and starts it again on the same device.</summary>
    public void Restart()
    {
        Game.Dispose();
        robot = null;
        place = null;
        Game = world.Launch(Device, brand);
    }

    /// <summary>Lets a step pass and does what the player does in it.</summary>
    /// <exception cref="TimeoutException">A screen has no way on.</exception>
    public void Go()
    {
        world.Step(Step);
        if (Game.Host.IsEnding)
            Restart();
        else
            Game.Do(Act);
    }

    public override string ToString() => Game.Do(() =>
        $"{Device} is in {Scene} under {PopupManager.Instance.GetOpenPopup?.GetType().Name ?? "no popup"}, {GameController.Instance.currentTable?.State}, and the server has {Game.MatchOnServer()}");

    private void Act()
    {
        NotePlace();
        if (!IsFree || Scene is not (ActiveScene.Lobby or ActiveScene.Game))
            return;
        if (Scene == ActiveScene.Game && EndScreen == null && !PopupManager.Instance.IsPopupShown)
            PlayOn();
        else if (random.NextDouble() < Step / Pause)
            PressSomething();
    }

    private void NotePlace()
    {
        var now = (Scene, PopupManager.Instance.GetOpenPopup, EndScreen, GameController.Instance.currentTable?.State);
        if (!Equals(now, place))
        {
            if (EndScreen != null && place is (_, _, null, _))
                Matches++;
            place = now;
            placeSince = Now;
        }
        var patience = Scene == ActiveScene.Game && EndScreen == null ? LongestMatch : Patience;
        if (Now - placeSince > patience && (Scene != ActiveScene.Lobby || PopupManager.Instance.IsPopupShown || !IsFree))
            throw new TimeoutException($"There is no way on: {this}. He can press {string.Join(", ", Choices().Select(choice => choice.Name))}. He has pressed {string.Join(", ", latest)}.");
    }

    private void PlayOn()
    {
        var isLesson = GameController.Instance.IsInTutorial;
        if (robot.IsAlive() && robot is LessonRobot == isLesson)
            return;
        robot?.Node.DestroyNow();
        robot = TableRobot.AddForTable(isLesson);
    }

    private void PressSomething()
    {
        var choices = Choices();
        if (Now - placeSince > Curiosity && choices.Where(choice => waysOut.Any(choice.Button.Node.Name.Contains)).ToList() is { Count: > 0 } ways)
            choices = ways;
        if (choices.Count == 0 || (Now - placeSince > Curiosity && random.Next(3) == 0))
        {
            // Some screens go on after a press anywhere, or beside what they show.
            Note("anywhere");
            Game.Host.Click(new Vector2(random.NextSingle(), random.NextSingle()) * Game.Host.Root.Size);
            return;
        }
        var fewest = choices.Min(choice => presses.GetValueOrDefault(choice.Name));
        var fresh = choices.Where(choice => presses.GetValueOrDefault(choice.Name) <= fewest + 1).ToList();
        var (name, button) = fresh[random.Next(fresh.Count)];
        presses[name] = presses.GetValueOrDefault(name) + 1;
        Note(name);
        Game.Host.Click(button.Node);
    }

    private void Note(string press)
    {
        latest.Enqueue(press);
        if (latest.Count > 12)
            latest.Dequeue();
    }

    private List<(string Name, Button Button)> Choices()
    {
        var screen = PopupManager.Instance.GetOpenPopup?.GetType().Name ?? (EndScreen != null ? "EndScreen" : $"{Scene}");
        return [.. Game.Host.ReachableButtons().Where(button => !avoided.Contains(button.Node.Name)).Select(button => ($"{screen}/{button.Node.Name}", button))];
    }
}
