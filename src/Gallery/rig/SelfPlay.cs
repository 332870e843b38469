using System.Collections;
using System.Numerics;
using Engine;
using rummy.utils;
using rummy.views;
using static common.BaseAsyncSceneLoader;

namespace Gallery;

/// <summary>
/// Lets the game play by itself, also in a window: it sits down at a table, a robot makes the moves, and after the end screen the next match
/// begins. On its way it closes what opens.
/// </summary>
public sealed class SelfPlay : Component
{
    /// <summary>In seconds, between two presses outside of a match.</summary>
    private const double Pause = 1.5;

    /// <summary>The buttons that lead on, by parts of their names. The first that can be reached is pressed.</summary>
    private static readonly string[] waysOn = ["NewGame", "Skip", "Collect", "Claim", "Continue", "Close", "OK", "Back", "No", "Lobby"];

    private TableRobot? robot;

    protected override void OnStarted() => Run(Play());

    private IEnumerator Play()
    {
        while (true)
        {
            yield return Wait.Seconds(Pause);
            if (AsyncSceneLoader.Instance is not { IsLoading: false } loader)
                continue;
            var isAtTable = loader.CurrentScene == ActiveScene.Game
                && !common.OverlaysManager.Instance.IsOverlayShown && !common.PopupManager.Instance.IsPopupShown;
            if (isAtTable)
                robot = TableRobot.ForTable(robot);
            else
                yield return Run(Press(WayOn()?.Node.Middle ?? Host.Root.Middle));
        }
    }

    /// <summary>Null where a tap anywhere leads on.</summary>
    private Button? WayOn()
    {
        var reachable = Host.ReachableButtons().ToList();
        if (!common.PopupManager.Instance.IsPopupShown && reachable.Find(button => button.Node.GetAbove<MatchView>() != null) is { } table)
            return table;
        return waysOn.Select(way => reachable.Find(button => button.Node.Name.Contains(way, StringComparison.Ordinal))).FirstOrDefault(button => button != null);
    }

    private IEnumerator Press(Vector2 point)
    {
        Host.Input.PointerMoved(point);
        yield return null;
        Host.Input.PointerPressed(point);
        yield return null;
        Host.Input.PointerReleased(point);
    }
}
