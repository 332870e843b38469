using System.Globalization;
using common;
using common.controllers;
using Engine;
using rummy.models;

namespace rummy.controllers;

// The numbered events that follow a player through his first matches.
public sealed partial class GameController
{
    private const int LastGameInFunnel = 5;
    private const int NumbersPerGame = 1000;

    /// <summary>Added to the events that may come at any time, and so don't mark how far the player has got.</summary>
    private const int OutOfLine = 1_000_000;

    public enum FunnelStep { LoadingScene = 0, FTUE = 1, EndGame = 2, SkipTutorial = 3, NoDiscard = 4 }

    /// <param name="games">Null for the games that the player has played in this brand.</param>
    public static void SendExtendedFunnelEvent(FunnelStep step, int internalStep, int? games = null)
    {
        if ((games ?? (Store.GetUser() as RummyUser)?.GetGamesPlayedInThisApp()) is not (>= 1 and <= LastGameInFunnel and var game))
            return;
        var (name, first) = step switch
        {
            FunnelStep.LoadingScene => ("loading_game_scene", 100),
            FunnelStep.FTUE => ("starting_ftue_Step", 200),
            FunnelStep.EndGame => ("end_game_animations", 300),
            FunnelStep.SkipTutorial => ("skip_tutorial", OutOfLine + 100),
            FunnelStep.NoDiscard => ("no_discard", OutOfLine + 200),
            _ => throw new ArgumentOutOfRangeException(nameof(step), step, "The funnel has no such step."),
        };
        var number = first + game * NumbersPerGame + internalStep;
        LoggerController.Write($"ExtendedFunnelEvent - event:{name} game:{game} step:{internalStep} eventNumber:{number}");
        TrackingManager.Instance.LogAnalyticsEvent($"{name}_{game}", new Dictionary<string, string> { ["step"] = internalStep.ToString(CultureInfo.InvariantCulture) });
        Singles.Find<LoaderTrackerController>()?.TrackLoaderEvent(number, isCheckLastEventID: first < OutOfLine);
    }
}
