using System.Diagnostics;
using Gallery;
using rummy.comm;
using rummy.controllers;

namespace Benchmarks;

/// <summary>Times every lesson when it is followed at once, breaks it off in every step, and then has each played a hundred times by random presses and drags.</summary>
internal static class LessonMonkeys
{
    private const int Runs = 100;

    /// <summary>In seconds of game time. What chance has not done by then, a robot that follows the hints must still be able to do.</summary>
    private const double MonkeysTime = 40;

    public static void Print()
    {
        foreach (var lesson in SampleLesson.All)
            Console.WriteLine($"{lesson}: {Play(lesson, seed: 1, monkeysTime: 0).Seconds:0.0} s from the deal to its end, if followed at once.");
        Console.WriteLine($"After {SampleLesson.All.Sum(BreakOffEveryStep)} skips and cuts, one of each in every step, the match could be played on.");
        var watch = Stopwatch.StartNew();
        var gestures = 0;
        var finishedByChance = 0;
        for (var run = 1; run <= Runs; run++)
        {
            foreach (var played in SampleLesson.All.Select(lesson => Play(lesson, seed: run, MonkeysTime)))
            {
                gestures += played.Gestures;
                finishedByChance += played.IsByChance ? 1 : 0;
            }
            Console.WriteLine($"Each lesson {run} times, {gestures:#,0} random gestures, {finishedByChance} lessons finished by chance alone: "
                + $"no stray move, no table shut. {watch.Elapsed.TotalSeconds:0} s");
        }
    }

    /// <returns>The number of lessons that were broken off.</returns>
    private static int BreakOffEveryStep(SampleLesson lesson)
    {
        var count = 0;
        for (var step = lesson.FirstStep; step <= lesson.LastStep; step++)
        {
            foreach (var isCut in new[] { false, true })
            {
                using var world = new TestWorld(seed: step);
                var game = lesson.Begin(world);
                LessonRobot.PlayUpTo(game, step);
                if (isCut)
                    RummyGameServerManager.Instance.SimulateDisconnectEditor();
                else
                    GameController.Instance.ginTutorialController!.TutorialOverlay.OnSkipTutorialClicked();
                world.Run(2);
                SampleLesson.PlayOn(game);
                count++;
            }
        }
        return count;
    }

    private static (double Seconds, int Gestures, bool IsByChance) Play(SampleLesson lesson, int seed, double monkeysTime)
    {
        using var world = new TestWorld(seed);
        var game = lesson.Begin(world);
        var time = game.Host.Time;
        var start = time.Game;
        var controller = GameController.Instance;
        var script = controller.ginTutorialController!.TutorialTable;
        var monkey = LessonMonkey.Add();
        world.RunUntil(() => !controller.IsInTutorial || time.Game - start >= monkeysTime, monkeysTime + 1);
        var isByChance = !controller.IsInTutorial;
        monkey.Stop();
        TableRobot.Add<LessonRobot>();
        world.RunUntil(() => !controller.IsInTutorial, gameSeconds: 90, $"the end of {lesson} with seed {seed}");
        var seconds = time.Game - start;
        if (script.NextStep < script.NumOfSteps || game.MatchOnServer()!.HasLeftLesson)
            throw new InvalidOperationException($"{lesson} with seed {seed} has left its script in step {script.GetCurrentStep}.");
        return (seconds, monkey.Gestures, isByChance);
    }
}
