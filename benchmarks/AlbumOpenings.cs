using cardGames.collectibles.controllers;
using common;
using Gallery;
using LocalServer;
using SkiaSharp;

namespace Benchmarks;

/// <summary>Whether the album opens smoothly, and whether it takes everything along when it is closed.</summary>
internal static class AlbumOpenings
{
    private const int Openings = 50;
    private const double Opening = 3;

    public static void Print()
    {
        using var world = new TestWorld(seed: 7) { IsSeen = true };
        using var canvas = new SKNoDrawCanvas(1920, 1080);
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        PopupManager.Instance.RemoveAllPopups();
        OverlaysManager.Instance.EndScene();
        var longest = new List<double>();
        var leaks = game.Host.FindLeaks(Visit, Openings);
        var later = longest.Skip(1).Order().ToList();
        Console.WriteLine($"{Openings} openings of the album: {(leaks.Count == 0 ? "no leak" : string.Join(' ', leaks))}. {game.Host.TakeCensus()}");
        Console.WriteLine($"Longest frame while it opens: {longest[0]:0.0} ms the first time, then {later[0]:0.0} ms in the quickest opening, "
            + $"{later[later.Count / 2]:0.0} ms in the median and {later[^1]:0.0} ms at most.");

        void Visit()
        {
            CardGamesCollectiblesController.Instance.ShowAlbumPopup(AddMode.ShowAndRemove, CardGamesCollectiblesController.StartingPage.Main);
            var worst = 0.0;
            for (var time = 0.0; time < Opening; time += TestWorld.Frame)
            {
                worst = Math.Max(worst, Frames.Milliseconds(() =>
                {
                    world.Step();
                    game.Host.Draw(canvas);
                }));
            }
            if (SampleAlbums.Screen is not { Model: not null })
                throw new InvalidOperationException($"The album hasn't opened. Popup: {PopupManager.Instance.GetOpenPopup}");
            longest.Add(worst);
            CardGamesCollectiblesController.Instance.CloseView();
            world.Run(1);
        }
    }
}
