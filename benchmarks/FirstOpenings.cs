using cardGames;
using cardGames.collectibles.controllers;
using common;
using Engine;
using Gallery;
using LocalServer;
using rummy;
using SkiaSharp;

namespace Benchmarks;

/// <summary>What holds up the frames while the lobby's large screens open, the first time and the second.</summary>
internal static class FirstOpenings
{
    /// <summary>In milliseconds of the frame's own thread.</summary>
    private const double Limit = 10;

    private static readonly (string What, Action Open)[] screens =
    [
        ("The album", () => CardGamesCollectiblesController.Instance.ShowAlbumPopup(AddMode.ShowAndRemove, CardGamesCollectiblesController.StartingPage.Main)),
        ("The store", () => RummyPopupManager.Instance.ShowCashierIMSPopup()),
        ("The avatar creator", () => CardGamesPopupManager.Instance.ShowMavatarCreationPopup(AddMode.ShowAndRemove, close_delegate: null)),
    ];

    public static void Print()
    {
        using var world = new TestWorld(seed: 7) { IsSeen = true };
        using var host = new DrawingHost();
        var game = world.Launch(SamplePlayer.Device, host: host).RunToLobby();
        host.Log.Written += line =>
        {
            if (line.Text.StartsWith("Frame ", StringComparison.Ordinal))
                Console.WriteLine($"  {line.Text}");
        };
        foreach (var (what, open) in screens)
        {
            foreach (var time in new[] { "first", "second" })
            {
                PopupManager.Instance.RemoveAllPopups();
                OverlaysManager.Instance.EndScene();
                world.Run(1);
                Console.WriteLine($"{what}, the {time} time:");
                host.Frames = new(host.Log, Limit);
                host.MainThread.Post(open);
                world.Run(3);
                Console.WriteLine($"  {host.Frames}");
                host.Frames = null;
            }
        }
    }

    /// <summary>Draws each frame as the window does, but without pixels.</summary>
    private sealed class DrawingHost : HeadlessHost
    {
        private readonly SKNoDrawCanvas canvas = new(1920, 1080);

        protected override void Present() => Draw(canvas);
    }
}
