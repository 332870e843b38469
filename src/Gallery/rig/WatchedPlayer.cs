using common;
using rummy.controllers;
using rummy.utils;
using static common.BaseAsyncSceneLoader;

namespace Gallery;

/// <summary>Somebody who plays for a long time on one device. He starts the program again when it has ended, and notes what is wrong.</summary>
public abstract class WatchedPlayer(TestWorld world, string device, string brand)
{
    /// <summary>The longest step in which a robot's double tap still counts.</summary>
    public const double Step = .05;

    /// <summary>Seconds of game time in a quiet lobby after which all answers are there.</summary>
    protected const double LongestAnswer = 30;

    private const int MostNotes = 16;

    /// <summary>What a player does is logged as an error too: he cancels late, or not at all.</summary>
    private static readonly string[] expectedErrors = ["somehow cancelling match making happened after cancelling period", "Google sign-in canceled"];

    private readonly List<string> findings = [];
    private readonly Queue<string> latest = [];

    public TestWorld World => world;

    public TestGame Game { get; private set; } = world.Launch(device, brand);

    public int Restarts { get; private set; }

    protected static ActiveScene Scene => AsyncSceneLoader.Instance.CurrentScene;

    /// <summary>True while neither a change of scene nor a login is under way.</summary>
    protected static bool IsFree => !AsyncSceneLoader.Instance.IsLoading && LobbyController.Instance is { IsLoggingIn: false };

    /// <summary>True while nothing lies over the lobby.</summary>
    protected static bool IsLobbyFree => Scene == ActiveScene.Lobby && IsFree && LobbyController.Instance.Lobby_view != null
        && !PopupManager.Instance.IsPopupShown && !OverlaysManager.Instance.IsOverlayShown;

    protected double Now => Game.Host.Time.Game;

    /// <summary>What happened last, for the report of what was wrong.</summary>
    public string Latest => string.Join(", ", latest);

    /// <summary>Ends the program and starts it again on the same device.</summary>
    public virtual void Restart()
    {
        NoteErrors();
        Restarts++;
        try { Game.Dispose(); }
        catch (AggregateException e) { Report($"At the end of the program, after {Latest}: {e}"); }
        Game = world.Launch(device, brand);
    }

    /// <summary>Returns what was wrong since the last call: errors in the log, screens without a way on, and differences between client and server.</summary>
    public IReadOnlyList<string> TakeFindings()
    {
        string[] taken = [.. findings];
        findings.Clear();
        return taken;
    }

    public override string ToString() => Game.Do(() => $"{device} of {brand} at {Now:0} s is in {DescribePlace()}");

    /// <summary>What is repeated at once counts once.</summary>
    protected internal void Note(string what)
    {
        if (latest.LastOrDefault() == what)
            return;
        latest.Enqueue(what);
        if (latest.Count > MostNotes)
            latest.Dequeue();
    }

    protected abstract string DescribePlace();

    /// <summary>True for an error to which this player's troubles may lead.</summary>
    protected virtual bool Explains(string error) => false;

    protected void Report(string finding) => findings.Add(finding);

    protected void NoteErrors()
    {
        var errors = Game.Host.TakeErrors().Select(error => $"{error}").Concat(world.Backend.Errors.Take().Select(error => $"Server: {error}"));
        foreach (var error in errors.Where(error => !expectedErrors.Any(error.Contains) && !Explains(error)))
            Report($"{this}, after {Latest}: {error}");
    }
}
