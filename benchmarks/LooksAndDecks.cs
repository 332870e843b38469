using cardGames;
using common;
using Gallery;
using Gallery.decks;
using LocalServer;
using SkiaSharp;
using static common.models.MAvatarModel;

namespace Benchmarks;

/// <summary>Whether the creator builds and scrolls its largest grid smoothly, and whether changes of tab and deck leave anything behind.</summary>
internal static class LooksAndDecks
{
    private const int Changes = 100;

    public static void Print()
    {
        using var world = new TestWorld(seed: 7) { IsSeen = true };
        using var canvas = new SKNoDrawCanvas(1920, 1080);
        var game = world.Join(SamplePlayer.Device);
        var host = game.Host;
        game.LoadWardrobe();
        game.LogIn();
        var content = CardGamesPopupManager.Instance.ShowMavatarCreationPopup(AddMode.ShowAndRemove, close_delegate: null).m_mainContent;
        world.Run(1);
        MAvatarController.Instance.SelectGender(isMale: true);
        foreach (var round in new[] { "first", "second" })
        {
            Show(ItemType.Body);
            PrintFrames($"Building the hairstyles, {round} time", 60, () => content.SelectCategoryToShow(ItemType.Hair));
        }
        PrintFrames("Scrolling them", 200, () => content.m_shelf.ScrollBy(new(0, 20)));

        var tabs = Enum.GetValues<ItemType>().Where(type => type != ItemType.None).ToList();
        PrintLeaks("tab", tabs.Count, () => tabs.ForEach(Show));
        PrintLeaks("deck", DeckDesign.All.Count + 1, () =>
        {
            foreach (var design in DeckDesign.All)
            {
                DeckController.Instance.LoadDeck(DeckPopupScene.ModelOf(design));
                world.RunUntil(() => DeckController.Instance.lastLoadedDeckID == design.Id);
            }
            DeckController.Instance.RefreshDeckOnSessionTimout();
        });

        void Show(ItemType tab)
        {
            content.SelectCategoryToShow(tab);
            world.Run(.5);
        }

        void PrintFrames(string what, int count, Action change)
        {
            var times = Enumerable.Range(0, count).Select(_ => Frames.Milliseconds(() =>
            {
                change();
                world.Step();
                host.Draw(canvas);
            })).ToList();
            Console.WriteLine($"{what}: median {Frames.Median(times):F1} ms, longest {times.Max():F1} ms, {times.Count(time => time > 16)} of {count} above 16 ms.");
        }

        void PrintLeaks(string what, int changesPerVisit, Action visit)
        {
            var visits = (Changes + changesPerVisit - 1) / changesPerVisit;
            var leaks = host.FindLeaks(visit, visits);
            Console.WriteLine($"{visits * changesPerVisit} changes of {what}: {(leaks.Count == 0 ? "no leak" : string.Join(' ', leaks))}.");
        }
    }
}
