using Gallery;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;
using static Benchmarks.Frames;

namespace Benchmarks;

/// <summary>What a frame of the real Gin table costs beside its bare drawing, and whether a hundred rounds leave anything behind.</summary>
internal static class GinTableFrames
{
    private const int Rounds = 100;

    /// <summary>A round that lasts longer, in seconds of game time, is stuck.</summary>
    private const int LongestRound = 600;

    private static RummyTable? Table => GameController.Instance.currentTable;

    public static void Print()
    {
        using var world = new TestWorld(seed: 7) { IsSeen = true };
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        world.Backend.Get<Tables>().SecondsBetweenRounds = 15;
        var game = world.Join(SamplePlayer.Device);
        game.Host.SetSize(Frames.Width, Frames.Height);
        game.LogIn();
        game.LoadWardrobe();
        cardGames.DeckController.Instance.RequestOwnedDecks();
        GinRobot.SitDown(game, game.FetchTable(TestTables.Endless));
        // The first round warms up the code and the pictures.
        PlayToNextDeal(game, drawEvery: 10);
        PrintBesideDrawing(game, "deal", () => Table!.State == RummyGameState.Deal);
        PrintBesideDrawing(game, "drag", () => BaseTableAnimationView.Instance!.isDragging);
        var leaks = game.Host.FindLeaks(() => PlayToNextDeal(game, drawEvery: 600), Rounds);
        Console.WriteLine($"{Rounds} rounds on screen leave behind: {(leaks.Count == 0 ? "nothing." : string.Join(' ', leaks))} {game.Host.TakeCensus()}");
    }

    /// <summary>Stops in the middle of the deal, when the last round's cards are gone: the one moment that all rounds have in common.</summary>
    private static void PlayToNextDeal(TestGame game, int drawEvery)
    {
        var round = Table?.GetRoundNumber() ?? 1;
        var frame = 0;
        game.World.RunUntil(() =>
        {
            // Pictures are loaded only when they are drawn.
            if (++frame % drawEvery == 0)
                game.Host.Picture().Dispose();
            return Table?.GetRoundNumber() > round;
        }, LongestRound, $"the end of round {round}");
        game.World.RunUntil(() => BaseTableAnimationView.Instance!.HandView.NumOfCardsInHand == 5);
    }
}
