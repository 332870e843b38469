using System.Collections.Concurrent;
using System.Numerics;
using cardGames;
using cardGames.views.popups;
using common;
using Engine;
using Gallery;
using LocalServer;
using rummy.controllers;
using rummy.utils;

namespace Benchmarks;

/// <summary>
/// Presses every button of a screen and of what it opens, and repeats each press that asks the server for something, with answers that come late, never, or as a refusal.
/// Prints where the player sees for a moment that nothing happens, where a late answer leads elsewhere than one in time, where it closes what he has opened
/// since, and where a failure is told never or twice.
/// </summary>
internal static class LatePresses
{
    private const int Workers = 4;
    private const int MostPresses = 3;
    private const double LateBy = 9;

    /// <summary>Longer than most waiting signs keep the player from going on.</summary>
    private const double VeryLateBy = 18;

    private const string GoneOn = "late, and the player has gone on";

    /// <summary>In seconds. By then the longest silence has been noticed.</summary>
    private const double LongestSilence = 70;

    private const double LongestWithoutSign = 1.5;
    private const double Look = .1;

    private static readonly Dictionary<string, Func<string, Fault>> troubles = new()
    {
        ["late"] = target => Fault.Delay(target, LateBy),
        [GoneOn] = target => Fault.Delay(target, VeryLateBy),
        ["never"] = target => Fault.Silence(target),
        ["refused"] = target => Fault.Error(target, number: 1),
    };

    /// <summary>Nobody waits for an answer to these.</summary>
    private static readonly string[] reports = ["command:saveLog", "command:clientExceptionLogger", "command:videoImpression"];

    private sealed record Way(string Name, Vector2[] Points);

    /// <param name="Requests">What the last press has asked for.</param>
    /// <param name="HasSign">The player has soon seen that the press counts.</param>
    /// <param name="IsTold">He has read something new.</param>
    /// <param name="Messages">The popups among that.</param>
    /// <param name="HasLostPopup">What he has opened since the press was closed.</param>
    private sealed record Outcome(DoubleClickCheck.Screen Screen, string[] Requests, bool HasSign, bool IsTold, List<string> Messages, bool HasLostPopup);

    /// <param name="places">The names of the starts; the lobby if there are none.</param>
    public static void Print(string[] places)
    {
        foreach (var place in places.DefaultIfEmpty("lobby"))
        {
            var start = DoubleClicks.Starts[place];
            var known = new HashSet<string>();
            var (presses, asking) = (0, 0);
            List<(Way Way, DoubleClickCheck.Screen Screen)> screens = [(new(place, []), Follow(start, [], trouble: null).Screen)];
            for (var depth = 1; depth <= MostPresses; depth++)
            {
                var ways = screens.SelectMany(each => each.Screen.Buttons.Where(button => known.Add($"{each.Screen.Open}: {button.Key}"))
                    .Select(button => new Way($"{each.Way.Name}, {button.Key}", [.. each.Way.Points, button.Value]))).ToList();
                var outcomes = ways.AsParallel().AsOrdered().WithDegreeOfParallelism(Workers).Select(way => (Way: way, Outcome: Press(start, way))).ToList();
                presses += ways.Count;
                asking += outcomes.Count(each => each.Outcome.Requests.Length > 0);
                // A table is for other runs, and the lobby for its own.
                screens = [.. outcomes.Select(each => (each.Way, each.Outcome.Screen)).Where(each => each.Screen.Open.StartsWith("Lobby ") && each.Screen.Open != "Lobby ")];
            }
            Console.WriteLine($"{place}: {presses} presses, {asking} of which ask for something.");
        }
    }

    private static Outcome Press(Func<TestWorld, TestGame> start, Way way)
    {
        var usual = Follow(start, way.Points, trouble: null);
        foreach (var trouble in usual.Requests.Length == 0 ? [] : troubles.Keys.ToArray())
        {
            var now = Follow(start, way.Points, trouble);
            if (!now.HasSign)
                Report("no sign that the press counts");
            if (trouble == "late" && now.Screen.Description != usual.Screen.Description)
                Report($"it leads to {now.Screen.Open} ({now.Screen.Owned}) instead of {usual.Screen.Open} ({usual.Screen.Owned})");
            if (now.HasLostPopup)
                Report("what the player has opened since is closed");
            if (trouble is "never" or "refused" && !now.IsTold)
                Report("the player is told nothing");
            if (now.Messages.Count > 1)
                Report($"the player is told {string.Join(" | ", now.Messages)}");

            void Report(string finding) => Console.WriteLine($"{way.Name} ({string.Join(' ', usual.Requests)}), {trouble}: {finding}.");
        }
        return usual;
    }

    private static Outcome Follow(Func<TestWorld, TestGame> start, Vector2[] points, string? trouble)
    {
        using var world = new TestWorld(seed: 7);
        var game = start(world);
        var requests = new ConcurrentQueue<string>();
        var messages = new Dictionary<PopupBase, string>();
        var (hasSign, isTold) = (false, false);
        PopupBase? opened = null;
        foreach (var (place, point) in points.Index())
        {
            if (place < points.Length - 1)
            {
                game.Host.Click(point);
                world.Run(DoubleClickCheck.Pause);
                continue;
            }
            world.Faults.Passing = target =>
            {
                if (target.StartsWith("command:") && !reports.Contains(target))
                    requests.Enqueue(target);
            };
            if (trouble != null)
                world.Faults.Add(troubles[trouble](Target.Command()));
            var (before, textsBefore) = game.Do(() => (Describe(game, point), Sentences(game).ToHashSet()));
            game.Host.Click(point);
            var seconds = trouble is "never" or GoneOn ? LongestSilence : 2 * LateBy + DoubleClickCheck.Pause;
            for (var time = 0.0; time < (requests.IsEmpty ? DoubleClickCheck.Pause : seconds); time += Look)
            {
                world.Run(Look);
                isTold |= game.Do(() => Sentences(game).Any(text => !textsBefore.Contains(text)));
                hasSign |= time < LongestWithoutSign && (isTold || game.Do(() => CardGamesPopupManager.Instance.IsWaitingIndicationOn() || Describe(game, point) != before));
                if (trouble == GoneOn && time > LongestWithoutSign)
                    opened ??= game.Do(GoOn);
                game.Do(() => PopupManager.Instance.Node.AllBelow<PopupBase>(onlyActive: true).Where(IsMessage).Each(popup => messages.TryAdd(popup, TextsOf(popup.Node))));
            }
        }
        var screen = game.Do(() => DoubleClickCheck.Look(game));
        // The failures are logged, and what the player sees of them is reported.
        game.Host.TakeErrors();
        world.Backend.Errors.Take();
        return new(screen, [.. requests.Distinct()], hasSign, isTold, [.. messages.Values], HasLostPopup: opened != null && !opened.IsAlive());
    }

    /// <returns>Null while the waiting sign, or the way to a match, keeps the player from it.</returns>
    private static PopupBase? GoOn() => CardGamesPopupManager.Instance.IsWaitingIndicationOn() || PopupTiming.Instance.IsPlayerOccupied
        ? null
        : CardGamesPopupManager.Instance.ShowMavatarCreationPopup(AddMode.ShowAndRemove, close_delegate: null);

    private static bool IsMessage(PopupBase popup) => popup is MessagePopup or GenericMessagePopup or ErrorMessagePopup or PurchaseFailedPopup;

    /// <summary>What else changes if a press counts: what is open, or the pressed button and its popup.</summary>
    private static string Describe(TestGame game, Vector2 point)
    {
        var popup = PopupManager.Instance.GetOpenPopup;
        var part = popup?.Node ?? game.Host.ReachableButtons().FirstOrDefault(button => Vector2.Distance(button.Node.Middle, point) < 1)?.Node;
        return $"{AsyncSceneLoader.Instance.IsLoading} {popup?.GetType().Name} "
            + $"{part?.AllBelow<Visual>(onlyActive: true).Count()} {part?.AllBelow<Button>(onlyActive: true).Count(button => button.CanBeUsed)}";
    }

    /// <summary>The texts that may tell the player something, and are no figures or names.</summary>
    private static IEnumerable<string> Sentences(TestGame game) =>
        game.Host.Root.AllBelow<Text>(onlyActive: true).Select(text => text.Content).Where(text => text.Count(char.IsWhiteSpace) > 1);

    private static string TextsOf(Node node) => string.Join(' ', node.AllBelow<Text>(onlyActive: true).Select(text => text.Content));
}
