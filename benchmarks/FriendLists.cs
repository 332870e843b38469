using System.Diagnostics;
using cardGames.controllers;
using cardGames.models;
using cardGames.views.popups;
using common;
using common.controllers.social;
using Engine;
using Gallery;
using Gallery.friends;
using rummy;

namespace Benchmarks;

/// <summary>How long a list of fifty friends and a shared picture take, and whether the popup of friends leaves anything behind.</summary>
internal static class FriendLists
{
    private const int Lists = 200;
    private const int Openings = 100;
    private const int Pictures = 20;

    public static void Print()
    {
        using var world = new TestWorld(seed: 7);
        var game = world.Join();
        game.SignIn("Tobias Lindqvist");
        SocialController.Instance.RequestFacebookSocialData();
        SocialController.Instance.StartAppRequestCheck();
        world.RunUntil(() => ModelManager.Instance.Social_model is { AppFriends.Count: 50, App_Requests.Count: > 0 });
        PrintLists(world);
        PrintLeaks(world, game.Host);
        PrintPictures(world, game.Host);
    }

    private static void PrintLists(TestWorld world)
    {
        var popup = RummyPopupManager.Instance.ShowSocialPopup(AddMode.ShowAndRemove, SocialPopup.SocialTab.Send);
        world.Run(3);
        List<double> times = [];
        for (var list = 0; list < Lists; list++)
        {
            var start = Stopwatch.GetTimestamp();
            popup.BuildDataItems("");
            // Reading a size lays the new rows out.
            _ = popup.m_app_friends_holder.Size;
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            world.Run(.1);
        }
        Console.WriteLine($"A list of {ModelManager.Instance.Social_model.AppFriends.Count} friends is built and laid out in {Describe(times)} ({Lists} lists).");
        PopupManager.Instance.RemovePopups();
        world.Run(1);
    }

    private static void PrintLeaks(TestWorld world, HeadlessHost host)
    {
        var tab = 0;
        var leaks = host.FindLeaks(times: Openings, visit: () =>
        {
            var popup = RummyPopupManager.Instance.ShowSocialPopup(AddMode.ShowAndRemove, (SocialPopup.SocialTab)(tab++ % 3));
            // Some are closed before their friends are listed, or before the pictures have come.
            world.Run(host.Random.Next(10) * .3);
            PopupManager.Instance.HidePopup(popup);
            world.Run(1);
        });
        Console.WriteLine($"{Openings} openings of the popup: {(leaks.Count == 0 ? "no leak" : string.Join(' ', leaks))}. {host.TakeCensus()}");
    }

    private static void PrintPictures(TestWorld world, HeadlessHost host)
    {
        var area = new Node(host.Root, "Area", node => node.Size = new(1240, 700));
        var config = area.Add<SharingConfig>(config =>
        {
            (config.croppingArea, config.useFrame, config.useBackground) = (area, true, true);
            (config.rotateImage, config.rotateAngle) = (true, 6);
        });
        foreach (var turns in new[] { false, true })
        {
            List<double> times = [];
            for (var picture = 0; picture < Pictures; picture++)
            {
                var start = Stopwatch.GetTimestamp();
                var isDone = false;
                new PolaroidShare(config, swipesUp: false, turns).CreateImageFileMedia(_ => isDone = true);
                world.RunUntil(() => isDone);
                times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            }
            Console.WriteLine($"A picture of the screen{(turns ? ", turned," : "")} is composed and written in {Describe(times)} ({Pictures} pictures).");
        }
    }

    private static string Describe(List<double> times)
    {
        times.Sort();
        return $"{times[times.Count / 2]:0.0} ms (median; longest {times[^1]:0.0} ms)";
    }
}
