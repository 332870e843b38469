using common;
using common.ims.views;
using Gallery;
using Gallery.table;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;
using SkiaSharp;
using static Benchmarks.Frames;

namespace Benchmarks;

/// <summary>Whether the offers in rooms and at the table leave anything behind, and what a frame costs while a table's panel is open.</summary>
internal static class OfferViews
{
    private const int Seed = 7;
    private const int Times = 100;
    private const int MeasuredFrames = 400;
    private const int Width = 1280;
    private const int Height = 720;

    public static void Print()
    {
        RebuildWorlds();
        PlayBesideBanners();
    }

    private static void RebuildWorlds()
    {
        using var world = new TestWorld(Seed) { IsSeen = true };
        world.Backend.Get<PromoWorlds>().OpensLobby = true;
        var game = world.Launch(SamplePlayer.Device).RunToLobby();
        PopupManager.Instance.RemovePopups();
        world.Run(3);
        var panel = LobbyMainPanelView.Instance!;
        Report($"{Times} rebuilds of the promotional world", game, () =>
        {
            panel.PopulateRooms();
            world.RunUntil(() => panel.worldViews.OfType<PromoWorldView>().Single().Node.Find("Button_3") != null);
            world.Run(1.2);
        });
    }

    private static void PlayBesideBanners()
    {
        using var world = new TestWorld(Seed) { IsSeen = true };
        var game = world.Join(SamplePlayer.Device);
        game.Host.SetSize(Width, Height);
        game.LogIn();
        game.LoadWardrobe();
        // No server plays this table, so nothing but the banners changes.
        new SampleTable(game.Host.Root).Refresh(GameState.Play, RummyGameState.PlayerTurnDiscard);
        game.GiveSample("table-offers");
        var strip = TableBannerView.Instance!;
        ShowBanner();
        PrintFrames(game);
        Report($"{Times} table banners, half of them taken away with their panel open", game, () =>
        {
            strip.m_banner2.GetBelow<IMSBannerView_v2>()!.Node.DestroyNow();
            ShowBanner();
            OpenPanel(game);
            strip.m_banner2.GetBelow<IMSBannerView_v2>()!.Node.DestroyNow();
            ShowBanner();
        });

        void ShowBanner()
        {
            strip.Init(isFromLoseFocus: false);
            world.RunUntil(() => strip.m_banner2.Find("btn_tooltip") != null);
            // The strip's panels slide to their places.
            world.Run(1);
        }
    }

    private static void OpenPanel(TestGame game)
    {
        game.Press("btn_tooltip");
        game.World.Run(.5);
    }

    /// <summary>Frames with and without the panel take turns, so that whatever else this machine does slows down both.</summary>
    private static void PrintFrames(TestGame game)
    {
        using var surface = SKSurface.Create(new SKImageInfo(Width, Height));
        List<double> closed = [], open = [];
        while (open.Count < MeasuredFrames)
        {
            Measure(closed);
            OpenPanel(game);
            Measure(open);
            TableBannerView.Instance!.Button_CloseTooltip();
            game.World.Run(.5);
        }
        Console.WriteLine($"Median frame of a table, {Width} x {Height} on the CPU: {Median(closed):0.0} ms, "
            + $"with an open panel {Median(open):0.0} ms, {Median(open) / Median(closed):0.00} times as much.");

        void Measure(List<double> frames)
        {
            game.Host.Pictures.FinishLoading();
            game.Host.Draw(surface.Canvas);
            for (var frame = 0; frame < 20; frame++)
                frames.Add(Milliseconds(() => game.World.Step()) + Milliseconds(() => game.Host.Draw(surface.Canvas)));
        }
    }

    private static void Report(string what, TestGame game, Action visit)
    {
        var leaks = game.Host.FindLeaks(visit, Times);
        Console.WriteLine($"{what} leave behind: {(leaks.Count == 0 ? "nothing." : string.Join(' ', leaks))}");
    }
}
