using cardGames.controllers;
using common;
using common.models;
using Engine;
using Gallery;
using LocalServer;
using rummy;
using rummy.views;
using SkiaSharp;
using static Benchmarks.Frames;

namespace Benchmarks;

/// <summary>What a frame of the spinning slot machine costs beside one of the Gin table, and how often the lobby's left column asks for a frame.</summary>
internal static class BonusFrames
{
    private const int MeasuredFrames = 180;
    private const int Width = 1280;
    private const int Height = 720;
    private const int WatchedSeconds = 33;

    public static void Print()
    {
        var table = GinTable();
        var slot = SpinningSlot();
        Console.WriteLine($"Median frame, {Width} x {Height} on the CPU: Gin table {table:0.0} ms, spinning slot {slot:0.0} ms, {slot / table:0.00} times as much.");
        PrintLeftColumn();
    }

    internal static double GinTable()
    {
        using var world = new TestWorld(seed: 7) { IsSeen = true };
        var game = LogIn(world, "kavrels");
        cardGames.DeckController.Instance.RequestOwnedDecks();
        GinRobot.SitDown(game, game.FetchTable(TestTables.Endless));
        world.RunUntil(() => BaseTableAnimationView.Instance is { isDragging: true }, gameSeconds: 120);
        return MedianFrame(game);
    }

    /// <summary>The wheels turn for as long as the server holds its answer.</summary>
    private static double SpinningSlot()
    {
        using var world = new TestWorld(seed: 7) { IsSeen = true };
        var game = LogIn(world, "brisko");
        var room = game.Host.Scenes.Open("Test", SceneContent.From(root => root.Add<Picture>(ground => ground.Art = "room"))).Root;
        SampleLobby.OpenOnStore(room);
        RummyPopupManager.Instance.ShowDailyPopup(AddMode.ShowAndRemove, close_delegate: null);
        world.Faults.Add(Fault.Delay(Target.Command("claimBonus"), 9));
        game.Press("Spin");
        world.Run(1);
        return MedianFrame(game);
    }

    private static void PrintLeftColumn()
    {
        using var world = new TestWorld(seed: 7) { IsSeen = true };
        var game = LogIn(world, "kavrels");
        foreach (var type in new[] { Bonus.BonusTypes.Daily, Bonus.BonusTypes.Hourly })
            game.Ask<bool>(done => BonusController.Instance.ClaimBonus(type, claimedDelegate: (success, _) => done(success)));
        var column = game.Host.Templates.Open("LobbyLeftColumn", game.Host.Scenes.Open("Test", SceneContent.From(_ => { })).Root);
        column.Get<LobbyLeftPanelView>()!.UpdateBonusView();
        var strip = column.Find("ActiveBanners")!;
        using var noPixels = new SKNoDrawCanvas(Width, Height);

        // In the first turn of the carousel its pictures arrive.
        Watch(seconds: 11);
        var (digits, slides, others) = Watch(WatchedSeconds);
        Console.WriteLine($"In {WatchedSeconds * 60} steps the left column asks for {digits} frames for digits, {slides} for slides and {others} others.");

        (int Digits, int Slides, int Others) Watch(int seconds)
        {
            var frames = (Digits: 0, Slides: 0, Others: 0);
            for (var step = 0; step < seconds * 60; step++)
            {
                var before = (strip.X, Texts: Texts());
                world.Step();
                if (!game.Host.Display.HasChanged)
                    continue;
                if (strip.X != before.X)
                    frames.Slides++;
                else if (Texts() != before.Texts)
                    frames.Digits++;
                else
                    frames.Others++;
                game.Host.Draw(noPixels);
            }
            return frames;
        }

        string Texts() => string.Concat(column.AllBelow<Text>().Select(text => text.Content));
    }

    internal static TestGame LogIn(TestWorld world, string brand)
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        var game = world.Join(SamplePlayer.Device, brand);
        game.Host.SetSize(Width, Height);
        game.LogIn();
        game.LoadWardrobe();
        return game;
    }

    internal static double MedianFrame(TestGame game)
    {
        using var surface = SKSurface.Create(new SKImageInfo(Width, Height));
        var times = new List<double>();
        while (times.Count < MeasuredFrames)
        {
            var step = Milliseconds(() => game.World.Step());
            game.Host.Pictures.FinishLoading();
            times.Add(step + Milliseconds(() => game.Host.Draw(surface.Canvas)));
        }
        return Median(times);
    }
}
